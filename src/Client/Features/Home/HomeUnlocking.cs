namespace Duskhollow;

/// <summary>Buttons that open with the player's level.</summary>
public sealed class HomeUnlocking : HomePart
{
    [FromTemplate] private Image _clanTabEffect = null!;
    [FromTemplate] private Button bagBtn = null!;
    [FromTemplate] private Button _qbtBtn = null!;
    [FromTemplate] private Button leaderboardTrophyBtn = null!;
    [FromTemplate] private Button _eventBtn = null!;
    [FromTemplate] private Button _eventBigBtn = null!;
    [FromTemplate] private Button _dragonSpinnerBtn = null!;
    [FromTemplate] private Button removeAdsBtn = null!;
    [FromTemplate] private Button shopTabBtn = null!;
    [FromTemplate] private Button clanTabBtn = null!;
    [FromTemplate] private RankMenu _rankMenu = null!;
    [FromTemplate] private GlobalChatMenu _globalChatMenu = null!;

    /// <summary>For which level home is open; 0 before it shows.</summary>
    private int level;

    /// <summary>Shows what is open, and announces what is new.</summary>
    public async Task CheckUnlockedFeatureAndShowButton()
    {
        ShowButtons();
        Part<HomeDay>().ShowWheel();
        Part<HomeShop>().ShowRemoveAds();
        await Part<HomeEvents>().ShowEntries();
        await Part<HomeMatch>().ShowRank();
        if (!this.Exists())
            return;

        // only now is it known what a link may open
        GameInstaller.Instance.GetManager<FeatureRedirectManager>().CheckForRedirect();
        homeManager.panelMenu.UpdateContentSize();
        var features = homeManager.featureManager;
        var news = new List<Feature>();
        foreach (var rule in features.GetUnlockedFeature())
        {
            if (!features.IsNewFeatureUnlock(rule.feature))
                continue;
            if (!rule.isShowUnlock)
                features.UnlockFeature(rule.feature);
            // the big event tells of itself when its button comes
            else if (rule.feature != Feature.EventBig || Part<HomeEvents>().HasDiceBoard)
                news.Add(rule.feature);
        }

        if (news.Count == 0)
            return;
        homeManager.panelMenu.ExpandAllPanels();
        if (news.Exists(static feature => feature is Feature.Bag or Feature.QBT))
            homeManager.panelMenu.OpenShelf();
        Part<HomeGreetings>().ShowPopupNewUnlockFeature(news);
    }

    /// <summary>The button of each feature, on which something flies when it opens.</summary>
    public FeatureUnlockData GetFeatureUnlockData(Feature feature) => new()
    {
        feature = feature,
        icon = feature != Feature.EventBig ? "icon_" + feature.ToString().ToLowerInvariant()
            : GlobalData.Get<BigEventData>() is { } running ? "icon_event_big_" + running.eventId
            : "",
        rtfFlyToAnimDest = feature switch
        {
            Feature.Event => _eventBtn,
            Feature.EventBig => _eventBigBtn,
            Feature.LuckySpin => _dragonSpinnerBtn,
            Feature.RemoveAds => removeAdsBtn,
            Feature.FreeGemAds => shopTabBtn,
            Feature.Bag => bagBtn,
            Feature.Clan => clanTabBtn,
            Feature.QBT => _qbtBtn,
            Feature.Leaderboard => leaderboardTrophyBtn,
            Feature.Rank => _rankMenu.Box,
            _ => null,
        },
    };

    protected override void OnCreate() => this.RegisterListener<PlayfabPlayerData>(OnPlayer);

    // what waits for the service shows itself when its answer is there
    protected override void OnFirstFrame()
    {
        level = Player.levelData.level;
        ShowButtons();
        Part<HomeDay>().ShowWheel();
    }

    // a match that went on without the player may bring a level when they are home already
    private void OnPlayer(PlayfabPlayerData player)
    {
        if (level == 0 || player.levelData.level <= level)
            return;
        level = player.levelData.level;
        _globalChatMenu.Setup();
        GameInstaller.Instance.GetManager<EventIAPController>().GetDataFromServer(true).Forget();
        CheckUnlockedFeatureAndShowButton().Forget();
    }

    private void ShowButtons()
    {
        var features = homeManager.featureManager;
        foreach (var (button, feature) in new[] { (bagBtn, Feature.Bag), (_qbtBtn, Feature.QBT), (leaderboardTrophyBtn, Feature.Leaderboard) })
            button.Object.SetActive(features.IsFeatureUnlocked(feature, false));
        _clanTabEffect.Object.SetActive(!features.IsFeatureUnlocked(Feature.Clan, false));
        Part<HomeMail>().SetNotificationForBag(DataManager.GetBool(SaveTag.NOTI_BAG));
    }
}
