/*
 * Gives the seat its calls for short-lived and decorative things; none returns a value or changes
 * playerData.
 */
namespace Duskhollow;

// Emoji, bubbles, thrown things, microphones and charms.
public sealed partial class PlayerController
{
    /// <summary>
    /// Inside this method isDead is the caller's number and hides the seat's bool property of that
    /// name.
    /// </summary>
    public void ShowEmoticon(string emoticonName, int isDead)
    {
    }

    public void ShowChatMessagePopup(string message)
    {
    }

    public void AllowToShowVoiceSpectrum(bool isJoinedMic, int micIndex)
    {
    }

    public void ShowMuteIcon(bool isShow)
    {
    }

    public void GrantLuckyCharm()
    {
    }

    public void ShowLuckyCharmIfHasOne()
    {
    }

    public void HideLuckyCharm()
    {
    }

    public void ShowEventSelectFrame(bool isShow)
    {
    }

    public void ShowEventReward(bool isShow)
    {
    }
}
