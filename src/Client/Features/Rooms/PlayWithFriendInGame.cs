using SkiaSharp;

namespace Duskhollow;

/// <summary>The party beside the match that it watches: a bar to drag about, with a button to talk to friends only.</summary>
public sealed class PlayWithFriendInGame : Component
{
    private const float SecondsToEnd = 2;
    private const float MostSecondsToReturn = 20;

    // whoever lets go before that has only tapped it
    private const float TapSeconds = 0.4f;

    [FromTemplate] private List<PlayerSlotPWFInGame> _lsPlayerSlot = null!;
    [FromTemplate] private Button _dragBtn = null!;
    [FromTemplate] private Button _scaleBtn = null!;
    [FromTemplate] private Button _micBtn = null!;
    [FromTemplate] private string _smallSprite = "";
    [FromTemplate] private string _bigSprite = "";
    [FromTemplate] private SceneObject _groupPlayer = null!;
    [FromTemplate] private SceneObject _line = null!;
    [FromTemplate] private SceneObject _notiObj = null!;
    [FromTemplate] private Box _moveGroup = null!;
    [FromTemplate] private Box _limitLeft = null!;
    [FromTemplate] private Box _limitRight = null!;
    [FromTemplate] private Box _limitUp = null!;
    [FromTemplate] private Box _limitDown = null!;

    [Manager] private PWFManager _pwfManager = null!;
    private SKPoint held;
    private bool _isSmall;
    private bool _isBesideResult;
    private bool _isHostLeave;
    private bool _isHolding;
    private double heldSince;

    /// <summary>The room goes on talking while the screen of the match is gone and home isn't there yet.</summary>
    internal static bool IsMatchOver => GameWorld.IsNull() || GameWorld.Instance.inGameDataAdmin.gameStage == TimeSystem.Stage.End;

    private static bool IsInTouch =>
        GameWorld.Instance.inGameDataAdmin.IsRealtimeConnectionEstablished() && !GameWorld.Instance.realTimeManagerPortal.IsCatchingUp;

    /// <summary>Shows who is there. When the host has left his match, there is nothing to watch any more.</summary>
    public void HandleRoomUpdateMessage(NewRoomData data)
    {
        NewRoomDataMember[] members = [.. data.members.Values];
        var owner = _pwfManager.GetOwnerId();
        for (var i = 0; i < _lsPlayerSlot.Count; i++)
        {
            if (i >= members.Length)
                _lsPlayerSlot[i].ClearData();
            else if (members[i] is { player_id.Length: > 0, profile.displayName.Length: > 0 } member)
                _lsPlayerSlot[i].SetData(member, owner);
        }

        if (!_isHostLeave && _pwfManager.IsFriend() && members.Any(static member => member is { is_host: true, is_in_match: false }))
        {
            _isHostLeave = true;
            Start(async routine =>
            {
                // after a break the room is back before the match, which may have ended meanwhile
                var giveUp = Game.Current.Real.Time + MostSecondsToReturn;
                await routine.Until(() => IsMatchOver || IsInTouch || Game.Current.Real.Time > giveUp);
                await routine.Seconds(SecondsToEnd);
                ShowPopupHostLeaveRoom();
            });
        }
    }

    protected override void OnCreate()
    {
        Popups.PartyBar = _moveGroup;
        _scaleBtn.Clicked += ScaleClick;
        _micBtn.Pressed += _ =>
        {
            heldSince = Game.Current.Real.Time;
            if (!ShowMicrophone())
                Notices.Show("CANT_JOIN_MIC_CAUSE_NO_PERMISSION");
            else if (GameWorld.IsNull() || GameWorld.Instance.gameVoiceController.EnableVoicePWF())
                HoldingMic(true);
            else
                Notices.Show("MIC_NOT_READY");
        };
        _micBtn.Released += _ =>
        {
            if (_isHolding && Game.Current.Real.Time - heldSince < TapSeconds)
                Notices.Show("Hold it to talk with your party");
            HoldingMic(false);
        };
        _dragBtn.Pressed += press =>
        {
            held = new SKPoint(_moveGroup.WorldPosition.X - press.WorldPosition.X, _moveGroup.WorldPosition.Y - press.WorldPosition.Y);
            TrackingService.LogEvent("pwf_btn_move_bar");
        };
        _dragBtn.Dragged += Drag;
        _dragBtn.Released += _ => TrackingService.LogEvent("pwf_btn_move_bar");
        InGameEventManager.Instance.OnStageBegun += ShowMembersAgain;
    }

    // the room may hear of the end of a match before the match does
    private void ShowMembersAgain(TimeSystem.Stage stage)
    {
        if (!this.Exists())
            return;
        foreach (var slot in _lsPlayerSlot)
            if (slot.RoomDetailPlayerData is { } member)
                slot.SetData(member, _pwfManager.GetOwnerId());
    }

    protected override void Tick()
    {
        // where it was dragged may lie outside of another window, or over a seat
        if (Game.Current.Resized)
            _moveGroup.Shift = default;

        // the card with the role is seen first
        _moveGroup.Object.SetActive(GameWorld.IsNull() || GameWorld.Instance.inGameDataAdmin.gameStage > TimeSystem.Stage.RolePick);
        // and the picture of the result isn't covered: its state moves the bar aside, and only the button to talk stays
        var beside = !GameWorld.IsNull() && GameWorld.Instance.gameOverController.IsResultOpen;
        if (beside == _isBesideResult)
            return;
        _isBesideResult = beside;
        _moveGroup.SetState("result", beside);
        _moveGroup.Shift = default;
        if (beside)
            Shrink(true);
    }

    protected override void OnActivated()
    {
        _pwfManager.HandleRoomUpdateMessageAction += HandleRoomUpdateMessage;
        ShowMicrophone();
    }

    protected override void OnDeactivated()
    {
        _pwfManager.HandleRoomUpdateMessageAction -= HandleRoomUpdateMessage;
        HoldingMic(false);
    }

    private bool ShowMicrophone()
    {
        var isThere = PermissionManager.IsPermissionGranted(PermissionManager.MicrophonePermission);
        _micBtn.Box.SetState("silent", !isThere);
        _micBtn.Write("icon", isThere ? "g_mic" : "g_mic_off");
        return isThere;
    }

    private void ShowPopupHostLeaveRoom()
    {
        // the end of a match takes everybody out of it, and the room may hear of it first
        if (IsMatchOver)
            return;
        Popups.ShowPopupGenericInfo(
            Utilities.GetLocalize("HOST_LEAVE_MATCH"),
            static () =>
            {
                if (!GameWorld.IsNull())
                    GameWorld.Instance.matchExit.HandleAgreeQuitGameClicked(false, BackToMenuSceneReason.OnPlayerQuitGame);
            });
    }

    private void ScaleClick()
    {
        TrackingService.LogEvent("pwf_btn_minimize_bar");
        Shrink(!_isSmall);
    }

    private void Shrink(bool small)
    {
        _isSmall = small;
        _groupPlayer.SetActive(!_isSmall);
        _line.SetActive(!_isSmall);
        _dragBtn.Object.SetActive(!_isSmall);
        _scaleBtn.Write("icon", _isSmall ? _bigSprite : _smallSprite);
    }

    // all of it stays between the marks, so that no button gets out of reach
    private void Drag(PointerEvent drag)
    {
        var (x, y, half) = (drag.WorldPosition.X + held.X, drag.WorldPosition.Y + held.Y, _moveGroup.Width / 2);
        _moveGroup.WorldPosition = new SKPoint(
            Math.Max(Math.Min(x, _limitRight.WorldPosition.X - half), _limitLeft.WorldPosition.X + half), Math.Max(Math.Min(y, _limitUp.WorldPosition.Y), _limitDown.WorldPosition.Y));
    }

    private void HoldingMic(bool isHolding)
    {
        if (_isHolding == isHolding)
            return;
        _isHolding = isHolding;
        _notiObj.SetActive(isHolding);
        if (isHolding)
            TrackingService.LogEvent("pwf_btn_hold_to_talk");
        else if (!GameWorld.IsNull())
            GameWorld.Instance.gameVoiceController.DisableVoicePWF();
    }
}

/// <summary>A friend of the party during a match.</summary>
public sealed class PlayerSlotPWFInGame : MemberView
{
    public void SetData(NewRoomDataMember member, string roomOwnerId)
    {
        Object.SetActive(true);
        // when it is over, nobody is in it any more, and most still sit there and talk
        Show(member, roomOwnerId, member.is_in_match || PlayWithFriendInGame.IsMatchOver ? null : _inMatch);
    }

    public override void ClearData()
    {
        // one that has never shown anybody isn't even ready to
        if (Object.ActiveSelf)
            base.ClearData();
        Object.SetActive(false);
    }
}
