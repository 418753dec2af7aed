namespace Duskhollow;

/// <summary>Lets the service's short announcements run over the menu, one after the other and each only a few times a day. Where a dialog or a lesson lies open they wait, and so they do on the other tabs.</summary>
public sealed class AnnouncementCenterController : Component
{
    private readonly List<AnnouncementViewData> _lsAnnouncementViewData = [];
    private Dictionary<string, AnnouncementSavedData> _dictSavedAnnouncementData = [];
    private int _currentIndex;
    private SceneObject? _rtSpawnPoint;

    /// <summary>Reads the announcements anew, and goes on behind those that have run already.</summary>
    public async Task GetAnnounments()
    {
        var response = await Playfab.ApiService.GetAnounments();
        if (response.HasError || response.result?.data is not { } announcements || !this.Exists())
            return;
        var stored = DataManager.GetString(SaveTag.AnnouncementSaveData);
        if (stored != "")
            _dictSavedAnnouncementData = Utilities.DeserializeObject<Dictionary<string, AnnouncementSavedData>>(stored) ?? [];
        var now = Utilities.GetServerEstimatedDateTime();
        _lsAnnouncementViewData.Clear();
        foreach (var announcement in announcements)
        {
            if (announcement.dtExpired.ToUniversalTime() < now)
                announcement.isActive = false;
            _lsAnnouncementViewData.Add(new AnnouncementViewData(announcement, ShownToday(announcement.id, now)));
        }

        StopRoutines();
        Start(ShowAnnounmentLoop);
    }

    // what is running speaks the old language, or to the player before
    protected override void OnCreate()
    {
        this.RegisterListener<OnChangeLanguageSignal>(_ => Clear());
        this.RegisterListener<LogoutSignal>(_ => Clear());
    }

    protected override void OnDestroyed() => _rtSpawnPoint = null;

    private void Clear()
    {
        if (_rtSpawnPoint.Exists())
            _rtSpawnPoint.Destroy();
    }

    private int ShownToday(string id, DateTime now) =>
        _dictSavedAnnouncementData.TryGetValue(id, out var saved) && saved.dtLastShown.ToUniversalTime().Date == now.Date ? saved.nbShowInToday : 0;

    private async Task ShowAnnounmentLoop(Routine routine)
    {
        var setting = Admin.clientSettingSystemData.setting.technicalSetting.announcementClientSetting;
        await routine.Seconds(setting.delayTimeBeforeStartShowAnnouncement);
        while (true)
        {
            if (Screens.IsCurrentScreen(ScreenGame.Home) && !IsCovered() && _currentIndex < _lsAnnouncementViewData.Count && LinesInSight() <= setting.maxAnnouncementToShow)
            {
                var next = _lsAnnouncementViewData[_currentIndex++];
                if (next.announcementData.isActive && next.nbShowInToday < setting.maxShowPerDay && next.announcementData.countryCode == DataManager.GetString(SaveTag.SERVER_CODE_MATCHING))
                    ShowAnnounment(next, setting);
            }

            await routine.Seconds(setting.delayTimeBetweenAnnouncement);
        }
    }

    /// <summary>Whether something lies over home. Some pages are no popups.</summary>
    internal static bool IsCovered() =>
        UtilityUI.LowPopupContainerTf!.Object.Children.Any(static page => page.Active)
        || Game.Current.Root.FindAll<BasePopup>().Exists(static popup => popup.IsOpen());

    private int LinesInSight() => _rtSpawnPoint.Exists() ? _rtSpawnPoint.Children.Count : 0;

    private void ShowAnnounment(AnnouncementViewData next, AnnouncementClientSetting setting)
    {
        if (!_rtSpawnPoint.Exists())
        {
            // what opens meanwhile lies over it
            _rtSpawnPoint = new SceneObject("Announcements", UtilityUI.canvasOverlayTf!.Object.Parent!);
            _rtSpawnPoint.Add<Box>().Stretch();
            _rtSpawnPoint.SiblingIndex = UtilityUI.LowPopupContainerTf!.Object.SiblingIndex;
        }

        if (Assets.LoadSkinPrefab(Constant.PATH_ANNOUNCEMENT_CELL_VIEW_PREFAB, _rtSpawnPoint) is not { } made)
            return;
        made.Get<AnnouncementViewController>()!.SetData(next.announcementData.GetLocalizedAnnounmentContent(), setting.announcementAnimationDuration, setting.delayTimeBeforeDestroyAnnouncement);
        Count(next);
    }

    private void Count(AnnouncementViewData shown)
    {
        var (id, now) = (shown.announcementData.id, Utilities.GetServerEstimatedDateTime());
        _dictSavedAnnouncementData[id] = new AnnouncementSavedData { announcementId = id, nbShowInToday = ShownToday(id, now) + 1, dtLastShown = now };
        shown.nbShowInToday++;
        DataManager.SetString(SaveTag.AnnouncementSaveData, Utilities.SerializeObject(_dictSavedAnnouncementData));
    }

    /// <summary>An announcement, and how often it has run today.</summary>
    private sealed class AnnouncementViewData(AnnouncementData data, int shown)
    {
        public AnnouncementData announcementData { get; } = data;

        public int nbShowInToday { get; set; } = shown;
    }
}

/// <summary>What this machine remembers of an announcement.</summary>
public sealed class AnnouncementSavedData
{
    public DateTime dtLastShown { get; set; }

    public int nbShowInToday { get; set; }

    public string announcementId { get; set; } = "";
}
