/*
 * Covers the match with a loading panel until the client is connected and the match can be seen.
 * ShowLoadingPopup starts the percent count and a timeout with the same patience. The real-time
 * and the voice connection report in either order, and the one that completes the pair tells the
 * server that the player is ready. Uncovering the match sets _isLoadingComplete, which also ends
 * the count.
 */
using System.Globalization;

namespace Duskhollow;

// The panel over the match while the connections are made.
public sealed partial class InGameController
{
    /// <summary>So long a match may take to begin when the settings don't say it.</summary>
    private const int UsualPatience = 30;

    /// <summary>
    /// The count starts at 30 and moves towards 99; 100% is written only when the match is
    /// uncovered.
    /// </summary>
    private const int LoadingFrom = 30;
    private const int LoadingTo = 99;

    /// <summary>A good line has connected by now.</summary>
    private const float SlowSeconds = 7;

    // the hints that only matches with voices need
    private const int MicrophoneHint = 17;
    private const int MuteHint = 12;

    [FromTemplate(Optional = true)] private SceneObject? _goLoadingConnect;
    [FromTemplate(Optional = true)] private Text? _txtLoadingTitle;
    [FromTemplate(Optional = true)] private SceneObject? _goGameplayLoading;
    [FromTemplate] private Image _imgSlider = null!;
    [FromTemplate] private Text _txtPercentLoading = null!;
    [FromTemplate(Optional = true)] private SceneObject? _goConnectedGamespark;
    [FromTemplate] private Text _txtHint = null!;
    [FromTemplate] private Button _btnChangeHint = null!;
    [FromTemplate(Optional = true)] private int _nbHintMax = 28;
    [FromTemplate(Optional = true)] private SceneObject? _goConnectedVivox;
    [FromTemplate] private Text _txtVivoxConnectStatus = null!;
    [FromTemplate(Optional = true)] private SceneObject? _goWaitingForOtherPlayer;

    /// <summary>
    /// Set once, by OnHidePanelConnectingIfNeeded; it stops CountTo and prevents a second fade.
    /// </summary>
    private bool _isLoadingComplete;
    private bool _isConnectedRealTime;
    private bool _isConnectedVivox;

    /// <summary>
    /// Counts the match now loading: after 4 matches this is 5.
    /// </summary>
    private int Match => Admin.playerData.TotalMatch + 1;

    public void ShowLoadingPopup()
    {
        _goLoadingConnect?.SetActive(true);
        Screens.screen = ScreenGame.Connecting;
        CheckMenuSceneDestroyed();
        _trackingNewUser.TrackNewUserRepeatEvent(TrackingEventName.Z_ENTER_LOADING_GAMEPLAY, Match);
        // A text match has no voice to wait for, so its flag is set up front and the real-time
        // connection alone completes the pair.
        if (GameManager.battleType == BattleType.Text)
        {
            _txtVivoxConnectStatus.Object.Parent!.SetActive(false);
            _isConnectedVivox = true;
        }

        ChangeHintClicked();
        CreateSeatTable();
        var patience = Admin.clientSettingSystemData.setting.technicalSetting.timeoutWaitingScene;
        // Zero or a negative setting would end the count and the wait at once, so the usual 30
        // seconds take its place.
        if (patience <= 0)
            patience = UsualPatience;
        Start(routine => CountTo(routine, patience));
        // The count takes seconds and this takes milliseconds: a patience of 30 becomes 30000.
        VerifyGameConnectionAfter(patience * 1000);
    }

    public void MarkRealTimeAsConnected()
    {
        // A repeated report stops here, so it can't send the ready message again.
        if (_isConnectedRealTime)
            return;
        // The flag has to be set before the call below, which reads both flags.
        _isConnectedRealTime = true;
        SendClientReadyIfNeeded();
        _goConnectedGamespark?.SetActive(true);
    }

    public void MarkVivoxAsConnected()
    {
        if (_isConnectedVivox)
            return;
        _isConnectedVivox = true;
        SendClientReadyIfNeeded();
        _goConnectedVivox?.SetActive(true);
    }

    /// <summary>Uncovers the match, once. Whoever comes back doesn't see how it got there.</summary>
    public void OnHidePanelConnectingIfNeeded()
    {
        // Returns without setting the flag while the client is catching up, so OnCaughtUp can
        // still uncover the match afterwards.
        if (_goLoadingConnect is not { Active: true } panel || _isLoadingComplete || GameWorld.Instance.realTimeManagerPortal.IsCatchingUp)
            return;
        _isLoadingComplete = true;
        _imgSlider.Amount = 1;
        _txtPercentLoading.Value = "100%";
        _trackingNewUser.TrackNewUserRepeatEvent(TrackingEventName.Z_EXIT_LOADING_GAMEPLAY, Match);
        // The panel is destroyed only when the fade has ended.
        Utilities.FadeOutPanel(panel, Constant.TIME_ANIMATION, callback: () => panel.Destroy());
    }

    /// <summary>
    /// Called after each connection and does nothing until both flags are set, so their order
    /// doesn't matter.
    /// </summary>
    private void SendClientReadyIfNeeded()
    {
        if (!_isConnectedRealTime || !_isConnectedVivox)
            return;
        InGameEventManager.Instance.SendPlayerReady();
        // On a reconnect the uncovering is handed on as a callback to the wait for the own
        // player's controller.
        if (_vlmMatchmaking.IsReconnect)
            Start(_ingameDataAdmin.WaitHasPlayerControllerMine(OnHidePanelConnectingIfNeeded));
        _goWaitingForOtherPlayer?.SetActive(true);
    }

    /// <summary>
    /// Makes up for a request to uncover that was refused during the catch-up; a match still in its
    /// waiting stage keeps the panel.
    /// </summary>
    private void OnCaughtUp()
    {
        if (_ingameDataAdmin.gameStage != TimeSystem.Stage.Waiting)
            OnHidePanelConnectingIfNeeded();
    }

    /// <summary>
    /// Moves the percentage with the time, not with real progress: with a duration of 30, 15
    /// seconds give 30 + (int)34.5 = 64%, and the slider stands at 0.64. It ends when the time is
    /// up or the match is uncovered.
    /// </summary>
    private async Task CountTo(Routine routine, float duration)
    {
        for (var time = 0f; time < duration && !_isLoadingComplete; time += (float)Game.Current.Clock.Delta)
        {
            var percent = LoadingFrom + (int)((LoadingTo - LoadingFrom) * time / duration);
            _txtPercentLoading.Value = percent.ToString(CultureInfo.InvariantCulture) + "%";
            _imgSlider.Amount = percent / 100f;

            // the sign of a lost line lies over it, and says the same
            if (_txtLoadingTitle is not null)
                _txtLoadingTitle.Value = time > SlowSeconds && !_isConnectedRealTime && _goGameplayLoading is not { Active: true } ? "Connecting to the match" : "The village gathers";
            await routine.NextFrame();
        }
    }

    private async void VerifyGameConnectionAfter(int delay)
    {
        Log.Info(TAG, $"VerifyGameConnectionAfter time: {delay}");
        await this.Still(Game.Current.Main.Delay(TimeSpan.FromMilliseconds(delay)));
        // After the delay, a player who has left the connecting screen or already has a role needs
        // no timeout.
        if (!Screens.IsCurrentScreen(ScreenGame.Connecting) || _ingameDataAdmin.IsHasRolePlayerControllerMine())
            return;
        InGameEventManager.Instance.OnGameConnectingTimeOut();
        DataManager.SetString(SaveTag.MatchIdLast, "");
    }

    private void ChangeHintClicked()
    {
        // The upper bound is exclusive: a maximum of 28 draws from 1 to 27. In a text match, 12
        // and 17 become hint 1.
        var hint = Random.Shared.Next(1, _nbHintMax);
        _txtHint.Value = FormattableString.Invariant($"HINT_{(hint is MicrophoneHint or MuteHint && GameManager.battleType == BattleType.Text ? 1 : hint)}");
    }

    /// <summary>
    /// A menu still alive here is logged as an error and destroyed, and the loading goes on.
    /// </summary>
    private static void CheckMenuSceneDestroyed()
    {
        if (MenuScene.Instance is not { } menu)
            return;
        Log.Error(TAG, "Menu Scene Not Destroyed in Loading Game");
        menu.Object.Destroy();
    }
}
