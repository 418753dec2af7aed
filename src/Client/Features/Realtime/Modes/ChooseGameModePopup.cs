/*
 * Runs the popup where the player picks a tab, then a card, and starts a match. OnCreate wires the
 * buttons and fills the table of chosen cards, which Open reads, so no tab may be opened before
 * that. Pressing a card marks and starts it at once, while the large button starts the card
 * remembered for the open tab. Both ways end in StartChosen, which shows the hero popup or hands
 * the type to OnPlayClicked for the checks and the search. The open tab is also saved, so that the
 * popup can return to it.
 */
namespace Duskhollow;

/// <summary>The tabs under which the ways to play stand.</summary>
public enum ChooseModeMenu
{
    /// <summary>
    /// The names are saved as text under CurrentGameMode. After a rename the old text no longer
    /// parses, and the player lands on Normal.
    /// </summary>
    Normal = 0,
    Rank = 1,
    Friend = 2,
}

/// <summary>Where the player chooses what to play.</summary>
public sealed partial class ChooseGameModePopup : BasePopup
{
    private const string TAG = nameof(ChooseGameModePopup);

    [FromTemplate] private GameModeButton btnVoiceMode = null!;
    [FromTemplate] private GameModeButton btnTextMode = null!;
    [FromTemplate] private GameModeButton btnHeroMode = null!;
    [FromTemplate] private GameModeButton btnCustomMode = null!;
    [FromTemplate] private GameModeButton btnCustomMode2 = null!;
    [FromTemplate] private GameModeButton btnRankMode = null!;
    [FromTemplate] private GameModeButton btnFriendMode = null!;
    [FromTemplate] private Tab btnNormalTab = null!;
    [FromTemplate] private Tab btnRankTab = null!;
    [FromTemplate] private Tab btnFriendTab = null!;
    [FromTemplate] private SceneObject objRankBlocked = null!;
    [FromTemplate] private SceneObject objFriendBlocked = null!;
    [FromTemplate] private SceneObject objNormal = null!;
    [FromTemplate] private SceneObject objRank = null!;
    [FromTemplate] private SceneObject objFriend = null!;
    [FromTemplate] private Text txtGoldToday = null!;
    [FromTemplate] private Button btnStart = null!;
    [FromTemplate] private Button btnMoreRoles = null!;
    [FromTemplate] private Button btnMoreRoles2 = null!;
    [FromTemplate] private HeroFindMatchPopup heroFindMatchPopup = null!;

    /// <summary>
    /// Holds the card that the large button starts, by tab. SetupTabs gives each tab an entry,
    /// because Open and StartChosen read by key and would throw on a missing one.
    /// </summary>
    private readonly Dictionary<ChooseModeMenu, GameModeButton> chosen = [];
    private ClientSetting _clientSetting = null!;
    [Manager] private PWFManager _pwfManager = null!;
    private ChooseModeMenu _menu;
    /// <summary>
    /// Set by OnPlayClicked once its checks have passed and cleared in a finally, so a start that
    /// fails doesn't block the next one.
    /// </summary>
    private bool _isStartingGame;

    /// <summary>
    /// A card left out here would get no handlers in OnCreate, and Mark would never clear its
    /// state.
    /// </summary>
    private GameModeButton[] Cards => [btnVoiceMode, btnTextMode, btnHeroMode, btnCustomMode, btnCustomMode2, btnRankMode, btnFriendMode];

    /// <summary>Opens the tab on which the player was last.</summary>
    public void OpenSavedTab()
    {
        // A party skips the saved tab, and opening Normal also writes Normal over it.
        if (_pwfManager.IsPWF)
        {
            OpenNormal();
            return;
        }

        switch (Enum.TryParse<ChooseModeMenu>(DataManager.GetString(SaveTag.CurrentGameMode, nameof(ChooseModeMenu.Normal)), out var menu) ? menu : ChooseModeMenu.Normal)
        {
            case ChooseModeMenu.Normal:
                OpenNormal();
                break;
            case ChooseModeMenu.Rank:
                OpenRank();
                break;
            case ChooseModeMenu.Friend:
                OpenFriend();
                break;
        }
    }

    public void OpenNormal() => Open(ChooseModeMenu.Normal);

    public void OpenFriend() => Open(ChooseModeMenu.Friend);

    /// <summary>Looks for another match of the last kind.</summary>
    public void PlayAgain()
    {
        OpenSavedTab();
        // The type comes from GameManager.battleType, which Play sets, and not from the marked
        // card, so the two can differ. The checks before a match run again.
        OnPlayClicked(GameManager.battleType);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        // Must stand before the setup steps below, since HideWhatPartiesCannotPlay reads it, as do
        // OnFirstFrame and the ping check later.
        _clientSetting = Admin.clientSettingSystemData.setting;
        this.RegisterListener<OnHomeDestroySignal>(OnHomeDestroy);
        Screens.Cover(ScreenGame.ChooseGameMode, this, IsOpen);
        // Tied to the two ways of closing by hand and not to Hide, because Play also calls Hide
        // when a game starts.
        closeBtn!.Clicked += _pwfManager.HostCancelMatch;
        if (tapOutCloseBtn is not null)
            tapOutCloseBtn.Clicked += _pwfManager.HostCancelMatch;

        foreach (var card in Cards)
        {
            card.OnPlayClicked += _ =>
            {
                // Mark has to come first: StartChosen takes its type from the card that Mark has
                // just stored.
                Mark(card);
                StartChosen();
            };
            card.OnInfoClicked += OnInfoClicked;
        }

        SetupNewcomers();
        btnStart.Clicked += StartChosen;
        btnMoreRoles.Clicked += Popups.ShowViewRolePopup;
        btnMoreRoles2.Clicked += Popups.ShowViewRolePopup;
        SetupTabs();
        SetupHistories();
        if (_pwfManager.IsPWF)
            HideWhatPartiesCannotPlay();
        ShowGoldOfToday();
        if (Admin.IsRankEnabled())
            SetupRank();
    }

    protected override void OnFirstFrame()
    {
        base.OnFirstFrame();
        var hero = _clientSetting.technicalSetting.heroGameModeSetting;
        if (!hero.IsFeatureEnableInThisApp())
            btnHeroMode.Object.SetActive(false);
        else if (!hero.IsHasEnoughLevelToPlay(Admin.playerData.levelData.level))
            btnHeroMode.Setup("");
        SetupCustomMode();
    }

    private void HideWhatPartiesCannotPlay()
    {
        btnFriendTab.Object.SetActive(false);
        btnCustomMode.Object.SetActive(false);
        btnCustomMode2.Object.SetActive(false);
        btnHeroMode.Object.SetActive(false);
        // With the setting on, the rank tab shows for all parties; with it off, it shows for all
        // but those of type SameGang.
        btnRankTab.Object.SetActive(_clientSetting.isAllowSameGangPlayRank || _pwfManager.GetTypeMatch() != TypePWF.SameGang);
    }

    private void ShowGoldOfToday()
    {
        var gold = Admin.playerData.goldBattleToday;
        // A maximum of zero hides the line. With 1200 received of 5000 it ends in "1,200/5,000",
        // with the separators of the current culture.
        txtGoldToday.Object.SetActive(gold.max > 0);
        txtGoldToday.Value = $"{Utilities.GetLocalize("DAILY_GOLD_LIMIT")}: {gold.received:N0}/{gold.max:N0}";
    }

    protected override void OnActivated()
    {
        base.OnActivated();
        if (!Admin.IsRankEnabled())
            return;
        Admin.AddListenOnRankTimeChange(UpdateUITimeSeason);
        Admin.AddListenNextSeasonRankAction(NextSeasonUpdate);
    }

    protected override void OnDeactivated()
    {
        base.OnDeactivated();
        // Removed without asking IsRankEnabled again, so the listeners also go if rank was
        // switched off after they were added.
        Admin.RemoveListenOnRankTimeChange(UpdateUITimeSeason);
        Admin.RemoveListenNextSeasonRankAction(NextSeasonUpdate);
    }

    private void OnHomeDestroy(OnHomeDestroySignal signal) => Hide();

    private void SetupTabs()
    {
        // who hasn't played yet begins with the game for newcomers, also without the lesson
        var playsText = DataManager.GetString(SaveTag.LastQuickMatch, $"{ChooseGameModeTutorialController.FirstGame}") == nameof(BattleType.Text);
        // The voice card wins only if Normal is playable and the last quick match wasn't a
        // playable Text. Last Text with both playable gives the text card; last Text with Text
        // locked gives the voice card; Normal locked gives the text card in either case.
        chosen[ChooseModeMenu.Normal] = Screens.IsGameModePlayable(BattleType.Normal) && !(playsText && Screens.IsGameModePlayable(BattleType.Text)) ? btnVoiceMode : btnTextMode;
        chosen[ChooseModeMenu.Rank] = btnRankMode;
        chosen[ChooseModeMenu.Friend] = btnFriendMode;
        // These covers are more than a picture: Switch reads whether they are active to decide if
        // a tab may open.
        objRankBlocked.SetActive(!Admin.IsRankEnabled());
        objFriendBlocked.SetActive(!Admin.loginSystemData.loginData.isUnlockedVoiceMode);
        btnNormalTab.Clicked += () => Switch(ChooseModeMenu.Normal, "tab_play_normal", OpenNormal);
        btnRankTab.Clicked += () => Switch(ChooseModeMenu.Rank, "tab_play_rank", OpenRank, objRankBlocked, Admin.RankRefusal);
        btnFriendTab.Clicked += () => Switch(ChooseModeMenu.Friend, "tab_play_with_friend", OpenFriend, objFriendBlocked, "PWF_MODE_BLOCKED");
    }

    private void Switch(ChooseModeMenu menu, string trackingEvent, Action open, SceneObject? blocked = null, string refusal = "")
    {
        if (blocked is { ActiveSelf: true })
        {
            // the tab that was pressed isn't the one that shows
            Notices.Show(refusal);
            ShowTab();
        }
        else if (_menu != menu)
        {
            TrackingService.LogEvent(trackingEvent);
            open();
        }
    }

    private void Open(ChooseModeMenu menu)
    {
        // Set before the calls below, because ShowTab compares against it and Mark stores the card
        // under it.
        _menu = menu;
        DataManager.SetString(SaveTag.CurrentGameMode, menu.ToString());
        ShowTab();
        Mark(chosen[menu]);
    }

    private void ShowTab()
    {
        btnNormalTab.Choose(_menu == ChooseModeMenu.Normal);
        btnRankTab.Choose(_menu == ChooseModeMenu.Rank);
        btnFriendTab.Choose(_menu == ChooseModeMenu.Friend);
        objNormal.SetActive(_menu == ChooseModeMenu.Normal);
        objRank.SetActive(_menu == ChooseModeMenu.Rank);
        objFriend.SetActive(_menu == ChooseModeMenu.Friend);
    }

    /// <summary>Marks a way to play. The large button starts it again the next time.</summary>
    private void Mark(GameModeButton card)
    {
        // Only the entry of the open tab changes. If the player picks the text card under Normal,
        // goes to Rank and comes back, Open finds the text card again and marks it.
        chosen[_menu] = card;
        foreach (var other in Cards)
            other.Object.Box!.SetState("chosen", other == card);
    }

    private void StartChosen()
    {
        var type = chosen[_menu].BattleType;
        // Hero only shows its own popup here, so the checks in OnPlayClicked don't run for it at
        // this point.
        if (type == BattleType.Hero)
            heroFindMatchPopup.Object.SetActive(true);
        else
            OnPlayClicked(type);
    }

    private void OnInfoClicked(BattleType type)
    {
        if (type == BattleType.Rank)
        {
            Popups.ShowPopup<RankedRewardInfoPopup>(Constant.PATH_REWARD_RANKED_POPUP, UtilityUI.canvasOverlayTf!);
            TrackingService.LogEvent("btn_info_rank_match");
            return;
        }

        var popup = Popups.ShowPopup<ConfirmPopup>(UtilityUI.canvasOverlayTf!);
        // Normal has no arm of its own and takes the last one, as would a new type without a text.
        popup.InitData(false, Utilities.GetLocalize("NOTICE"), Utilities.GetLocalize(type switch
        {
            BattleType.Text => "QUICK_GAME_NO_VOICE_INFO",
            BattleType.Friend => "play_with_friends_info",
            BattleType.Custom => "CUSTOM_MODE_INFO_DES",
            BattleType.Hero => "HERO_GAME_MODE_INFO",
            _ => "QUICK_PLAY_INFORMATION",
        }));
        popup.SetAlignmentLeftDes();
    }
}
