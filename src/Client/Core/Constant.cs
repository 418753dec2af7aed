/*
 * Fixes the numbers and defaults on which separate parts of the game have to agree, and forms one
 * class with the text constants. Numbers and texts are consts, copied into callers at compile
 * time; points, skins and the language list can't be const and are built once, when the class is
 * initialised. The types carry no units, so check name and caller before combining durations.
 */
using SkiaSharp;

namespace Duskhollow;

/// <summary>What the whole game agrees on: limits, keys of templates and products, codes of messages.</summary>
public static partial class Constant
{
    public const int LevelMinSendGift = 3;
    public const int MIN_PLAYERS_PLAY_CLAN_MATCH = 12;
    public const int MAX_PLAYERS_PLAY_CLAN_MATCH = 15;
    public const int MAX_PLAYERS = 15;
    /// <summary>
    /// One above MAX_PLAYERS, written as its own number: raising that limit doesn't raise this one.
    /// </summary>
    public const int MAX_PLAYERS_MODERATOR = 16;
    public const int BadgeClanCount = 20;
    /// <summary>
    /// UnloadSceneObject has its own default of 0.2f, so changing this doesn't change that fade.
    /// </summary>
    public const float TIME_ANIMATION = 0.2f;
    public const int MaximumRowChatAdd = 15;
    public const int MATCHES_SHOW_ADS = 5;
    public const int GEM_CHANGE_INFO = 500;
    public const int GEM_CREATE_CLAN = 500;
    public const int TIME_SHOW_INFO_DEAD = 7;
    public const int MIC_TALK_DURATION = 7;
    public const int MIC_TALK_DURATION_TUTORIAL = 5;
    public const int LOCK_TALK_DURATION = 4;
    public const int GAME_ROLE_SETUP_DELAY = 2;
    public const int NightDuration = 10;
    public const int DayDuration = 10;
    public const int VotingDuration = 10;
    public const int EndNightDuration = 4;
    public const int EndVotingDuration = 4;
    public const int TIME_OUT_MATCHING = 30;
    public const int MIN_QUANTITY_BUY_ITEM = 0;
    public const float TIME_DELAY_VOTING = 0.5f;
    /// <summary>
    /// Marks a failed conversion inside the int range, so compare with it before calculating with
    /// the result.
    /// </summary>
    public const int FailConvertNumber = -99999999;
    public const int LIMIT_FILTER_WORD = 7;
    public const long INFINITE_DURATION_TIME = 99999999;
    /// <summary>
    /// 24 * 60 * 60. As a long it keeps products in 64 bits: 30000 days make 2592000000, too much
    /// for an int.
    /// </summary>
    public const long ONE_DAY_DURATION_IN_SECONDS = 86400;
    public const float minimumRequestInterval = 0.3f;
    public const int requiredCombine = 60;
    public const int FRAGMENT_UPGRADE_REQUIRE = 6;
    public const float RatioScreenInGameHigh = 1;
    public const float RatioScreenInGameMedium = 0.8f;
    public const float RatioScreenInGameLow = 0.6f;
    public const int spacingStarAchievement = 30;
    public const int starInMedalAchievement = 3;
    public const int goldLimitDaily = 1000;
    public const int adsLimitDaily = 10;
    public const int MIN_NAME_LENGTH = 4;
    public const int MAX_NAME_LENGTH = 60;
    public const int kTimeDelayEndGame = 2;
    public const int RATING_NEVER_MATCH = 20;
    public const int RATING_LATER_MATCH = 5;
    public const int WITH_CHARACTE = 330;
    public const int HEIGHT_CHARACTER = 440;
    public const int NO_GANG_CODE = -1;
    /// <summary>
    /// Negative, which leaves 0 free as a real seat.
    /// </summary>
    public const int NO_TARGET_SEAT = -1;
    public const int NOT_ALLOW_ADS_LEVEL = 4;
    public const int NOT_ALLOW_ADS_MATCH = 2;
    public const int REMOVE_ADS_VIP = 4;
    /// <summary>
    /// An ordinary large number to the compiler: sums and comparisons treat it as a price unless it
    /// is checked first.
    /// </summary>
    public const int NO_PRICE = 9999999;
    public const int BASE_FRAME_SCORE = 7;
    public const int BASE_BADGE_SCORE = 8;
    public const float BADGE_SIZE_DEFAULT = 196;
    public const float BADGE_SIZE_SHOW_CASE = 180;

    /// <summary>
    /// Y grows upwards here, 1 being the top, while Skia's canvas counts y downwards. Flip it
    /// before drawing with it.
    /// </summary>
    public static readonly SKPoint PIVOT_TOP_LEFT = new(0, 1);
    public static readonly SKPoint PIVOT_TOP_RIGHT = new(1, 1);
    public static readonly SKPoint PIVOT_BOTTOM_LEFT = new(0, 0);
    public static readonly SKPoint PIVOT_BOTTOM_RIGHT = new(1, 0);
    public static readonly SKPoint PIVOT_CENTER = new(0.5f, 0.5f);

    public static readonly SkinCharacter DefaultMaleSkinCharacter = new()
    {
        gender = GenderSkin.male, hat = "m_hat_000", face = "m_face_001", body = "m_body_001", outfit = "m_outfit_000", hand = "m_hand_001",
    };

    public static readonly SkinCharacter DefaultFemaleSkinCharacter = new()
    {
        gender = GenderSkin.female, hat = "f_hat_000", face = "f_face_001", body = "f_body_001", outfit = "f_outfit_000", hand = "f_hand_001",
    };

    /// <summary>
    /// CN, TW and IR are codes of regions and not of languages, so don't pass entries to a culture
    /// lookup unmapped.
    /// </summary>
    public static readonly IReadOnlyList<string> listServerLanguage =
    [
        "VI", "EN", "CN", "ES", "PT", "DE", "AR", "TR", "TW", "RU", "JA", "ID", "KO", "HI", "TH", "NL", "FR", "IT", "IR",
    ];

    // tags by which the canvases are found
    public const string TAG_CANVAS_OVERLAY = "CanvasOverlay";
    public const string TAG_CANVAS_CAMERA = "CanvasCamera";

    // screens
    public const string SCENE_INIT = "Init";
    public const string SCENE_DOWNLOAD = "Download";
    /// <summary>
    /// This and the loading screen end in "Scene", the others don't; names can't be composed by
    /// rule.
    /// </summary>
    public const string SCENE_LOGIN = "LoginScene";
    public const string SCENE_LOADING = "LoadingScene";
    public const string SCENE_MENU = "Menu";
    public const string SCENE_GAME = "Game";
}
