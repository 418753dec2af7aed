namespace Duskhollow;

/// <summary>The letterbox of the home screen.</summary>
public sealed class MailboxPopup : BasePopup
{
    /// <param name="callbackClose">Called when the player closes it.</param>
    public void InitData(Action? callbackClose) => CallbackClosePopup = callbackClose;
}
