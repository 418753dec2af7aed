/*
 * Fills a short notice about a received gift and lets it remove itself. OnCreate wraps the avatar
 * image and starts the timed fade, while SetData writes giver, gift and quantity and plays the
 * sound. The avatar view is made in OnCreate, used by SetData and disposed of in OnDestroyed, so
 * SetData has to come after creation.
 */
namespace Duskhollow;

/// <summary>Says for a moment who has sent the player a gift.</summary>
public sealed class AttractiveGiftReceiveNoticeViewController : Component
{
    private const float ShownSeconds = 5;

    /// <summary>In a match it lies over players for whom somebody may be voting.</summary>
    private const float SecondsInMatch = 3;
    private const float FadeSeconds = 0.3f;

    [FromTemplate] private SceneObject _imgNormalFrame = null!;
    [FromTemplate] private SceneObject _imgPremiumFrame = null!;
    [FromTemplate] private SceneObject _imgEventSpecifiedFrame = null!;
    [FromTemplate] private SceneObject _goPremiumGiftBg = null!;
    [FromTemplate] private SceneObject _goEventSpecifiedBg = null!;
    [FromTemplate] private Image _imgGiftIcon = null!;
    [FromTemplate] private Text _txtGiftQuanity = null!;
    [FromTemplate] private Image _imgGifterAvatar = null!;
    [FromTemplate] private Text _txtGifterName = null!;
    [FromTemplate] private Text _txtGifterMessage = null!;

    private AvatarView avatar = null!;

    public void SetData(string gifterId, string gifterName, string gifterAvatar, string giftId, int giftQuanity, bool isPremiumGift, bool isEventGift)
    {
        _txtGifterName.Value = GifterHistoryCellViewController.NameOf(gifterName);
        GifterHistoryCellViewController.ShowFace(avatar, gifterId, gifterAvatar);
        _txtGifterMessage.Value = $"{Utilities.GetLocalize("SENT_GIFT")} {Utilities.GetLocalize(giftId)}";
        _imgGiftIcon.Sprite = Assets.GetIcon("small_" + giftId);
        _txtGiftQuanity.Value = $"x{giftQuanity:N0}";
        _goPremiumGiftBg.SetActive(isPremiumGift);
        // One of the three frames shows, and the event frame wins: with both flags true it is the
        // only frame, although the premium background stays on beside the event background.
        _imgNormalFrame.SetActive(!isEventGift && !isPremiumGift);
        _imgPremiumFrame.SetActive(isPremiumGift && !isEventGift);
        _imgEventSpecifiedFrame.SetActive(isEventGift);
        _goEventSpecifiedBg.SetActive(isEventGift);
        Sounds.PlaySound(AUDIOLIST.receiver_gift);
    }

    protected override void OnCreate()
    {
        avatar = new AvatarView(_imgGifterAvatar);
        var isInMatch = Screens.IsSceneGame();
        // The scene is looked at once, at creation: the fade begins after 3 seconds in a match and
        // after 5 elsewhere, and its end destroys the object.
        Box.FadeTo(0, FadeSeconds).After(isInMatch ? SecondsInMatch : ShownSeconds).Then(() => Object.Destroy());
    }

    protected override void OnDestroyed() => avatar.Dispose();
}
