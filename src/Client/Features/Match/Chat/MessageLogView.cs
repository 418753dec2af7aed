using System.Globalization;

namespace Duskhollow;

/// <summary>A line in the log of a match with what its group shows: the first line has the name, the last one the speaker's picture and number.</summary>
public sealed class MessageLogView : Component
{
    // a group stands a little apart from the one before
    private const string Gap = "20";

    [FromTemplate] private Box rtContent = null!;
    [FromTemplate(Optional = true)] private SceneObject? rtAvatar;
    [FromTemplate(Optional = true)] private Image? imgAvatar;
    [FromTemplate(Optional = true)] private Text? txtSeatId;
    [FromTemplate(Optional = true)] private Button? infoPlayerBtn;

    private LogMessageInGameRow logMessageInGameRow = null!;
    private AvatarView? avatar;

    /// <summary>Whose picture it shows; empty for the game itself, and for one who isn't to be known.</summary>
    private string playerId = "";

    public void SetData(MessageLogViewData data, int index)
    {
        var line = data.LsMessage[index];
        var last = index == data.LsMessage.Count - 1;
        rtContent.Write("top", index == 0 ? Gap : "0");
        logMessageInGameRow.SetChatLogData(line, index == 0, last);
        rtAvatar?.SetActive(last);
        if (!last || imgAvatar is null)
            return;
        var unknown = line.typeChatLog == InGameLogChatType.other && line.isHideSeat;
        playerId = line.IsChat && !unknown ? line.playerId : "";
        if (infoPlayerBtn is not null)
            infoPlayerBtn.Interactable = playerId != "";
        if (txtSeatId is not null)
        {
            txtSeatId.Object.SetActive(line.IsChat);
            txtSeatId.Value = unknown ? "?" : (line.seatIdx + 1).ToString(CultureInfo.InvariantCulture);
        }

        if (playerId != "")
            avatar!.Show(playerId, line.avatar);
        else
            avatar!.Show(new Sprite(unknown ? Constant.AVATAR_INCOGNITO : Constant.AVATAR_MODERATOR));
    }

    protected override void OnCreate()
    {
        logMessageInGameRow = Object.Get<LogMessageInGameRow>()!;
        if (imgAvatar is not null)
            avatar = new AvatarView(imgAvatar);
        if (infoPlayerBtn is not null)
            infoPlayerBtn.Clicked += ShowInfoPlayer;
    }

    protected override void OnDestroyed() => avatar?.Dispose();

    private void ShowInfoPlayer()
    {
        if (playerId is not ("" or "admin" or "Admin"))
            ViewInfoPlayerPopup.Open(playerId);
    }
}
