/*
 * Shows the player's rank from the points handed to UpdateRankUI, which also swaps the loading
 * object for the filled container and can be called again with newer points.
 */
namespace Duskhollow;

/// <summary>The player's rank as a button of the home screen.</summary>
public sealed class RankMenu : Component
{
    [FromTemplate] private Button _rankBtn = null!;
    [FromTemplate] private SceneObject _container = null!;
    [FromTemplate] private SceneObject _loading = null!;
    [FromTemplate] private RankGroup _rankGroup = null!;

    /// <param name="rankAction">Opens ranked play.</param>
    public void UpdateRankUI(int rank_point, int old_point, Action? rankAction)
    {
        // Each call adds a handler, so without clearing, a second update would run rankAction and
        // log the event twice per click.
        _rankBtn.ClearClicked();
        _rankBtn.Clicked += () =>
        {
            rankAction?.Invoke();
            TrackingService.LogEvent("btn_badge_rank_from_menu");
        };
        _rankGroup.Init();
        _rankGroup.UpdateRankUI(rank_point, rank_point, old_point, "", false, false);
        _container.SetActive(true);
        _loading.SetActive(false);
    }
}
