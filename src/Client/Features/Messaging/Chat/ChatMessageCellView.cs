using System.Globalization;

namespace Duskhollow;

/// <summary>One message of a chat.</summary>
public sealed class ChatMessageCellView : Component
{
    private const float Gap = 20;

    [FromTemplate] private Box rtContent = null!;
    [FromTemplate] private Text txtMessage = null!;
    [FromTemplate] private Text txtTime = null!;
    [FromTemplate(Optional = true)] private Text? txtDisplayName;
    [FromTemplate(Optional = true)] private SceneObject? chatPanelTail;
    [FromTemplate(Optional = true)] private SceneObject? groupAvatar;
    [FromTemplate(Optional = true)] private Image? imgAvatar;
    [FromTemplate(Optional = true)] private Button? playerInfoBtn;
    [FromTemplate(Optional = true)] private CopyMessageItem? copyMsgItem;

    private AvatarView? avatar;
    private string playerId = "";

    /// <param name="named">Whether the name stands above it.</param>
    /// <param name="last">Whether the player's next message is a new beginning.</param>
    /// <param name="apart">Whether it stands a little apart from the one before.</param>
    public void SetupUI(MessageEventData message, bool named, bool last, bool apart)
    {
        playerId = message.sender.uid;
        txtMessage.Value = PlayerText.AsWritten(PlayerText.Clean(message.data.msg));
        copyMsgItem?.SetCopyValue(message.data.msg);
        txtTime.Value = DateTime.TryParse(message.iat, CultureInfo.CurrentCulture, out var time) ? time.ToString("HH:mm", CultureInfo.InvariantCulture) : "";
        txtDisplayName?.Object.SetActive(named);
        if (named && txtDisplayName is not null)
            txtDisplayName.Value = message.sender.displayName;
        rtContent.Write("top", apart ? FormattableString.Invariant($"{Gap}") : "0");
        chatPanelTail?.SetActive(last);
        groupAvatar?.SetActive(last);
        if (last)
            avatar?.Show(playerId, message.sender.avatar.currentAvatar);
    }

    protected override void OnCreate()
    {
        if (imgAvatar is not null)
            avatar = new AvatarView(imgAvatar);
        if (playerInfoBtn is not null)
            playerInfoBtn.Clicked += ShowInfoPlayer;
    }

    protected override void OnDestroyed() => avatar?.Dispose();

    private async void ShowInfoPlayer()
    {
        if (playerId is not ("" or "admin" or "Admin" or "fake_id"))
            await ViewInfoPlayerPopup.Open(playerId);
    }
}
