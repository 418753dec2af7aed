namespace Duskhollow;

/// <summary>Why a player comes back to the menu.</summary>
public enum BackToMenuSceneReason
{
    OnFindMatchFailed = 0,
    OnMatchNotFoundMessage = 1,
    OnGameFinished = 2,
    OnCancelFindMatch = 3,
    OnConnectToRTSessionTimeOut = 4,
    OnNotEnoughOnlinePlayerToContinuePlaying = 5,
    OnPlayerQuitGame = 6,
    OnPlayAgainCustomGame = 7,
    OnPlayAgainMatching = 8,
    OnUserGotBanned = 9,
}
