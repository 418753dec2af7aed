using System.Globalization;

namespace Duskhollow;

/// <summary>What was said last, for matches in which the log is closed most of the time.</summary>
public sealed class LastLines : Component
{
    private const int Most = 2;

    [FromTemplate] private Pattern<LastLine> rowLastLine = null!;
    [FromTemplate] private Box columnLines = null!;

    private readonly List<MessageLogInGame> lines = [];
    private bool isDirty;

    protected override void OnCreate() => GameWorld.Instance.inGameChatLogController.OnLineAdded += Add;

    protected override void Tick()
    {
        if (!isDirty)
            return;
        isDirty = false;
        for (var i = 0; i < lines.Count; i++)
            (i < columnLines.Object.Children.Count ? columnLines.Object.Children[i].Get<LastLine>()! : rowLastLine.Copy(columnLines)).Show(lines[i]);
    }

    private void Add(MessageLogInGame line)
    {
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
    [FromTemplate] private Text txtSeat = null!;
    [FromTemplate] private Text txtLine = null!;

    public void Show(MessageLogInGame line)
    {
        var colours = GameInstaller.Instance.GetManager<DataAdmin>().clientSettingSystemData.setting.chatInGameColorSetting;
        var (name, colour) = line switch
        {
            { IsModerator: true } => (Utilities.GetLocalize("moderator_name"), colours.moderatorChatDisplaynameColor.colorValue),
            { typeChatLog: not InGameLogChatType.other } => (line.displayName, colours.clMine.colorValue),
            { isHideSeat: true } => (Utilities.GetLocalize("incognito"), colours.otherChatDisplaynameColor.colorValue),
            _ => (line.displayName, colours.otherChatDisplaynameColor.colorValue),
        };
        txtSeat.Object.SetActive(line.IsChat);
        txtSeat.Value = line is { isHideSeat: true, typeChatLog: InGameLogChatType.other } ? "?" : (line.seatIdx + 1).ToString(CultureInfo.InvariantCulture);
        txtSeat.Write("tint", Utilities.ToRGBHex(colour));
        txtLine.Value = $"<b>{Utilities.Coloured(colour, PlayerText.Clean(name))}</b> {line.message}";
    }
}
