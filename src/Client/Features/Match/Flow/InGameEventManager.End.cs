namespace Duskhollow;

// The end of the match.
public sealed partial class InGameEventManager
{
    private void HandleEndGame() => world.gameOverController.ShowEndgameAnimation(OnEndgameAnimationCompleted);

    private void OnEndgameAnimationCompleted()
    {
        // a tap on a seat opens the menu of its player again
        EverySeat(static seat =>
        {
            seat.Votes.DisableAbilityVillageVoting();
            seat.Aiming.HideHintTargetAbility();
            seat.Aiming.ActiveButtonAbilityOtherPlayer(false);
        });
        world.gameOverController.ShowGameOverUI();
        world.gameMiscController.OnEndGameStageUI();
        world.gameAbilityController.ShowGameOverUI();
        EverySeat(static seat => seat.ResetAtDay());
        if (!IsText)
            world.gameVoiceController.OnActiceVoiceAllPlayer();
    }

    /// <summary>Tells the server that the player gives up. The way out doesn't wait for its answer.</summary>
    internal void GiveUp() => Ask(() => _realTimeManagerPortal.SendSuicidalRequest(Mine?.playerData.seatIdx ?? -1).Forget());
}
