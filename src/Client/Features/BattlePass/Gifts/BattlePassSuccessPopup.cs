/*
 * Serves both directions of a gift: Open creates the popup on the overlay canvas and hands the
 * friend to Setup, where isSent only picks the label "receiver" or "sender". Setup needs the
 * AvatarView that OnCreate makes, so it can't run before the popup is created. The view belongs to
 * the popup and is disposed with it.
 */
namespace Duskhollow;

/// <summary>A pass was given to a friend, or came from one.</summary>
public sealed class BattlePassSuccessPopup : BasePopup
{
    [FromTemplate] private Image avatarImg = null!;
    [FromTemplate] private Text displayNameTxt = null!;
    [FromTemplate] private Text recivePlayerTxt = null!;

    private AvatarView avatar = null!;

    /// <param name="isSent">Whether the player has given it.</param>
    public static BattlePassSuccessPopup Open(FriendInfo friend, bool isSent)
    {
        var popup = Popups.ShowPopup<BattlePassSuccessPopup>(Constant.PATH_BATTLE_PASS_SENT_GIFT_SUCCESS, UtilityUI.canvasOverlayTf!);
        popup.Setup(friend, isSent);
        return popup;
    }

    public void Setup(FriendInfo friend, bool isSent)
    {
        displayNameTxt.Value = PlayerText.AsWritten(friend.TitleDisplayName);
        recivePlayerTxt.Value = Utilities.GetLocalize(isSent ? "receiver" : "sender");
        avatar.Show(friend.FriendPlayFabId, friend.Avatar);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        avatar = new AvatarView(avatarImg);
    }

    protected override void OnDestroyed() => avatar.Dispose();
}
