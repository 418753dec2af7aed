/*
 * Gathers the switches, prices, limits and feature settings of the game in one object that can be
 * filled from JSON. ClientSettingSystem.Data starts with a plain new instance, so the initialisers
 * below are what the game runs on until SetSetting puts another object in its place and raises
 * eventClientSettingUpdated. The object is swapped as a whole: code that keeps a reference to it
 * or to one of its parts goes on reading the old values, and should fetch them again after the
 * event. Members can also be changed in place, as DisableAllowShowAds does, and that raises no
 * event.
 */
using Newtonsoft.Json;

namespace Duskhollow;

/// <summary>How the service wants the game to behave. Every member has a built-in value, so the game runs before and without the service's copy.</summary>
public sealed class ClientSetting
{
    /// <summary>
    /// On from the start, unlike the switches below that have no initialiser and are therefore
    /// false until a setting says otherwise.
    /// </summary>
    public bool isConnectRealTimeServerPortal { get; set; } = true;

    /// <summary>Version of the tables that the game keeps copies of.</summary>
    public int gameDataVersion { get; set; }

    /// <summary>
    /// The attribute fixes the JSON name as "toggle", so this property can be renamed freely.
    /// Members without one take their JSON name from the property, so renaming them changes which
    /// entry of the text they are read from.
    /// </summary>
    [JsonProperty("toggle")] public ToggleSetting toggleSetting { get; set; } = new();
    public TechnicalSetting technicalSetting { get; set; } = new();
    public CustomerSupportSetting customerSupportSetting { get; set; } = new();
    public string emailReceiveRating { get; set; } = "hello@duskhollow.example";
    public string emailReceiveBugReport { get; set; } = "bugs@duskhollow.example";
    public int historyPlayerRecentlyLength { get; set; } = 30;
    public string discordUrl { get; set; } = "https://duskhollow.example/chat";
    public bool isShowDiscordButton { get; set; }
    public int changeNameGemPrice { get; set; } = 60;
    public int changeAvatarGemPrice { get; set; } = 80;
    public int minimumVipLevelRequireToPlayRankGame { get; set; } = 3;
    public int minimumLevelRequireToPlayRankGame { get; set; } = 10;
    public bool isTutorialComplete { get; set; }
    public bool isTutorialQuickPlayComplete { get; set; }
    public bool isAllowClanVoiceChat { get; set; }
    /// <summary>
    /// This switch and the two for gold and gems are independent values, all false at first;
    /// setting one doesn't open the others.
    /// </summary>
    public bool isAllowBuyItemOnShop { get; set; }
    public bool isAllowBuyShopGold { get; set; }
    public bool isAllowBuyShopGem { get; set; }
    public bool isAllowHidePlayerInFirstNight { get; set; }
    public bool isAllowMuteOtherPlayer { get; set; }
    public bool isAllowShowPlayerForCupid { get; set; } = true;
    public bool isShowPromoBannerZodiacDKV { get; set; }
    public bool isShowPromoBannerZodiacDKO { get; set; } = true;
    public bool isAllowSameGangPlayRank { get; set; }
    public int newYearGoldReward1 { get; set; } = 500;
    public int newYearGoldReward2 { get; set; } = 1000;
    public int newYearGemReward1 { get; set; } = 50;
    public int newYearGemReward2 { get; set; } = 100;
    public int redPacketPrice { get; set; } = 50;
    public int goldCostForRankMatch { get; set; } = 15;
    public int spinTicketCost { get; set; } = 3;
    public int spinGemCost { get; set; } = 25;
    public bool isCanGetSpinItem { get; set; }
    public int bingoRentShopDay { get; set; } = 300;
    public long resetBingoTime { get; set; } = 84000;
    public List<string> spinRewardItemList { get; set; } = [];
    public bool isEndEvent { get; set; }
    public List<string> bingoItemCollected { get; set; } = [];
    /// <summary>
    /// DisableAllowShowAds sets this to false together with the switch for interstitials in
    /// endMatchAdSetting. A setting put in force later brings its own values, so the call has to
    /// come after SetSetting to hold.
    /// </summary>
    public bool isAllowShowBannerAds { get; set; }
    /// <summary>
    /// Null, not empty, until a setting supplies a list, so check before going through it; the same
    /// goes for ongoingEvent.
    /// </summary>
    public List<BannerEvent>? lsBanner { get; set; }
    public EventData? ongoingEvent { get; set; }
    /// <summary>
    /// Empty at first, so a shop may have no entry at all; look it up with TryGetValue, since the
    /// indexer throws for a missing key.
    /// </summary>
    public Dictionary<ZodiacShopType, bool> dictOpenZodiacShop { get; set; } = [];

    /// <summary>Older form of <see cref="dictGeneralGameModeSettingByCountry"/>.</summary>
    public Dictionary<string, Dictionary<BattleType, bool>> dictGameModeByCountry { get; set; } = [];
    /// <summary>
    /// Looked up by country first and then by battle type, and either step can find nothing, as the
    /// table starts empty. It holds a whole GeneralGameModeSetting where the older form has just a
    /// bool.
    /// </summary>
    public Dictionary<string, Dictionary<BattleType, GeneralGameModeSetting>> dictGeneralGameModeSettingByCountry { get; set; } = [];
    public TutorialSetting tutorialSetting { get; set; } = new();
    public SortItemSetting sortItemSetting { get; set; } = new();
    public VibrateSetting vibrateSetting { get; set; } = new();
    public GlobalChatSetting globalChatSetting { get; set; } = new();
    public NewUserTrackingSetting newUserTrackingSetting { get; set; } = new();
    public AllNativeKeyboardSetting allNativeKeyboardSetting { get; set; } = new();
    public int numberLimitOfCacheImage { get; set; } = 100;
    public HighlightPlayerMentionData highlightPlayerMentionData { get; set; } = new();
    public ChatInGameColorSetting chatInGameColorSetting { get; set; } = new();
    /// <summary>
    /// The row setting builds its Regex for names once, on first use, and keeps it. Another pattern
    /// therefore takes effect through a new setting object, not by changing the text of one already
    /// used.
    /// </summary>
    public ChatMessageRowSetting chatMessageRowSettings { get; set; } = new();
    /// <summary>
    /// The keys are compared exactly, case included: "VI" is found and "vi" is not. A language can
    /// be listed with false, so test the value and not just whether the key is there.
    /// </summary>
    public Dictionary<string, bool> dictSupportedLanguages { get; set; } = new() { ["VI"] = true, ["TH"] = true, ["EN"] = true };

    /// <summary>Which flags the choice of servers shows, for each edition.</summary>
    public Dictionary<string, Dictionary<string, bool>> dictDisplayFlag { get; set; } = new()
    {
        [Deployment.MainEdition] = new() { ["VI"] = true, ["TH"] = false, ["PT"] = true, ["EN"] = true },
        [Deployment.SecondEdition] = new() { ["VI"] = true, ["TH"] = false, ["PT"] = true, ["EN"] = true },
        [Deployment.ThaiEdition] = new() { ["TH"] = true },
    };

    public ChatViewSetting chatViewSetting { get; set; } = new();
    public DefaultItemSkinsConfig defaultSkinsConfig { get; set; } = new();
    public EndMatchAdSetting endMatchAdSetting { get; set; } = new();
    public CommunityLinkSetting communityLinkSetting { get; set; } = new();
    public int minimumLevelRequireToEnableEventIAP { get; set; } = 5;
    public int delayTimeBeforeShowAllActiveEventIAPInSeconds { get; set; } = 2;
    /// <summary>
    /// A bare host name without a scheme, so whoever builds the address has to add one.
    /// </summary>
    public string uploadAvatarHost { get; set; } = "upload.duskhollow.example";

    /// <summary>A prize of the dice board that is at most this likely lies on a special cell.</summary>
    public float highValueSpinItemByRate { get; set; } = 0.02f;
    public float delayTimeBeforeGetCustomModeRoomCount { get; set; } = 5;

    /// <summary>Players who wear a crown because the village honours them.</summary>
    public List<string> arrayCrowPlayerId { get; set; } = [];
    public List<RoleCode> lsRoleCodeHideInCustomMode { get; set; } = [RoleCode.Inspector];

    /// <summary>From this server time on the boards show their rewards with the new icons.</summary>
    public long tsChangeToNewReward { get; set; } = 1754006460;
    public double gemShopItemPriceForShowStarFx { get; set; } = 99.99;

    /// <summary>Seconds; 0 or less leaves it open until it is closed.</summary>
    public float infoPopupShowDuration { get; set; } = -1;
}
