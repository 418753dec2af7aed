/*
 * Remembers the ids of muted players and asks for confirmation before one is added or removed. A
 * confirmed popup calls MuteParticipant on the voice controller, and the list changes in Succeed,
 * after that call has reported success. Then come the notice and the caller's own action. A
 * failure leaves the list alone and shows a notice instead.
 */
namespace Duskhollow;

/// <summary>Whom the player doesn't want to hear in this match.</summary>
public sealed class MuteMicController : Component
{
    private readonly List<string> _lsIdMute = [];

    [FromTemplate] private PopupMuteInGame _popupMute = null!;
    [FromTemplate] private PopupMuteInGame _popupUnMute = null!;

    public void AddToMuteList(string id)
    {
        // Keeps each id in the list once; Remove takes out just one entry, so a duplicate would
        // leave the player muted.
        if (!_lsIdMute.Contains(id))
            _lsIdMute.Add(id);
    }

    public void RemoveToMuteList(string id) => _lsIdMute.Remove(id);

    public bool IsMute(string id) => _lsIdMute.Contains(id);

    /// <summary>Asks before somebody is muted.</summary>
    public void ShowPopupMute(string playerId, string name, Action? success, Action? fail) => _popupMute.Setup(playerId, true, name, () =>
    {
        success?.Invoke();
        TrackingService.LogEvent(Constant.mute_other_player_success);
    }, () =>
    {
        fail?.Invoke();
        TrackingService.LogEvent(Constant.mute_other_player_failed);
    });

    /// <summary>Asks before somebody is heard again.</summary>
    public void ShowPopupUnMute(string playerId, string name, Action? success, Action? fail) => _popupUnMute.Setup(playerId, false, name, success, fail);
}

/// <summary>Asks whether a player should be silent, or be heard again.</summary>
public sealed class PopupMuteInGame : Component
{
    [FromTemplate] private string des = "mute_des";
    [FromTemplate] private Button _btnPopupMute = null!;
    [FromTemplate(Optional = true)] private Button? _btnPopupClose;
    [FromTemplate(Optional = true)] private Button? _btnPopupTapOut;
    [FromTemplate(Optional = true)] private Button? _btnPopupClose2;
    [FromTemplate] private Text _muteDesTxt = null!;

    public void Setup(string playerId, bool muted, string name, Action? success, Action? fail)
    {
        _muteDesTxt.Value = Utilities.GetLocalizeParameter(Utilities.GetLocalize(des), name);
        // The same popup serves one player after another. Without this, a click would also repeat
        // the request for those asked about before.
        _btnPopupMute.ClearClicked();
        _btnPopupMute.Clicked += () =>
        {
            // Closes before the answer is known; the notice tells the outcome later.
            Object.SetActive(false);
            GameWorld.Instance.gameVoiceController.MuteParticipant(playerId, muted, () => Succeed(playerId, muted, success), () => Answer(muted ? "mute_fail" : "unmute_fail", fail));
        };
        Object.SetActive(true);
    }

    protected override void OnCreate()
    {
        // Closing this way calls neither success nor fail, so a caller can't count on hearing
        // back.
        foreach (var button in (Button?[])[_btnPopupClose, _btnPopupTapOut, _btnPopupClose2])
            if (button is not null)
                button.Clicked += () => Object.SetActive(false);
        if (_btnPopupClose is not null)
            Game.Current.Keyboard.ListenForBack(_btnPopupClose);
        // Return confirms, through the same click as the button.
        Game.Current.Keyboard.Listen(Key.Return, this, () =>
        {
            _btnPopupMute.Click();
            return true;
        });
    }

    private static void Answer(string key, Action? then)
    {
        Notices.Show(key);
        then?.Invoke();
    }

    private static void Succeed(string playerId, bool muted, Action? success)
    {
        // The list changes before the success action runs, so an action that asks IsMute already
        // gets the new answer.
        var list = GameWorld.Instance.muteMicController;
        if (muted)
            list.AddToMuteList(playerId);
        else
            list.RemoveToMuteList(playerId);
        Answer(muted ? "mute_success" : "unmute_success", success);
    }
}
