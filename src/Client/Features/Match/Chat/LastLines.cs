/*
 * Keeps the newest chat and moderator lines in a short column of reused rows. The chat
 * controller's event feeds the list and marks it dirty, and the next tick redraws from it. An own
 * line still waiting for the server isn't in that list, so each tick asks the controller for it
 * and shows it last.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>What was said last, for matches in which the log is closed most of the time.</summary>
public sealed class LastLines : Component
{
    private const int Most = 2;

    [FromTemplate] private Pattern<LastLine> rowLastLine = null!;
    [FromTemplate] private Box columnLines = null!;

    private readonly List<MessageLogInGame> lines = [];
    private InGameChatLogController chat = null!;
    private MessageLogInGame? onItsWay;
    private bool isDirty;

    protected override void OnCreate()
    {
        chat = GameWorld.Instance.inGameChatLogController;
        chat.OnLineAdded += Add;
    }

    protected override void Tick()
    {
        if (!isDirty && onItsWay == chat.LastOnItsWay)
            return;
        isDirty = false;
        onItsWay = chat.LastOnItsWay;
        // A waiting line takes the place of the oldest: with A and B kept and C on its way, B and
        // C show. Once C arrives it comes in through the event, and B and C stay.
        List<MessageLogInGame> shown = onItsWay is null ? lines : [.. lines.TakeLast(Most - 1), onItsWay];
        for (var i = 0; i < shown.Count; i++)
            (i < columnLines.Object.Children.Count ? columnLines.Object.Children[i].Get<LastLine>()! : rowLastLine.Copy(columnLines)).Show(shown[i]);
        // Backwards, so that removing a row doesn't shift those still to be checked.
        for (var i = columnLines.Object.Children.Count - 1; i >= shown.Count; i--)
            columnLines.Object.Children[i].Destroy();
    }

    private void Add(MessageLogInGame line)
    {
        // Stage, welcome and other system lines would push out what people said.
        if (!line.IsChat && !line.IsModerator)
            return;
        if (lines.Count == Most)
            lines.RemoveAt(0);
        lines.Add(line);
        isDirty = true;
    }
}

/// <summary>One of the last lines: number, name and words.</summary>
public sealed class LastLine : Component
{
    private const float Faint = 0.55f;

    [FromTemplate] private Text txtSeat = null!;
    [FromTemplate] private Text txtLine = null!;

    public void Show(MessageLogInGame line)
    {
        var colours = Admin.clientSettingSystemData.setting.chatInGameColorSetting;
        Box.Alpha = line.IsOnItsWay ? Faint : 1;
        // The order matters: an own line matches before the hidden seat is checked, so it keeps
        // its name.
        var (name, colour) = line switch
        {
            { IsModerator: true } => (Utilities.GetLocalize("moderator_name"), colours.moderatorChatDisplaynameColor.colorValue),
            { typeChatLog: not InGameLogChatType.other } => (line.displayName, colours.clMine.colorValue),
            { isHideSeat: true } => (Utilities.GetLocalize("incognito"), colours.otherChatDisplaynameColor.colorValue),
            _ => (line.displayName, colours.otherChatDisplaynameColor.colorValue),
        };
        txtSeat.Object.SetActive(line.IsChat);
        // Seats count from zero, so index 0 reads "1".
        txtSeat.Value = line is { isHideSeat: true, typeChatLog: InGameLogChatType.other } ? "?" : (line.seatIdx + 1).ToString(CultureInfo.InvariantCulture);
        txtSeat.Write("tint", Utilities.ToRGBHex(colour));
        txtLine.Value = $"<b>{Utilities.Coloured(colour, PlayerText.Clean(name))}</b> {line.message}";
    }
}
