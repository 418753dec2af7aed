namespace Duskhollow;

/// <summary>Whether the player is there, speaks, or is muted.</summary>
public sealed class SeatPresence : SeatPart
{
    private const float SpeakingFadeSeconds = 0.15f;

    [FromTemplate] private Image _imgSeat = null!;
    [FromTemplate] private Box _goAnimMic = null!;
    [FromTemplate] private Image _goJoinedMic = null!;
    [FromTemplate] private SceneObject _muteObj = null!;
    [FromTemplate] private SceneObject _goOffline = null!;

    private readonly float _timeDelay = 0.15f;
    private float _timerCheckInMic;
    private bool _isJoinedMic;
    private bool isMuted;

    public bool isOnline { get; private set; } = true;

    /// <summary>Whoever holds a microphone is there, whatever was said before.</summary>
    public void PresentAsOnlineIfNeeded(int[] lsMicSlot)
    {
        if (isDead && !isOnline && lsMicSlot.Contains(playerData.seatIdx))
            SetUIOnlinePlayerIfNeeded(1, playerData.seatIdx);
    }

    /// <summary>The server has heard of the own player.</summary>
    public void OnInfoPong() => ShowOnline();

    /// <summary>The player has taken a microphone, or left it.</summary>
    public void AllowToShowVoiceSpectrum(bool isJoinedMic, int micIndex)
    {
        Log.Debug(TAG, $"AllowToShowVoiceSpectrum: isJoinedMic: {isJoinedMic} micIdx: {micIndex}");
        _isJoinedMic = isJoinedMic;
        _goJoinedMic.Object.SetActive(isJoinedMic);
        if (!isJoinedMic)
        {
            _goAnimMic.Object.SetActive(false);
            ShowPlateMark();
            return;
        }

        var colour = (micIndex switch
        {
            0 => _chatInGameColorSetting.clMic1,
            1 => _chatInGameColorSetting.clMic2,
            _ => _chatInGameColorSetting.clMic3,
        }).colorValue;
        foreach (var image in _goAnimMic.Object.FindAll<Image>(inactive: true))
            image.Tint = colour;
        if (!isDead)
            ShowOnline();
    }

    /// <summary>After the match everybody holds a microphone, and a ring around each seat would say nothing.</summary>
    public void JoinFreeTalk()
    {
        AllowToShowVoiceSpectrum(true, 1);
        _goJoinedMic.Object.SetActive(false);
    }

    /// <summary>The own player doesn't want to hear this one.</summary>
    public void ShowMuteIcon(bool isShow)
    {
        isMuted = isShow;
        ShowPlateMark();
    }

    /// <summary>The player has done something, so he is there.</summary>
    internal void ShowOnline()
    {
        if (!isOnline)
            SetUIOnlinePlayerIfNeeded(1, playerData.seatIdx);
    }

    internal void SetUIOnlinePlayerIfNeeded(PlayerInfoData row) => SetUIOnlinePlayerIfNeeded(row.isOnline, row.seatIndex);

    private void SetUIOnlinePlayerIfNeeded(int isOnline, int seatIndex)
    {
        if (isOnline == -1)
            return;
        this.isOnline = isOnline == 1;
        SetUIOnlinePlayerSeat(this.isOnline);
        if (isDead)
            return;
        if (Seat.Figure is null)
            Log.Error(TAG, $"SetUIOnlinePlayerIfNeeded: playerCharacterPrefab=null, gameStage={_ingameDataAdmin.gameStage} numberDay={_ingameDataAdmin.numberDay} " +
                $"numberNight={_ingameDataAdmin.numberNight} match_id={_ingameDataAdmin.matchingData.matchId} playerSeatIndex={seatIndex}");
        ShowFigure();
        if (this.isOnline)
            return;
        _isJoinedMic = false;
        SetActiveWithCanvasGroup(_goAnimMic, false);
    }

    /// <summary>The figure is grey while its player is away. Under a tombstone nobody keeps an eye on that, so whoever comes back to life shows it anew.</summary>
    internal void ShowFigure()
    {
        if (isOnline)
            Seat.Figure?.SkinOnline();
        else
            Seat.Figure?.SkinOffline();
    }

    internal void SetUIOnlinePlayerSeat(bool isOnline)
    {
        _imgSeat.Tint = (isMine ? _chatInGameColorSetting.clMine : isOnline ? _chatInGameColorSetting.clOnline : _chatInGameColorSetting.clOffline).colorValue;
        Box.SetState("offline", !isOnline);
        ShowPlateMark();
    }

    // asked often, but not in every frame
    protected override void Tick()
    {
        _timerCheckInMic += Game.Current.Clock.Delta;
        if (_timerCheckInMic < _timeDelay)
            return;
        _timerCheckInMic = 0;
        if (isOnline || isMine)
            SetActiveWithCanvasGroup(_goAnimMic, GameWorld.Instance.gameVoiceController.IsPlayerSpeakingInMyTransmittingChannel(playerData.id));
    }

    // shows it at once, but lets it fade away
    private void SetActiveWithCanvasGroup(Box mark, bool isActive)
    {
        if (mark.Object.ActiveSelf == isActive)
            return;
        if (isActive)
        {
            mark.StopTweens();
            mark.Alpha = 1;
            mark.Object.SetActive(true);
            ShowPlateMark();
            return;
        }

        mark.FadeTo(0, SpeakingFadeSeconds).Then(() =>
        {
            mark.Object.SetActive(false);
            ShowPlateMark();
        });
    }

    // the name plate has room for one mark: offline, else speaking, else muted
    private void ShowPlateMark()
    {
        _goOffline.SetActive(!isOnline);
        _muteObj.SetActive(isMuted && isOnline && !_goAnimMic.Object.ActiveSelf);
    }
}
