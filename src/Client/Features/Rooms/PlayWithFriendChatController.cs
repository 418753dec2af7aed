using System.Globalization;

namespace Duskhollow;

/// <summary>What is said in a room, and a line to write. What the player writes shows when the room sends it back, or pale when that takes long.</summary>
public sealed class PlayWithFriendChatController : Component
{
    private const float PatienceSeconds = 1;

    // what the room hasn't sent back yet, with its pale line
    private readonly Queue<OwnLine> onTheirWay = [];

    [FromTemplate] private Pattern<Text> logTxt = null!;
    [FromTemplate] private Scroll scrollRect = null!;
    [FromTemplate] private Field _inputField = null!;
    [FromTemplate] private Button _btnSendChat = null!;
    [FromTemplate] private SceneObject _loadingChat = null!;
    [FromTemplate] private Text _countDownTxt = null!;
    [FromTemplate] private int _startCountDown = 3;

    [Manager] private PWFManager _pwfManager = null!;
    private RunningLog log = null!;
    private SendPause pause = null!;

    /// <summary>The player has written something.</summary>
    public event Action<string>? onSendChat;

    public void SendChat()
    {
        var text = _inputField.Value;
        if (string.IsNullOrWhiteSpace(text) || pause.Running)
            return;
        _inputField.Value = "";
        var line = new OwnLine();
        onTheirWay.Enqueue(line);
        Start(async routine =>
        {
            await routine.Seconds(PatienceSeconds);
            if (!onTheirWay.Contains(line))
                return;
            line.Pale = log.Add($"<color=#9A8CC8>{PlayerText.Clean(PlayerText.OneLine(text))} …</color>");
            ScrollDown();
        });
        onSendChat?.Invoke(text);
        ScrollDown();
        Start(pause.Count);
    }

    /// <summary>Somebody says something.</summary>
    public void ShowPlayerChat(string sender, string msg, bool isMine = false)
    {
        if (isMine && onTheirWay.TryDequeue(out var line) && line.Pale is { } pale)
            log.Remove(pale);
        Add($"<b>{PlayerText.Clean(sender)}:</b> {PlayerText.Clean(PlayerText.OneLine(msg))}");
    }

    /// <summary>The room tells what goes on just now. After the match that isn't so any more.</summary>
    /// <param name="key">The text's key.</param>
    public void ShowNews(string key) => Add($"<b>{Utilities.GetLocalize("system")}:</b> {Utilities.GetLocalize(key)}", isKept: false);

    /// <summary>Something has happened to somebody.</summary>
    public void ShowChat(string sender, string msg) => Add($"<b>{PlayerText.Clean(sender)}</b> <color=#7BE3A4>{msg}</color>");

    public void ShowInvitedFriend(string sender, string friend) =>
        Add($"<b>{PlayerText.Clean(sender)}:</b> {Utilities.GetLocalize("InvitedFriend").ToLower(CultureInfo.CurrentCulture)} <b>{PlayerText.Clean(friend)}</b>");

    protected override void OnCreate()
    {
        log = new RunningLog(logTxt, scrollRect);
        foreach (var line in _pwfManager.Talk.Lines)
            log.Add(line);
        pause = new SendPause(_btnSendChat, _loadingChat, _countDownTxt, _startCountDown);
        _btnSendChat.Clicked += SendChat;
        _inputField.Value = _pwfManager.Talk.Draft;
        _inputField.Changed += text => _pwfManager.Talk.Draft = text;
        Game.Current.Keyboard.ListenForText(this, FieldFor);
    }

    protected override void OnActivated()
    {
        pause.Clear();
        ScrollDown();
    }

    private Field? FieldFor(string text)
    {
        if (_inputField.Value == "" && string.IsNullOrWhiteSpace(text))
            return null;
        if (!Game.Current.Shows(nameof(RankMatchDelayPopup)))
            return _inputField;

        // the card comes in the middle of a word; the line stands there when the party is back
        _inputField.Value += text;
        return null;
    }

    private void Add(string line, bool isKept = true)
    {
        log.Add(line);
        if (isKept)
            _pwfManager.Talk.Note(line);
    }

    private void ScrollDown() => Start(async routine =>
    {
        await routine.EndOfFrame();
        scrollRect.ScrollPosition = scrollRect.ScrollSize;
    });

    private sealed class OwnLine
    {
        public Text? Pale { get; set; }
    }
}
