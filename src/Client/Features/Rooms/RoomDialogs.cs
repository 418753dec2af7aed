/*
 * Three dialogs that bring a player into a custom room: by making one, by its number, or by the
 * password of a room already picked. Each trims what was typed and hides only when its request
 * succeeds, so a failed try can be corrected in place. A dialog may be gone when an await returns,
 * hence this.Exists() before it hides or touches its button.
 */
namespace Duskhollow;

/// <summary>Gives a new room its name and, if the host likes, a password.</summary>
public sealed class CreateRoomCustomPopup : BasePopup
{
    [FromTemplate] private Field _ipRoomName = null!;
    [FromTemplate] private Field _ipPassword = null!;
    [FromTemplate] private Button _btnCreateRoom = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        _btnCreateRoom.Clicked += HandleCreateRoomAction;
    }

    protected override void OnActivated() => WriteIn(_ipRoomName);

    private async void HandleCreateRoomAction()
    {
        Sounds.PlaySound(AUDIOLIST.btn_tap);
        // A name of blanks trims to nothing and gives way to the translated placeholder, so the
        // notice below appears only when that is empty too.
        var name = _ipRoomName.Value.Trim() is { Length: > 0 } typed ? typed : Utilities.GetLocalize(_ipRoomName.Placeholder).Trim();
        if (name == "")
        {
            Notices.Show("ROOM_NAME_EMPTY");
            return;
        }

        // what was typed stays when the room can't be had; why is told by the way
        _btnCreateRoom.Interactable = false;
        // The finally block gives the button back after a refusal or an exception as well;
        // otherwise one failed request would leave it dead.
        try
        {
            var response = await Waiting.For(Playfab.ApiService.HostPWFRoom(
                new() { room_name = name, room_password = _ipPassword.Value.Trim(), room_localization = DataAdmin.ServerCode }));
            // An answer without a usable host_token counts as a failure even if it reports no
            // error, because joining needs the token.
            if (response.HasError || response.result?.data is not { host_token: { Length: > 0 } token })
            {
                TrackingService.LogEvent(TrackingEventName.CREATE_CUSTOM_ROOM_FAILED_EVENT);
                return;
            }

            TrackingService.LogEvent(TrackingEventName.CREATE_CUSTOM_ROOM_SUCCESS_EVENT);
            // Comes before the check below: a room that was made is joined even if the dialog was
            // closed meanwhile.
            _gameInstaller.GetManager<PWFManager>().JoinPWFCustomRoom(PWFManager.HeadersFor(token));
            if (this.Exists())
                Hide();
        }
        finally
        {
            if (this.Exists())
                _btnCreateRoom.Interactable = true;
        }
    }
}

/// <summary>Finds a room by its number.</summary>
public sealed class InputPasswordPopup : BasePopup
{
    [FromTemplate] private Field _ipRoomId = null!;
    [FromTemplate] private Field _ipPassword = null!;
    [FromTemplate] private Button _btnJoinRoom = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        _btnJoinRoom.Clicked += JoinRoom;
    }

    protected override void OnActivated() => WriteIn(_ipRoomId);

    // a mistyped password is mended here
    private async void JoinRoom()
    {
        // Only the number is required; an empty password is passed on as it is.
        if (_ipRoomId.Value.Trim() is not { Length: > 0 } number)
        {
            Notices.Show("ROOM_ID_EMPTY");
            return;
        }

        if (await _gameInstaller.GetManager<PWFManager>().CheckToJoinPWFCustomRoom(number, _ipPassword.Value.Trim()) && this.Exists())
            Hide();
    }
}

/// <summary>Asks for the password of a room in the list.</summary>
public sealed class InputPasswordPrivateRoomPopup : BasePopup
{
    [FromTemplate] private Text _txtRoomName = null!;
    [FromTemplate] private Field _ipPassword = null!;
    [FromTemplate] private Button _btnJoinRoom = null!;

    /// <summary>
    /// Set by Init and read at the click, so Init has to run before the player can press join.
    /// </summary>
    private string _strRoomId = "";

    public void Init(string roomId, string roomName)
    {
        _strRoomId = roomId;
        _txtRoomName.Value = PlayerText.AsWritten(roomName);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        _btnJoinRoom.Clicked += async () =>
        {
            // The existence check stands after the await, since the dialog can vanish during the
            // wait.
            if (await _gameInstaller.GetManager<PWFManager>().CheckToJoinPWFCustomRoom(_strRoomId, _ipPassword.Value.Trim()) && this.Exists())
                Hide();
        };
    }

    protected override void OnActivated() => WriteIn(_ipPassword);
}
