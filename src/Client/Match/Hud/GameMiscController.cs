namespace Duskhollow;

/// <summary>What surrounds the seats: stage, time, notices and the small buttons.</summary>
public sealed class GameMiscController : Component
{
    /// <summary>Seat, name of the emoji, and whether the sender is dead.</summary>
    public Action<int, string, bool>? OnRequestSendEmoticon { get; set; }

    public Action<MessageLogInGame>? OnRequestSendChatInGame { get; set; }

    public Action<MessageLogInGame>? OnShowChatMessageLog { get; set; }

    /// <summary>The own seat, and what to do once the server knows.</summary>
    public Action<int, Action?>? OnSendSuicidalRequest { get; set; }

    /// <summary>Seconds that the stage takes in all.</summary>
    public void SetStageDuration(float seconds)
    {
    }

    public void OnNightStageUI() => Enter();

    public void OnEndNightStageUI()
    {
    }

    public void OnDayStageUI() => Enter();

    public void OnVotingStageUI()
    {
    }

    public void OnEndVotingStageUI()
    {
    }

    public void HideVotesRequired()
    {
    }

    public void OnEndGameStageUI() => GameInstaller.Instance.GetManager<GameManager>().SetCurrentScene(ScreenGame.EndGame);

    public void OnPlayNightStageSound()
    {
    }

    public void OnPlayDayStageSound()
    {
    }

    public void ShowMicWithInfected(List<Ability.Code> lsInfected)
    {
    }

    public void ShowNotice(string message) => GameInstaller.Instance.GetManager<PopupManager>().ShowNotice(UtilityUI.canvasOverlayTf, message, 2);

    public void HandleUserGotBanned()
    {
    }

    public void SetUIPWF()
    {
    }

    public void OnSendChatMessageClicked(string message)
    {
    }

    public void OnShowItemThrow(int seatIdxFrom, int seatIdxTo, string idItemThrow, int quantity)
    {
    }

    public void ShowAugurStarAnimation(int seatIdFrom, int seatIdTo, Action onCompleted) => onCompleted();

    public void OnShowFxJoinMicMine(bool isJoin)
    {
    }

    public void OnShowFxWarningJoinMicMine()
    {
    }

    public void OnShowFxMeDead()
    {
    }

    public void OnSetUIConnectingVivox(bool isConnecting)
    {
    }

    /// <param name="isFinished">Hides the panel; else it shows.</param>
    public void SetUISwitchChannel(bool isFinished)
    {
    }

    private static void Enter() => GameInstaller.Instance.GetManager<GameManager>().SetCurrentScene(ScreenGame.InGame);
}
