/*
 * Lists the seasons and shows the chosen one on a pass page, either the one handed to SetData or
 * one that it loads itself. Each cell draws the player's progress in its season and follows the
 * download of that season's assets through the events of AddressableDownloadManager. SetAction has
 * to come before a choice that loads a page, because the callback is passed on only then.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>All seasons of the pass; a tap shows one.</summary>
public sealed class SeasonBattlePassPopup : BasePopup
{
    [FromTemplate] private List _scroller = null!;
    [FromTemplate] private Pattern<SeasonBattlePassCell> _newsCell = null!;

    private BattlePassController? _battlePassController;
    private Action? _getBattlePassAction;

    /// <summary>What a page that opens from here tells whenever it has read the pass.</summary>
    public void SetAction(Action getBattlePassAction) => _getBattlePassAction = getBattlePassAction;

    /// <param name="controller">The page that is open already.</param>
    public void SetData(BattlePassController? controller)
    {
        // Null keeps the page known from before, so a page that ChooseSeason has loaded is used
        // again.
        _battlePassController = controller ?? _battlePassController;
        if (GlobalData.Get<List<SeasonData>>() is { } seasons)
            _scroller.Show(seasons, (row, season) => row.SetData(season, ChooseSeason), _newsCell);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        this.RegisterListener<OnHomeDestroySignal>(OnHomeDestroyed);
    }

    private void OnHomeDestroyed(OnHomeDestroySignal signal) => Hide();

    private void ChooseSeason(SeasonData season)
    {
        if (_battlePassController is null)
        {
            var page = Assets.LoadSceneObject(Constant.PATH_BATTLE_PASS_POPUP_PREFAB, UtilityUI.LowPopupContainerTf!);
            _battlePassController = page.Get<BattlePassController>()!;
            // Handed over before SetSeason, so that the callback is in place when the page gets
            // its season.
            _battlePassController.SetAction(_getBattlePassAction);
        }

        _battlePassController.SetSeason(season, false);
        Hide();
    }
}

/// <summary>A season with the player's level in it, and whether its pictures are here.</summary>
public sealed class SeasonBattlePassCell : Component
{
    [FromTemplate] private Text _txtProgress = null!;
    [FromTemplate] private Text _txtLevel = null!;
    [FromTemplate] private Image _imgBg = null!;
    [FromTemplate] private Bar _slider = null!;
    [FromTemplate] private Image _imgActive = null!;
    [FromTemplate] private Button _btnClick = null!;
    [FromTemplate] private Text _txtLoadingTitle = null!;
    [FromTemplate] private Text _txtLoading = null!;
    [FromTemplate] private SceneObject _bgLoading = null!;
    [FromTemplate] private SceneObject _loadingGroup = null!;
    [FromTemplate] private SceneObject _errorGroup = null!;
    [FromTemplate] private Button _errorBtn = null!;

    private SeasonData _seasonData = new();
    private Action<SeasonData>? _cb;
    [Manager] private AddressableDownloadManager downloads = null!;

    /// <summary>
    /// Names the season's assets for the download manager and is compared with the labels in its
    /// events, so it is written the same in every language.
    /// </summary>
    private string Label => Constant.BATTLE_PASS_ASSET + _seasonData.SeasonId.ToString(CultureInfo.InvariantCulture);

    public void SetData(SeasonData data, Action<SeasonData> cb)
    {
        (_seasonData, _cb) = (data, cb);
        var progress = data.ProgressStar;
        // Stars count from the start of the level: Current 130, TargetOld 100 and Target 150 give
        // 30 of 50 and a bar at 0.6. A span of zero or less means there is no further target, and
        // the cell shows a full bar with "MAX".
        var (points, span) = ((int)(progress.Current - progress.TargetOld), (int)(progress.Target - progress.TargetOld));
        _slider.Amount = span > 0 ? (float)points / span : 1;
        _txtProgress.Value = span > 0 ? $"{points:N0}/{span:N0}" : "MAX";
        _txtLevel.Value = progress.Level.ToString("0", CultureInfo.CurrentCulture);
        _imgActive.Object.SetActive(data.IsUnlock);
        GameInstaller.Instance.GetManager<NewsManager>().DownloadNewsImage(data.banner_url, data.banner_url, picture =>
        {
            // The cell may have been given another season while the picture loaded; the comparison
            // keeps a late picture off the wrong season.
            if (picture is not null && this.Exists() && _seasonData == data)
                _imgBg.Show(picture);
        });
        _txtLoadingTitle.Value = Utilities.GetLocalizeParameter(Utilities.GetLocalize("battle_pass"), data.SeasonId.ToString(CultureInfo.CurrentCulture));
        // The events only tell of later changes, so the present state is read once here.
        ShowDownload(Label);
    }

    protected override void OnCreate()
    {
        downloads.UpdateDownloadStatusEvent += ShowDownload;
        downloads.DownloadSuccessEvent += ShowDownload;
        _btnClick.Clicked += () => _cb?.Invoke(_seasonData);
        _errorBtn.Clicked += () =>
        {
            // Asks for the failed download again, then redraws from whatever state the manager now
            // reports.
            downloads.AddDownloadRemoteAsset(Label);
            ShowDownload(Label);
        };
    }

    protected override void OnDestroyed()
    {
        // Without this the manager would go on calling a cell that is destroyed.
        downloads.UpdateDownloadStatusEvent -= ShowDownload;
        downloads.DownloadSuccessEvent -= ShowDownload;
    }

    private void ShowDownload(string label)
    {
        // Each cell hears the events of all downloads and lets through only its own season.
        if (label != Label)
            return;
        var download = downloads.GetHandle(label);
        var isFailed = download?.Status == DownloadStatusEnum.Failed;
        // No handle, or any status but failed and downloading, hides the cover. A Percent of 0.42
        // reads as "42%", and a missing handle counts as 0.
        _bgLoading.SetActive(isFailed || download?.Status == DownloadStatusEnum.Downloading);
        _errorGroup.SetActive(isFailed);
        _loadingGroup.SetActive(!isFailed);
        _txtLoading.Value = Utilities.GetLocalizeParameter(Utilities.GetLocalize("loading_percent"), ((download?.Percent ?? 0) * 100).ToString("0", CultureInfo.CurrentCulture) + "%");
    }
}
