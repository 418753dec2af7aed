/*
 * Lists the player's matches by kind and opens the stages of one on a click. Both tabs, SetData
 * and ReadAgain lead to Show, which draws what is kept in known and asks the service only when
 * that holds no matches for the kind. _currentMatchType names the tab in view, so an answer that
 * comes late is kept but not drawn over another tab. Each HistoryRankMatchItem fetches the stages
 * of its match on the first click and keeps them while it shows that match.
 */
using System.Globalization;
using SkiaSharp;

namespace Duskhollow;

/// <summary>The player's last matches, ranked and others.</summary>
public sealed class HistoryRankMatchPanel : Component, IReadsAgain
{
    [FromTemplate] private Pattern<HistoryRankMatchItem> _item = null!;
    [FromTemplate] private List _scroller = null!;
    [FromTemplate] private Button _btnClose = null!;
    [FromTemplate] private Tab _btnTabNormal = null!;
    [FromTemplate] private Tab _btnTabRank = null!;
    [FromTemplate] private SceneObject _goLoading = null!;

    /// <summary>
    /// A failed answer leaves no entry, and an empty one is stored but does not stop the next Show
    /// from asking again, so new matches can turn up.
    /// </summary>
    private readonly Dictionary<MatchMakingCode, List<BasicMatchHistory>> known = [];
    private MatchMakingCode _currentMatchType = MatchMakingCode.RankMatch;

    /// <summary>Shows the matches of a kind.</summary>
    /// <param name="refresh">Reads them anew.</param>
    public void SetData(MatchMakingCode mode, bool refresh)
    {
        // Drops the lists of all kinds, so the other tab is read anew as well when it is next
        // chosen.
        if (refresh)
            known.Clear();
        _btnTabNormal.Choose(mode != MatchMakingCode.RankMatch);
        _btnTabRank.Choose(mode == MatchMakingCode.RankMatch);
        Show(mode);
    }

    public void ReadAgain() => Show(_currentMatchType);

    protected override void OnCreate()
    {
        _btnClose.Clicked += () => Object.SetActive(false);
        Game.Current.Keyboard.ListenForBack(_btnClose);
        _btnTabNormal.Clicked += () => Show(MatchMakingCode.QuickMatch);
        _btnTabRank.Clicked += () => Show(MatchMakingCode.RankMatch);
    }

    private async void Show(MatchMakingCode mode)
    {
        _currentMatchType = mode;
        _scroller.ScrollPosition = 0;
        // Kept matches appear at once. This also takes away the loading sign that a request from
        // the other tab may have left on.
        ShowKnown();
        if (known.GetValueOrDefault(mode) is { Count: > 0 })
            return;
        // that there are none is only known after the answer
        _scroller.Object.SetActive(false);
        _goLoading.SetActive(true);
        var response = await Playfab.ApiService.GetBasicMatchHistory(mode);
        // The panel can be destroyed during the wait, and its parts must not be touched after
        // that.
        if (!this.Exists())
            return;
        // Stored before the tab is compared, so that an answer for the tab just left is there when
        // the player returns to it.
        if (!response.HasError)
            known[mode] = response.result?.data ?? [];

        // the player may have gone to the other tab meanwhile
        if (mode != _currentMatchType)
            return;
        // After an error nothing is stored for this kind, and the list is shown empty in place of
        // the loading sign.
        ShowKnown();
    }

    private void ShowKnown()
    {
        _goLoading.SetActive(false);
        _scroller.Object.SetActive(true);
        _scroller.Show(known.GetValueOrDefault(_currentMatchType) ?? [], static (row, match) => row.SetData(match), _item);
    }
}

/// <summary>One match: role, result and, in ranked play, what it did to the rank.</summary>
public sealed class HistoryRankMatchItem : CellView
{
    [FromTemplate] private Button _btnDetailMatchHistory = null!;
    [FromTemplate] private Image _rollIcon = null!;
    [FromTemplate] private Text _statusTxt = null!;
    [FromTemplate] private Text _timeTxt = null!;
    [FromTemplate] private Text _starTxt = null!;
    [FromTemplate] private Image _starImg = null!;
    [FromTemplate] private SKColor _winColor;
    [FromTemplate] private SKColor _loseColor;
    [FromTemplate] private SKColor _drawColor;
    [FromTemplate] private string _winStar = "";
    /// <summary>
    /// Serves draws and suicides as well as defeats; only a win takes _winStar.
    /// </summary>
    [FromTemplate] private string _loseStar = "";

    private BasicMatchHistory _basicMatchHistory = new();
    private List<StageRecord>? _lsStageRecord;

    public void SetData(BasicMatchHistory match)
    {
        // A row can be given another match, and the stages belong to the old one. Setting the same
        // match again keeps them and saves a request.
        if (match.matchId != _basicMatchHistory.matchId)
            _lsStageRecord = null;
        _basicMatchHistory = match;
        _rollIcon.Sprite = Assets.GetIcon(match.roleCode.ToString().ToUpperInvariant());
        _timeTxt.Value = match.dtMatch.ToLocalTime().ToString("dd/MM/yyyy\nHH:mm:ss", CultureInfo.InvariantCulture);
        _starTxt.Value = match.rankPointChanged.ToString(CultureInfo.InvariantCulture);
        var ranked = match.matchMode == MatchMakingCode.RankMatch;
        _starImg.Object.SetActive(ranked);
        _starTxt.Object.SetActive(ranked);
        (_statusTxt.Value, _statusTxt.Color, _starImg.Sprite) = match.winningStatus switch
        {
            WinningStatus.Winner => (Utilities.GetLocalize("win"), _winColor, _winStar),
            WinningStatus.Loser => (Utilities.GetLocalize("lose"), _loseColor, _loseStar),
            WinningStatus.Suicidal => (Utilities.GetLocalize("suicidal"), _loseColor, _loseStar),
            _ => (Utilities.GetLocalize("DRAW"), _drawColor, _loseStar),
        };
    }

    protected override void OnCreate() => _btnDetailMatchHistory.Clicked += BtnDetailMatchHistory_OnClicked;

    private async void BtnDetailMatchHistory_OnClicked()
    {
        // Held locally because SetData may change the row's match during the wait; the popup still
        // shows the match that was clicked.
        var match = _basicMatchHistory;
        var stages = _lsStageRecord;
        if (stages is null)
        {
            var response = await Waiting.For(Playfab.ApiService.GetListStageRecord(match.matchId ?? ""));
            stages = response.HasError ? null : response.result?.data;
            // who has left early may ask before the end
            if (stages is { Count: 0 })
            {
                // Leaves before the empty list is kept, so a later click asks again.
                Notices.Show("MATCH_GOES_ON");
                return;
            }

            // If the row has moved on to another match, storing these stages would make its next
            // click open the wrong ones.
            if (match == _basicMatchHistory)
                _lsStageRecord = stages;
        }

        // After an error stages is null and no popup opens. Names are looked up by seat in the
        // first stage, and a seat outside its list gives null.
        if (stages is not null)
            Popups.ShowPopup<HistoryInGamePopup>(UtilityUI.canvasOverlayTf!).SetData(stages, seat => stages.FirstOrDefault()?.lsName?.ElementAtOrDefault(seat));
    }
}
