using System.Globalization;

namespace Duskhollow;

/// <summary>The player's rank as a button of the home screen.</summary>
public sealed class RankMenu : Component
{
    [FromTemplate] private Button _rankBtn = null!;
    [FromTemplate] private SceneObject _container = null!;
    [FromTemplate] private SceneObject _loading = null!;
    [FromTemplate] private SceneObject _locked = null!;
    [FromTemplate] private Text _lockedTxt = null!;
    [FromTemplate] private RankGroup _rankGroup = null!;

    /// <param name="rankAction">Opens ranked play.</param>
    public void UpdateRankUI(int rank_point, int old_point, Action? rankAction)
    {
        _rankBtn.ClearClicked();
        _rankBtn.Clicked += () =>
        {
            rankAction?.Invoke();
            TrackingService.LogEvent("btn_badge_rank_from_menu");
        };
        _rankGroup.Init();
        _rankGroup.UpdateRankUI(rank_point, rank_point, "", false, false);
        Show(_container);
    }

    /// <summary>Ranked play is still ahead: tells from which level on.</summary>
    /// <param name="explain">Runs when the player asks.</param>
    public void ShowLocked(int level, Action explain)
    {
        _rankBtn.ClearClicked();
        _rankBtn.Clicked += explain;
        _lockedTxt.Value = Utilities.GetLocalizeParameter(Utilities.GetLocalize("MODE_FROM_LEVEL"), level.ToString(CultureInfo.InvariantCulture));
        Show(_locked);
    }

    private void Show(SceneObject view)
    {
        _loading.SetActive(false);
        _container.SetActive(view == _container);
        _locked.SetActive(view == _locked);
    }
}
