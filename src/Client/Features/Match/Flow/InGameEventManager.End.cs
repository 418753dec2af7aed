namespace Duskhollow;

// The end of the match, and the ways out of it.
public sealed partial class InGameEventManager
{
    /// <summary>The server needs a moment to tell the others that somebody has given up.</summary>
    private static readonly TimeSpan farewell = TimeSpan.FromMilliseconds(500);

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

    /// <summary>The player leaves a running match.</summary>
    public void EventPlayerWantToQuit() => OnEventPlayerWantToQuit(false);

    /// <summary>The player leaves a match that is over.</summary>
    public void EventPlayerEndGame() => OnEventPlayerWantToQuit(true);

    /// <summary>Closes the connections; whoever has asked for it waits for them and leads the player home.</summary>
    private async void OnEventPlayerWantToQuit(bool isEndGame)
    {
        try
        {
            _ingameDataAdmin.isQuitting = true;
            if (!_realTimeManagerPortal.IsHubServiceTerminated)
                Ask(() => _realTimeManagerPortal.DisconnectFromMultiplayerSession(isEndGame));
            if (!IsText || _pWFManager.IsSpectator())
                await world.gameVoiceController.DisconnectVivox();
        }
        catch (Exception error)
        {
            Log.Exception(TAG, error);
        }
    }

    /// <summary>Tells the server that the player gives up. The way out goes on whether or not it hears of it.</summary>
    internal async void OnSendSuicidalRequest(int seatIndex, Action? cbCompleted)
    {
        try
        {
            if (_isServerPortal)
                await _realTimeManagerPortal.SendSuicidalRequest(seatIndex);
        }
        catch (Exception error)
        {
            Log.Exception(TAG, error);
        }

        await Game.Current.Main.Delay(farewell);
        cbCompleted?.Invoke();
    }
}
