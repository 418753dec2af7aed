namespace Duskhollow;

/// <summary>The way to the battle pass, and the stars that fly to it.</summary>
public sealed class HomePass : HomePart
{
    [FromTemplate] private Button _btnBattlePass = null!;
    [FromTemplate] private BattlePassMenuButton _battlePassMenuBtn = null!;
    [FromTemplate] private SceneObject _battlePassNotice = null!;
    [FromTemplate] private Button _dailyQuestBtn = null!;
    [FromTemplate] private BannerManager _bannerManager = null!;

    private bool _isHaveBPRemote;
    private int _battlePassExp;

    private bool HasBattlePass => Player.levelData.level >= Setting.technicalSetting.battlePassEnableLevel;

    /// <summary>Opens the pass, or the list of its seasons while the pictures of this one are still on their way.</summary>
    public void ShowBattlePass()
    {
        if (!HasBattlePass)
        {
            var level = Utilities.GetLocalizeParameter(Utilities.GetLocalize("MODE_FROM_LEVEL"), $"{Setting.technicalSetting.battlePassEnableLevel}");
            Popups.ShowPopupGenericInfo($"{Utilities.GetLocalize("NOT_ENOUGH_LEVEL")}\n{level}");
            return;
        }

        Sounds.PlaySound(AUDIOLIST.btn_tap);
        var label = Constant.BATTLE_PASS_ASSET + Admin.GetCurrentUnlockBattlePassSeasonId();
        if (GameInstaller.Instance.GetManager<AddressableDownloadManager>().GetDownloadStatus(label) == DownloadStatusEnum.Downloading)
        {
            var seasons = Popups.ShowPopup<SeasonBattlePassPopup>(canvasOverlayTf);
            seasons.SetAction(UpdateBattlePassButton);
            seasons.SetData(null);
            return;
        }

        var page = Assets.LoadSceneObject(Constant.PATH_BATTLE_PASS_POPUP_PREFAB, UtilityUI.LowPopupContainerTf!);
        page.Get<BattlePassController>()!.SetAction(UpdateBattlePassButton);
    }

    /// <summary>Counts stars that a quest has brought; they fly when its page closes.</summary>
    public void IncreaseBattlePassExp(int quantity) => _battlePassExp += quantity;

    public void ShowFxBattlePass()
    {
        if (_battlePassExp < 1 || !HasBattlePass)
            return;
        if (GlobalData.Get<List<SeasonData>>()?.Exists(static season => season.IsUnlock) != true)
        {
            Log.Error("HomeControllerTag", "ShowFxBattlePass no season IsUnlock");
            return;
        }

        GameInstaller.Instance.GetManager<FxCurrency>().ShowFxBattlePass(_dailyQuestBtn.Object, _battlePassExp);
        _battlePassExp = 0;
        UpdateBattlePassButton();
    }

    protected override void OnCreate()
    {
        this.RegisterListener<OnChangeLanguageSignal>(OnLanguageChanged);
        this.RegisterListener<PlayfabPlayerData>(OnPlayer);
        GetBattlePassDataIfNeeded();
    }

    protected override void OnFirstFrame() => _btnBattlePass.Clicked += ShowBattlePass;

    private void OnLanguageChanged(OnChangeLanguageSignal signal)
    {
        if (_btnBattlePass.Object.ActiveSelf)
            UpdateBattlePassButton();
    }

    // a new level may open the pass while the player is at home
    private void OnPlayer(PlayfabPlayerData player)
    {
        if (HasBattlePass && !_btnBattlePass.Object.ActiveSelf)
            SetupBattlePass();
    }

    private void GetBattlePassDataIfNeeded()
    {
        ShowBattlePassEntry(false);
        LoadOnce("GetBattlePass", IsKnown, GetBattlePassAsync, SetupBattlePass);

        // a season that is over says nothing about the next one
        static bool IsKnown() => GlobalData.Get<List<SeasonData>>() is not null && GlobalData.Get<BattlePassResponse>() is { SecondsLeft: > 0 };
    }

    /// <summary>Reads the seasons, and how far the player is in the running one.</summary>
    private async Task GetBattlePassAsync()
    {
        var seasons = await Playfab.ApiService.GetSeasonBattlePass();
        if (!seasons.HasError && seasons.result?.data is { } list)
        {
            GlobalData.Set(list);
            CheckDownloadBattlePass(list);
        }

        var pass = await Playfab.ApiService.GetBattlePass(Admin.GetCurrentUnlockBattlePassSeasonId());
        if (!pass.HasError && pass.result?.data is { } data)
            GlobalData.Set(data);
    }

    /// <summary>Shows what matches and quests have brought meanwhile.</summary>
    public async Task ReadAnew()
    {
        await GetBattlePassAsync();
        SetupBattlePass();
    }

    // the pictures of the first season come with the game
    private void CheckDownloadBattlePass(List<SeasonData> lsSeason)
    {
        if (_isHaveBPRemote)
            return;
        _isHaveBPRemote = true;
        foreach (var season in lsSeason.Where(static season => season.SeasonId != 1))
            GameInstaller.Instance.GetManager<AddressableDownloadManager>().AddDownloadRemoteAsset(Constant.BATTLE_PASS_ASSET + season.SeasonId);
    }

    private void SetupBattlePass()
    {
        if (!this.Exists())
            return;
        var isOpen = HasBattlePass && GlobalData.Get<BattlePassResponse>() is not null;
        ShowBattlePassEntry(isOpen);

        // others wear the badges of the pass also while the player has none yet
        UpdateBattlePassButton();
        if (!isOpen || Screens.IsShowedBattlePassPopup || Utilities.IsEnableDontShowAgain(nameof(BattlePassPromoPopup)))
            return;
        Screens.IsShowedBattlePassPopup = true;
        Part<HomeQueue>().Queue(nameof(BattlePassPromoPopup), UtilityUI.LowPopupContainerTf!);
    }

    private void ShowBattlePassEntry(bool isShown)
    {
        _btnBattlePass.Object.SetActive(isShown);
        _bannerManager.TurnByItself(!isShown);
    }

    private void UpdateBattlePassButton()
    {
        if (!this.Exists() || GlobalData.Get<BattlePassResponse>() is not { } pass)
            return;
        _battlePassMenuBtn.SetData();
        foreach (var badge in pass.processGiftPoint.reward)
            if (!Assets.LsBattlePassBadgeId.Contains(badge.id_badge_gift_bp))
                Assets.LsBattlePassBadgeId.Add(badge.id_badge_gift_bp);
        _battlePassNotice.SetActive(pass.LsBattlePassData.Exists(static level => level.Reward.Values.Any(static reward => reward is { CanClaim: true, IsClaim: false })));
    }
}
