/*
 * Fills one row of a chat list with a message. The list's owner first works out the row's place in
 * its group, its colours and the name to show, then calls SetupUI, which copies these to the
 * template's parts and keeps the message for a later click on the player. Parts marked optional
 * may be absent, so each use of them is guarded. The picture comes from the freshest source at
 * hand: the player's own data, then the accepted friends, then the message itself.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>One message of a chat.</summary>
public sealed class ChatMessageCellView : Component
{
    [FromTemplate] private Box rtContent = null!;
    [FromTemplate] private Box imgChatPanel = null!;
    [FromTemplate] private Text txtMessage = null!;
    [FromTemplate] private Text txtTime = null!;
    [FromTemplate(Optional = true)] private Text? txtDisplayName;
    [FromTemplate(Optional = true)] private Text? clanRoleTxt;
    [FromTemplate(Optional = true)] private Image? chatPanelTail;
    [FromTemplate(Optional = true)] private Image? checkNotDummyObject;
    [FromTemplate(Optional = true)] private SceneObject? groupAvatar;
    [FromTemplate(Optional = true)] private Image? imgAvatar;
    [FromTemplate(Optional = true)] private Button? playerInfoBtn;
    [FromTemplate(Optional = true)] private CopyMessageItem? copyMsgItem;

    /// <summary>
    /// Stays null when the template has no imgAvatar; calls on it then do nothing.
    /// </summary>
    private AvatarView? avatar;

    /// <summary>What it shows.</summary>
    public ChatMessageData? Message { get; private set; }

    /// <summary>
    /// Needs cellViewPropeties and displayNameToShow to be up to date, as it only reads them.
    /// </summary>
    public void SetupUI(ChatMessageData chatMessageData)
    {
        Message = chatMessageData;
        var look = chatMessageData.cellViewPropeties;
        txtMessage.Value = PlayerText.AsWritten(chatMessageData.message);
        // Copying gives the text as written, not the cleaned one on the screen.
        copyMsgItem?.SetCopyValue(chatMessageData.content);
        // The invariant culture keeps the colon, as in 14:05, whatever the machine's language.
        txtTime.Value = chatMessageData.time.ToString("HH:mm", CultureInfo.InvariantCulture);
        if (txtDisplayName is not null)
        {
            txtDisplayName.Value = chatMessageData.displayNameToShow;
            txtDisplayName.Object.SetActive(chatMessageData.displayNameToShow != "");
        }

        if (checkNotDummyObject is not null)
            checkNotDummyObject.Sprite = look.isDummy ? "g_tick_clock" : "g_check";
        SetClanRole(chatMessageData);
        rtContent.Write("top", look.spaceTop.ToString(CultureInfo.InvariantCulture));
        imgChatPanel.Write("tint", Utilities.ToRGBHex(look.colorBackground));
        if (chatPanelTail is not null)
            chatPanelTail.Tint = look.colorBackground;
        chatPanelTail?.Object.SetActive(look.isTheLastRowOfGroup);
        groupAvatar?.SetActive(look.isTheLastRowOfGroup);
        // groupAvatar is hidden on these rows, so the search through the friends is spared.
        if (!look.isTheLastRowOfGroup)
            return;
        if (PictureOf(chatMessageData) is { Length: > 0 } picture)
            avatar?.Show(chatMessageData.playerId, picture);
        else
            avatar?.Show(UtilityUI.AvatarDefaultSpr);
    }

    protected override void OnCreate()
    {
        // The name arrives wrapped in a colour tag, which would otherwise show as text.
        if (txtDisplayName is not null)
            txtDisplayName.Rich = true;
        if (imgAvatar is not null)
            avatar = new AvatarView(imgAvatar);
        if (playerInfoBtn is not null)
            playerInfoBtn.Clicked += ShowInfoPlayer;
    }

    protected override void OnDestroyed() => avatar?.Dispose();

    // whoever has changed his picture has it on his old lines, too
    private static string PictureOf(ChatMessageData message) =>
        Admin.playerData is var own && message.playerId == own.playerId ? own.avatar.currentAvatar
        : FriendManager.Instance.LsAcceptedFriend.FirstOrDefault(friend => friend.Info.FriendPlayFabId == message.playerId)?.Info.Avatar is { Length: > 0 } known ? known
        : message.avatar;

    /// <summary>
    /// Labels leaders only, and only where the name shows: a leader's second message in a row has
    /// an empty displayNameToShow, so no label.
    /// </summary>
    private void SetClanRole(ChatMessageData message)
    {
        if (clanRoleTxt is null)
            return;
        clanRoleTxt.Value = Utilities.GetLocalize("Leader");
        clanRoleTxt.Object.SetActive(message is { clanRole: ClanRole.Leader, displayNameToShow: not "" });
    }

    private void ShowInfoPlayer()
    {
        // Before the first SetupUI, Message is null and the click does nothing, as for the
        // village's own messages.
        if (Message?.playerId is not (null or "" or "admin" or "Admin" or "fake_id"))
            ViewInfoPlayerPopup.Open(Message.playerId);
    }
}
