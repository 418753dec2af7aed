namespace Duskhollow;

// The end of the match.
public sealed partial class InGameEventManager
{
    private void HandleEndGame() => world.gameOverController.ShowEndgameAnimation(OnEndgameAnimationCompleted);

    private void OnEndgameAnimationCompleted()
    {
        world.gameOverController.ShowGameOverUI();
        world.gameMiscController.OnEndGameStageUI();
        world.gameAbilityController.ShowGameOverUI();
        EverySeat(static seat => seat.ResetAtDay());
        if (!IsText)
            world.gameVoiceController.OnActiceVoiceAllPlayer();
    }

    /// <summary>Tells the server that the player gives up. The way out doesn't wait for its answer.</summary>
    internal void GiveUp() => Ask(() => _ = _realTimeManagerPortal.SendSuicidalRequest(Mine?.playerData.seatIdx ?? -1));
}
