/*
 * Shows one season of the battle pass and keeps it up to date. SetAction starts the path: the list
 * of seasons is fetched if needed, GetBattlePass reads the running one, and SetData fills the page
 * from it, ending in UpdateView, which draws the progress beside the rows. A pass stored in
 * GlobalData by other code reaches SetData too, through OnGlobalDataUpdated. The methods share
 * _battlePassResponse, the season on show, so SetData replaces it before anything is drawn.
 * OnCreate has to run before the first SetData, because it makes the progress display.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>The page of the battle pass: one season with its levels, and everything that brings a player on.</summary>
public sealed partial class BattlePassController : Component
{
    private const string TAG = "BattlePassControllerTag";
    private const float MoveSeconds = 0.3f;
    private const float NoticeSeconds = 2;

    [FromTemplate] private Bar _sliderExp = null!;
    [FromTemplate] private Text _txtSeason = null!;
    [FromTemplate] private Text _txtSeasonName = null!;
    [FromTemplate] private Text _txtTimeLeft = null!;
    [FromTemplate] private Text _txtLevel = null!;
    [FromTemplate] private Text _txtLevelProgress = null!;
    [FromTemplate] private Button _btnInfo = null!;
    [FromTemplate] private Button _btnPreviewAllSkins = null!;
    [FromTemplate] private Image _banner = null!;
    [FromTemplate] private Button _btnUnlockLevel = null!;
    [FromTemplate] private Text _txtUnlockLevelPrice = null!;
    [FromTemplate] private Button _btnPurchase = null!;
    [FromTemplate] private SceneObject _disablePurchase = null!;
    [FromTemplate] private Text _txtPrice = null!;
    [FromTemplate] private List _scroller = null!;
    [FromTemplate] private Pattern<BattlePassGroupCellView> _prefabCell = null!;
    [FromTemplate] private Box _rtBgProgressView = null!;
    [FromTemplate] private Box _rtFreeProgressView = null!;
    [FromTemplate] private Box _rtPremiumProgressView = null!;
    [FromTemplate] private Box _rtBGCurrentLevel = null!;
    [FromTemplate] private Box _rtCurrentLevel = null!;
    [FromTemplate] private Box _rtSliderLevel = null!;
    [FromTemplate] private Image _sliderLevel = null!;
    [FromTemplate] private Button _btnBack = null!;
    [FromTemplate] private Button _btnActive = null!;
    [FromTemplate] private Button _btnSeason = null!;
    [FromTemplate] private Button _btnGift = null!;
    [FromTemplate] private SceneObject _uiProgress = null!;
    [FromTemplate] private Text _ticketTxt = null!;
    [FromTemplate] private Box _btnLevelUpRect = null!;
    [FromTemplate] private Image _stage = null!;
    [FromTemplate] private List<CharacterPrefab> _winners = null!;

    /// <summary>
    /// Starts as an empty pass instead of null, so members can be read before the first answer;
    /// OnGlobalDataUpdated takes season 0 as nothing shown yet.
    /// </summary>
    private BattlePassResponse _battlePassResponse = new();
    private Action? _getBattlePassAction;
    private PassProgress progress = null!;
    /// <summary>
    /// True until the first pass is shown; only then does the list jump to the player's row.
    /// </summary>
    private bool _isFirstLoad = true;
    /// <summary>
    /// Numbers the readings, so that an answer overtaken by a later request isn't shown.
    /// </summary>
    private readonly Latest reads = new();
    /// <summary>
    /// The countdown of the season on show. SetData stops it before starting the next, or two
    /// routines would write to the same text.
    /// </summary>
    private Routine? countDown;

    /// <summary>
    /// Without stored ticket data this gives a new, empty object, so callers needn't check for
    /// null.
    /// </summary>
    private static TickedBattlePassData Tickets => GlobalData.Get<TickedBattlePassData>() ?? new();

    private List<BattlePassData> Levels => _battlePassResponse.LsBattlePassData;

    /// <summary>Shows the season in which the player gets on.</summary>
    /// <param name="getBattlePassAction">Runs whenever the pass was read.</param>
    public void SetAction(Action? getBattlePassAction)
    {
        _getBattlePassAction = getBattlePassAction;
        ReadRunningSeason(isOver: false);
    }

    /// <param name="isOver">Whether the season that is known has ended.</param>
    private async void ReadRunningSeason(bool isOver)
    {
        // a link may be faster than home
        if (isOver || GlobalData.Get<List<SeasonData>>() is null)
        {
            // Asked again after a season's end, since the stored list still describes the old one.
            // On failure the method stops here and the page keeps what it shows.
            var seasons = await Playfab.ApiService.GetSeasonBattlePass();
            if (seasons.HasError || seasons.result?.data is not { } list)
                return;
            GlobalData.Set(list);
        }

        GetBattlePass(Admin.GetCurrentUnlockBattlePassSeasonId(), true).Forget();
    }

    /// <summary>Reads a season and shows it.</summary>
    /// <param name="isUpdate">Whether it becomes the one that the rest of the game knows.</param>
    public async Task<bool> GetBattlePass(int season, bool isUpdate)
    {
        // Taken before the wait: if another reading starts meanwhile, this one counts as over when
        // its answer arrives.
        var mine = reads.Next();
        var response = await Waiting.For(Playfab.ApiService.GetBattlePass(season));
        if (response.HasError || response.result?.data is not { } pass)
            return false;
        // Storing happens even for an overtaken reading or a closed page, as the rest of the game
        // needs the pass too. It can already bring the pass to SetData through
        // OnGlobalDataUpdated; the comparison below then keeps the page from being filled twice.
        if (isUpdate)
            GlobalData.Set(pass);

        // another season may have been chosen meanwhile
        if (this.Exists() && !mine.IsOver && pass != _battlePassResponse)
            SetData(pass);
        // Runs after a successful reading whether or not the page took the pass, but not after a
        // failed one.
        _getBattlePassAction?.Invoke();
        return true;
    }

    /// <summary>Looks at another season.</summary>
    public void SetSeason(SeasonData season, bool isUpdate)
    {
        Log.Info(TAG, $"SetSeason: OnClickChooseSeason={season.SeasonId} currentSeason={_battlePassResponse.Season}");
        // Choosing the season already on show must end here, before the banner is hidden and the
        // pass read for nothing.
        if (season.SeasonId == _battlePassResponse.Season)
            return;
        // Hides the old season's picture until ShowBanner has one for the new season; without a
        // picture it stays hidden.
        _banner.Object.SetActive(false);
        GetBattlePass(season.SeasonId, isUpdate).Forget();
    }

    /// <summary>The row at which a player stands: the last one whose free reward is open; -1 before the first.</summary>
    internal static int RowOf(BattlePassResponse pass)
    {
        // A player at or past the last level stands on the last row: level 30 of 30 gives row 29.
        // With an empty list this gives -1.
        if (pass.ProgressStar.Level >= pass.LsBattlePassData.Count)
            return pass.LsBattlePassData.Count - 1;
        // Finds the first level whose free reward can't be claimed; a level without a free reward
        // is passed over.
        var closed = pass.LsBattlePassData.Find(static level => level.Reward.GetValueOrDefault("free") is { CanClaim: false });
        // Levels count from 1 and rows from 0, and the row wanted is the one before the closed
        // level, hence minus 2. If level 5 is the first closed one, the result is row 3, which is
        // level 4; if level 1 is closed, it is -1. When no closed one is found, the first row is
        // taken.
        return closed is null ? 0 : (int)closed.Level - 2;
    }

    protected override void OnCreate()
    {
        // Has to exist before a pass arrives, since SetData uses it without a check.
        progress = new PassProgress(_sliderExp, _txtLevel, _txtLevelProgress);
        // The event is static and would hold on to this page, so OnDestroyed must take the handler
        // off again.
        GlobalData.OnGlobalDataUpdated += OnGlobalDataUpdated;
        _btnBack.Clicked += Close;
        _btnInfo.Clicked += () => Popups.ShowPopupGenericConfirmBig(Utilities.GetLocalize("battle_pass_info"), null, "NOTICE");
        _btnPreviewAllSkins.Clicked += () => Preview(view => view.SetData(_battlePassResponse.lsSkinSetId, ""));
        _btnSeason.Clicked += ChooseSeason;
        _btnActive.Clicked += () => Popups.ShowPopupGenericConfirm(Utilities.GetLocalize("active_battle_pass_des"), ActiveSeason, "active_battle_pass_title");
        _btnPurchase.Clicked += OfferPremium;
        _btnUnlockLevel.Clicked += AskForLevel;
        _btnGift.Clicked += OpenGifts;
        _scroller.Scrolled += FollowList;
        // The progress is measured from the rows, so it is drawn anew when the list's length
        // changes.
        _scroller.LengthChanged += UpdateView;
        // Escape closes the page except while an answer is awaited; the handler returns true in
        // both cases.
        Game.Current.Keyboard.Listen(Key.Escape, this, () =>
        {
            if (!UtilityUI.IsWaiting)
                Close();
            return true;
        });
    }

    protected override void OnDestroyed() => GlobalData.OnGlobalDataUpdated -= OnGlobalDataUpdated;

    // a page that was opened on a broken line shows no season yet, and takes the first that comes
    private void OnGlobalDataUpdated(Type type)
    {
        // Ticket changes touch only the ticket texts. A pass is taken only for the season on show:
        // while season 3 is open, a stored pass of season 4 leaves the page alone.
        if (type == typeof(TickedBattlePassData))
            ShowTickets();
        else if (type == typeof(BattlePassResponse) && GlobalData.Get<BattlePassResponse>() is { } pass && (Season == 0 || pass.Season == Season))
            SetData(pass);
    }

    private void SetData(BattlePassResponse pass)
    {
        // Comes first, because ShowBanner, ShowStage, CountDown and ShowTickets read the field and
        // not the parameter.
        _battlePassResponse = pass;
        ShowBanner();
        ShowStage();
        _txtSeason.Value = $"{Utilities.GetLocalize("season")} {pass.Season}";
        _txtSeasonName.Value = Utilities.GetLocalize(Constant.battle_pass_title_season + pass.Season);
        countDown?.Stop();
        countDown = Start(CountDown);
        progress.Show(pass.ProgressStar);
        ShowTickets();
        _txtUnlockLevelPrice.Value = pass.requiredGemForUnlockedLevel.ToString("N0", CultureInfo.CurrentCulture);
        _btnUnlockLevel.Object.SetActive(pass.IsActive && pass.ProgressStar.Level < Levels.Count);
        _btnPurchase.Interactable = !pass.IsPurchase;
        _disablePurchase.SetActive(pass.IsPurchase);
        _btnActive.Object.SetActive(!pass.IsActive);
        _uiProgress.SetActive(true);
        // Rows get the player's level as a whole number and Tap as their handler, which decides
        // what a touch on a reward does.
        _scroller.Show(Levels, (row, level) => row.SetData((int)pass.ProgressStar.Level, level, Tap), _prefabCell);
        UpdateView();
        if (!_isFirstLoad)
            return;
        _isFirstLoad = false;
        // Follows UpdateView, which has laid the page out. Rows 0 and -1 need no jump, as the list
        // begins there.
        if (RowOf(pass) is > 0 and var row)
            _scroller.JumpToDataIndex(row, 0.5f, 0.5f);
    }

    // the season's place, and her and him in its whole outfit
    private void ShowStage()
    {
        var stage = $"season_stage_{Season}";
        _stage.Sprite = Assets.GetIcon(stage);
        // Visible only if the sprite now set bears the season's own name; with any other the place
        // stays hidden.
        _stage.Object.SetActive(_stage.Sprite == stage);
        // Each round leaves out the ids of one prefix and keeps those without either. A set of
        // m_hat, f_hat and wing gives f_hat and wing first, then m_hat and wing. With several
        // sets, all outfits of the first round come before those of the second.
        CharacterPrefab.Dress(_winners, new[] { "m_", "f_" }.SelectMany(other => _battlePassResponse.lsSkinSetId.Select(set => set.Where(id => !id.StartsWith(other, StringComparison.Ordinal)))));
    }

    private async Task CountDown(Routine routine)
    {
        var pass = _battlePassResponse;
        // A season without an end, or one already over, shows no time and returns. It must not
        // reach the reading at the bottom, or showing an ended season would start reading again
        // and again.
        var isRunning = pass is { End: not null, SecondsLeft: > 0 };
        _txtTimeLeft.Object.SetActive(isRunning);
        if (!isRunning)
            return;
        for (; pass.SecondsLeft > 0; await routine.RealSeconds(1))
            _txtTimeLeft.Value = Utilities.GetLocalizeParameter(Utilities.GetLocalize("remaining_time"), Utilities.GetAcronymTimeFormat(pass.SecondsLeft).Trim());

        // the next season begins with nothing taken
        ReadRunningSeason(isOver: true);
    }

    private void ShowBanner() => GameInstaller.Instance.GetManager<NewsManager>().DownloadNewsImage(_battlePassResponse.bannerUrl, _battlePassResponse.bannerUrl, picture =>
    {
        // The picture may arrive after the page was closed, so the page is checked before its
        // parts are touched.
        if (picture is null || !this.Exists())
            return;
        _banner.Show(picture);
        _banner.Object.SetActive(true);
    });

    // how far the player is, drawn behind the rows and beside them
    private void UpdateView()
    {
        // The row ends, lengths and heights below come from the layout, which has to be current
        // before they are read.
        Game.Current.LayoutNow();
        // The progress ends in the middle of the gap after the player's row: a row ending at 400
        // with a spacing of 20 gives 410. Before the first row it is 0.
        var end = RowOf(_battlePassResponse) is >= 0 and var row ? _scroller.EndOf(row) + _scroller.Spacing / 2 : 0;
        var all = _scroller.Length;
        foreach (var ground in (Box[])[_rtBgProgressView, _rtBGCurrentLevel, _rtSliderLevel])
            ground.Write("height", all.ToString("0.#", CultureInfo.InvariantCulture));
        // Half the height is taken off to centre the marker on the end of the progress, but it
        // never goes above the top. Numbers are written with the invariant culture, so the decimal
        // sign is a point in every language.
        _rtCurrentLevel.Write("top", Math.Max(0, end - _rtCurrentLevel.Height / 2).ToString("0.#", CultureInfo.InvariantCulture));
        _btnLevelUpRect.Write("top", (end - _btnLevelUpRect.Height / 2).ToString("0.#", CultureInfo.InvariantCulture));
        foreach (var fill in (Box[])[_rtFreeProgressView, _rtPremiumProgressView])
            fill.SizeTo(new SkiaSharp.SKSize(fill.Width, end), MoveSeconds);
        // The share of the whole length: 410 of 2050 gives 0.2. The lower bound of 1 avoids a
        // division by zero while the list is empty.
        _sliderLevel.AmountTo(end / Math.Max(1, all), MoveSeconds);
        FollowList();
    }

    private void FollowList()
    {
        // The grounds are moved against the scroll position to stay beside their rows: scrolled by
        // 150, they shift by -150.
        foreach (var ground in (Box[])[_rtBgProgressView, _rtBGCurrentLevel, _rtSliderLevel])
            ground.Shift = new SkiaSharp.SKPoint(0, -_scroller.ScrollPosition);
    }

    private void Tap(ItemRewardBattlePass reward, int level, string track, string ground, string description)
    {
        // An open reward that wasn't taken yet is claimed; one already claimed matches no branch,
        // so the tap does nothing.
        if (reward is { CanClaim: true, IsClaim: false })
            ClaimBattlePassReward(level, track).Forget();
        else if (!reward.CanClaim && PassReward.GroundOf(reward.Currency) is var kind && (reward.Currency.Contains("frag") || (kind == "Common_bg" && !Utilities.IsSkinReward(reward.Currency))))
            Popups.ShowNotice(UtilityUI.canvasOverlayTf, description, NoticeSeconds);
        else if (!reward.CanClaim)
            Preview(view => view.SetData(reward.Currency, ground, description));
    }

    private void Preview(Action<PreviewViewController> fill)
    {
        var view = Assets.LoadSceneObject(Constant.PATH_PREVIEW_POPUP_VIEW, Box);
        fill(view.Get<PreviewViewController>()!);
    }

    private void ChooseSeason()
    {
        Playfab.PlayerService.UpdateUserOnlineLastTime();
        var picker = Popups.ShowPopup<SeasonBattlePassPopup>(UtilityUI.canvasOverlayTf!);
        picker.SetData(this);
    }

    private void Close()
    {
        // Locked before unloading, so that further taps don't start anything on a page that is
        // going away.
        Box.Interactable = false;
        Assets.UnloadSceneObject(Object);
    }
}
