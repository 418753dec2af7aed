namespace Duskhollow;

/// <summary>Ends a match for the player: who has won, and the way on.</summary>
public sealed class GameOverController : Component
{
    /// <param name="animationCompletedCallback">Called once, whatever happens.</param>
    public void ShowEndgameAnimation(Action animationCompletedCallback) => animationCompletedCallback();

    public void ShowGameOverUI()
    {
    }
}
