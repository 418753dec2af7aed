/*
 * Loads the rank that belongs to a number of points and draws its emblem, name and stars. Init
 * must come first; OnCreate calls it, and owners may do so earlier. UpdateRankUI fetches the old
 * and the new rank, draws the old one at rest and, if the points differ, starts Change, which
 * finally draws and saves the new one. Requests overlap, so each takes a token from request and
 * draws only while that is the newest; HideRank and deactivation take one too, to cancel what is
 * pending.
 */
using System.Globalization;
using SkiaSharp;

namespace Duskhollow;

/// <summary>The emblem of a rank, with its name and its stars. It shows how a match has changed them.</summary>
public sealed partial class RankGroup : Component
{
    private const string TAG = "GroupRank";

    [FromTemplate] private Image _imgRankBg = null!;
    [FromTemplate] private Image _rankIcon = null!;
    [FromTemplate] private Text _rankTxt = null!;
    [FromTemplate] private List<SceneObject> _lsStar4 = null!;
    [FromTemplate] private SceneObject _groupNormalStar4 = null!;
    [FromTemplate] private List<SceneObject> _lsStar = null!;
    [FromTemplate] private SceneObject _groupNormalStar = null!;
    [FromTemplate] private Text _starTxt = null!;
    [FromTemplate] private SceneObject _groupMasterStar = null!;
    [FromTemplate] private Button _hideRankBtn = null!;

    private PlayfabManager _playfabManager = null!;
    private AssetsManager _assetsManager = null!;
    private DataAdmin _dataAdmin = null!;
    private bool _isInit;
    /// <summary>
    /// Set by each UpdateRankUI and read by GetIconRank, so a later change of tier keeps the same
    /// icon size.
    /// </summary>
    private bool _isBigIcon;

    // only the newest request draws
    private readonly Latest request = new();

    /// <summary>Makes it ready; owners may need that before it wakes.</summary>
    public void Init()
    {
        // A second run would add the click handler again and open the popup twice.
        if (_isInit)
            return;
        _isInit = true;
        _playfabManager = Playfab;
        _assetsManager = Assets;
        _dataAdmin = Admin;
        _hideRankBtn.Clicked += static () => Popups.ShowPopupGenericInfo(Utilities.GetLocalize("des_no_rank"));

        // the highest ranks are known only when the board is here
        _rankIcon.Object.SetActive(false);
        HideStars();
        Log.Info(TAG, "Init");
    }

    /// <summary>Shows a rank, and how it came from an older one.</summary>
    /// <param name="playerId">Empty for the signed-in player.</param>
    /// <param name="isShowBg">With the ground and the stars.</param>
    public async void UpdateRankUI(int rank_point, int old_point, string playerId, bool isBigIcon, bool isShowBg)
    {
        // Taken before the first await, so that the order of the calls decides and not the order
        // of the replies.
        var mine = request.Next();
        Log.Info(TAG, "UpdateRankUI");
        _hideRankBtn.Object.SetActive(false);
        _isBigIcon = isBigIcon;
        try
        {
            var old = await LeaderboardUtil.GetRankData(_playfabManager, _dataAdmin, old_point, playerId, true);
            var now = rank_point == old_point ? old : await LeaderboardUtil.GetRankData(_playfabManager, _dataAdmin, rank_point, "", true);
            // Checked once both ranks are there, as either await may outlast the object or be
            // overtaken by a newer call.
            if (mine.IsOver || !this.Exists())
                return;
            SetUIRank(old, isShowBg: isShowBg);
            // Motion needs an active object and changed points; 120 to 120 stays with the picture
            // just drawn.
            if (old_point != rank_point && Object.Active)
                Start(routine => Change(routine, old, now, rank_point > old_point, isShowBg));
        }
        catch (Exception error)
        {
            // Nobody can await an async void method, so a failed load is caught and logged here.
            Log.Error(TAG, "UpdateRankUITask error with msg:" + error.Message);
        }
    }

    /// <summary>Draws a rank.</summary>
    /// <param name="isNeedDisactiveAllStar">Begins without stars.</param>
    /// <param name="isNeedActiveAllStar">Begins with all stars.</param>
    /// <param name="needSave">It is the player's rank from now on.</param>
    public void SetUIRank(
        Rank.OtherRank rankData, bool needFxUp = false, bool needFxDown = false, Action? finishAction = null, bool isNeedDisactiveAllStar = false, bool isNeedActiveAllStar = false,
        bool needSave = false, bool isShowBg = false)
    {
        _hideRankBtn.Object.SetActive(false);
        _imgRankBg.Object.SetActive(isShowBg);
        _rankIcon.Object.SetActive(true);
        // Hides the groups but leaves each star lit or unlit, which is how DOFxScale knows which
        // ones still have to move.
        HideStars();
        if (isNeedDisactiveAllStar && isNeedActiveAllStar)
            Log.Error(TAG, "SetUIRank only choose 1 option only for isNeedDisactiveAllStar and isNeedActiveAllStar");
        // If both flags are set, the error is logged and all stars are lit.
        if (isNeedDisactiveAllStar || isNeedActiveAllStar)
            SetActiveStarInGroup(isNeedActiveAllStar);
        if (needSave)
        {
            _dataAdmin.playerRank.other_rank = rankData;
            _dataAdmin.SaveRankData();
        }

        _rankIcon.Sprite = GetIconRank(rankData.rank.ToString());
        var name = Utilities.GetLocalize(rankData.rank.ToString());
        // These tiers return before DOFxScale, so the motion flags and finishAction have no effect
        // on them.
        if (rankData.rank > RankType.veteran)
        {
            _groupMasterStar.SetActive(true);
            _starTxt.Value = rankData.sub_rank_point.ToString(CultureInfo.InvariantCulture);
            _rankTxt.Value = name;
            return;
        }

        _rankTxt.Value = string.Create(CultureInfo.InvariantCulture, $"{name} {rankData.sub_rank}");
        var (stars, group) = Stars(rankData.rank);
        group.SetActive(isShowBg);
        // The cast drops a fraction: 2.7 points light two stars.
        DOFxScale(stars, needFxUp, needFxDown, (int)rankData.sub_rank_point, finishAction);
    }

    /// <summary>For players who keep their rank to themselves, or have none yet.</summary>
    public void HideRank()
    {
        // A reply still on its way would otherwise draw the rank over the hidden state.
        request.Next();
        HideStars();
        _hideRankBtn.Object.SetActive(true);
        _imgRankBg.Object.SetActive(false);
        _rankIcon.Object.SetActive(false);
        _rankTxt.Value = "No rank yet";
    }

    protected override void OnCreate() => Init();

    protected override void OnDeactivated() => DisableAction();

    private void HideStars()
    {
        _groupNormalStar.SetActive(false);
        _groupNormalStar4.SetActive(false);
        _groupMasterStar.SetActive(false);
    }

    /// <summary>
    /// Relies on the order of RankType: tiers up to silver use one row, later ones the other.
    /// Callers keep tiers above veteran away from the stars.
    /// </summary>
    private (List<SceneObject> Stars, SceneObject Group) Stars(RankType rank) =>
        rank <= RankType.silver ? (_lsStar4, _groupNormalStar4) : (_lsStar, _groupNormalStar);

    private string GetIconRank(string rank) => _assetsManager.GetIcon(_isBigIcon ? rank + "_big" : rank);

    private void SetActiveStarInGroup(bool active)
    {
        foreach (var star in _lsStar.Concat(_lsStar4))
        {
            // A flight that was cut short can leave a star shrunken or out of place, so both are
            // reset before it is used again.
            star.Box!.Scale = new SKPoint(1, 1);
            star.Box.Shift = default;
            star.SetActive(active);
        }
    }
}
