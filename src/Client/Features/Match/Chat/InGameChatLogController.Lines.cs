using System.Globalization;
using System.Text.RegularExpressions;

namespace Duskhollow;

// Which lines the reader sees, and in which company.
public sealed partial class InGameChatLogController
{
    private const int WelcomeDelay = 500;
    private const float NameSize = 36;
    private const float ROW_WIDTH_RATIO = 0.6f;
    private const string DeathMark = "<sprite name=\"DEATH\"> ";

    private readonly List<MessageLogViewData> _lsMessageViewData = [];
    private bool _isPanelShow;

    /// <summary>All lines, oldest first.</summary>
    internal IEnumerable<MessageLogInGame> Lines => rows.Select(static row => row.Group.LsMessage[row.Line]);

    /// <summary>The newest own line that the server hasn't taken yet.</summary>
    internal MessageLogInGame? LastOnItsWay => onTheirWay.Count > 0 ? onTheirWay[^1] : null;

    /// <summary>The first stage has begun.</summary>
    public bool IsBegun { get; private set; }

    /// <summary>There is a new line in the log.</summary>
    public event Action<MessageLogInGame>? OnLineAdded;

    /// <summary>The picture that stands for a channel; empty for one without.</summary>
    public static string GetChannelIconName(VoiceChannel.Type channel) => channel switch
    {
        VoiceChannel.Type.Public => "VILLAGER",
        VoiceChannel.Type.Zazovudas => "ZAZOVUDA",
        VoiceChannel.Type.InJail => "JAILER",
        VoiceChannel.Type.InBed => "MOONLADY",
        VoiceChannel.Type.Hell => "MEDIUM",
        _ => "",
    };

    /// <summary>The log was opened or closed: its new lines count as read.</summary>
    public void ActivePanel(bool isShow)
    {
        _isPanelShow = isShow;
        _goNotificationChatNew.SetActive(false);
    }

    /// <summary>Takes what somebody has said; also the own words come this way.</summary>
    public void OnReceivedChatMessage(MessageLogInGame line)
    {
        // of whoever speaks in secret no seat is told
        var speaker = _ingame.GetSeat(line.seatIdx);
        if (speaker is null && !line.isHideSeat)
            return;
        if (!IsPossible(line, out var complaint))
        {
            Log.Error(TAG, "OnReceivedChatMessage: " + complaint);
            return;
        }

        // nobody fills the log with empty lines
        line.content = line.message.ReplaceLineEndings(" ");
        var face = RoleEmoji(line.content);
        line.message = face ?? PlayerText.Clean(RegexFileManager.AddFullTextBehindAcronym(line.content));
        var (bubble, log) = WhereItShows(line);
        if (_ingame.gameStage == TimeSystem.Stage.End && speaker is not null)
        {
            bubble = log = true;
            line.isHideSeat = false;
        }

        // the own line is waited for, also when only the end of a break brings it back
        var isAwaited = speaker?.isMine == true && onTheirWay.Exists(own => own.content == line.content);
        // a role's face comes as an emoji, too, which shows it over the seat
        if (bubble && face is null && (isAwaited || !GameWorld.Instance.realTimeManagerPortal.IsCatchingUp))
            speaker?.Gestures.ShowChatMessagePopup(line.message);
        if (!log)
            return;
        line.displayName = speaker?.playerData.displayName ?? "";
        line.IsMention = line.typeChatLog == InGameLogChatType.other && IsMention(line.content);
        if (line.isDead)
            line.message = DeathMark + line.message;
        AddChatLogInGame(line);
        if (!_isPanelShow && !IsText)
            _goNotificationChatNew.SetActive(true);
    }

    /// <summary>The server has moved the player to another channel.</summary>
    public void SwitchChannelOnServerRequest(VoiceChannel.Type channel)
    {
        if (channel == _ingame.channelChatJoined)
            return;

        // whoever dies at dawn doesn't tell the spirits what was for the pack: a medium may listen
        if (channel == VoiceChannel.Type.Hell)
            KeepSecret();
        _ingame.channelChatJoined = channel;
        BringSecretBack();
        ShowWhoHears();

        if (channel == VoiceChannel.Type.None)
            return;
        var text = Utilities.GetLocalize("welcome_chat_channel").Replace("{0}", GetChannelIconName(channel)).Replace("{1}", Utilities.GetLocalize(channel.ToString()));
        OnShowLogChatInfo(new() { typeChatLog = InGameLogChatType.welcomeChanel, message = text, chanel = channel, timestamp = Now }, WelcomeDelay);
    }

    // the dead only listen to the village by day: what they write goes to the other souls
    private VoiceChannel.Type HearersOf(VoiceChannel.Type channel) =>
        channel is VoiceChannel.Type.Public && Mine is { isDead: true } && _ingame.gameStage != TimeSystem.Stage.End ? VoiceChannel.Type.Hell : channel;

    /// <summary>Tells in the empty field who would read a line now.</summary>
    internal void ShowWhoHears()
    {
        var channel = HearersOf(_ingame.channelChatJoined);
        _inputField.Placeholder = IsWatching ? GameMiscController.Watching
            : _ingame.IsMuted ? "You can't write today"
            : channel is VoiceChannel.Type.None && _ingame.gameStage is TimeSystem.Stage.Night or TimeSystem.Stage.EndNight ? "You can write by day"
            : channel is VoiceChannel.Type.Public or VoiceChannel.Type.None ? "Write a message"
            : Utilities.GetLocalizeParameter(Utilities.GetLocalize("chat_only_to"), Utilities.GetLocalize(channel.ToString()));
    }

    public void OnChangeStage(TimeSystem.Stage stage)
    {
        ShowWhoHears();
        if (stage == TimeSystem.Stage.Day)
            KeepSecret();
        if (stage == TimeSystem.Stage.End)
        {
            SwitchChannelOnServerRequest(VoiceChannel.Type.Public);
            if (_inputField.Text == "")
                _inputField.SetFocus(false);

            // a blank belongs to the line, and neither puts the winners' card away nor takes the microphone
            Game.Current.Keyboard.Listen(Key.Space, this, () => IsInterrupted);
        }
        else if (stage is TimeSystem.Stage.Night or TimeSystem.Stage.Day or TimeSystem.Stage.Voting)
            AddStageLine(stage);
    }

    /// <summary>Adds news of the game.</summary>
    public void OnShowLogChatInfo(string text, InGameLogChatType type, int delayMs) =>
        OnShowLogChatInfo(new() { message = text, typeChatLog = type, timestamp = Now }, delayMs);

    /// <summary>Adds a finished line after a while.</summary>
    public void OnShowLogChatInfo(MessageLogInGame line, int delayMs)
    {
        // what was missed stands in its place
        if (delayMs <= 0 || GameWorld.Instance.realTimeManagerPortal.IsCatchingUp)
            AddChatLogInGame(line);
        else
            Later(() => AddChatLogInGame(line), delayMs / 1000f);
    }

    /// <summary>Adds a line, whoever may see it.</summary>
    public void AddChatLogInGame(MessageLogInGame line)
    {
        if (line.IsChat)
            line.message = _chatEmojiManager.ReplaceEmojiInMessageIfNeeded(line.message);
        if (_lsMessageViewData.Count == 0 || !_lsMessageViewData[^1].Takes(line))
        {
            line.displayNameToShow = NameAbove(line);
            _lsMessageViewData.Add(new(line.typeChatLog));
        }

        if (line.typeChatLog == InGameLogChatType.me && onTheirWay.Find(own => own.content == line.content) is { } arrived)
            onTheirWay.Remove(arrived);
        var group = _lsMessageViewData[^1];
        rows.Add((group, group.LsMessage.Count));
        group.Add(line);
        _isDirty = true;
        OnLineAdded?.Invoke(line);
    }

    private static long Now => Utilities.GetServerEstimateDateTimeAsTimestamp();

    // the private channels are silent by day
    private static bool IsPossible(MessageLogInGame line, out string complaint)
    {
        var known = line.chanel is >= VoiceChannel.Type.Public and <= VoiceChannel.Type.Hell;
        complaint = known ? $"Chat in stage Day: {line.chanel} ???" : "Unknown channel chat";
        return known && (line.chanel == VoiceChannel.Type.Public || line.stage != TimeSystem.Stage.Day);
    }

    private (bool Bubble, bool Log) WhereItShows(MessageLogInGame line)
    {
        switch (line.chanel)
        {
            case VoiceChannel.Type.Public:
                // the living don't hear the dead
                var heard = !line.isDead || Mine is { isDead: true };
                return (heard, heard);
            case VoiceChannel.Type.Zazovudas:
                return (true, Utilities.GetGangCode(Mine?.playerData.roleCode ?? RoleCode.Unknown) == GangCode.Zazovuda);
            default:
                return (!line.isHideSeat, true);
        }
    }

    // "emoji:EmojiRoleSeer" is the face of the Seer
    private static string? RoleEmoji(string text) =>
        RoleEmojiToken().Match(text) is { Success: true } token && Enum.TryParse<RoleCode>(token.Groups["role"].Value, true, out var role)
            ? $"<size=150%><sprite name=\"{role.ToString().ToUpperInvariant()}\"></size>"
            : null;

    private bool IsMention(string text)
    {
        if (_regexHighlight is null || Mine is not { } mine)
            return false;
        try
        {
            foreach (Match match in _regexHighlight.Matches(text))
                if (!int.TryParse(match.Value, NumberStyles.None, CultureInfo.InvariantCulture, out var number))
                    Log.Warning(TAG, $"Can not parse {match.Value} to int in msg={text}");
                else if (number == mine.SeatIndex)
                    return true;
        }
        catch (RegexMatchTimeoutException)
        {
            // a pattern that takes too long finds nobody
        }

        return false;
    }

    // only the first line of a group says who speaks
    private string NameAbove(MessageLogInGame line)
    {
        var colours = Setting.chatInGameColorSetting;
        if (line.IsModerator)
            return Named(Utilities.GetLocalize("moderator_name"), colours.moderatorChatDisplaynameColor);
        if (line.typeChatLog != InGameLogChatType.other)
            return "";
        if (line.isHideSeat)
            return Named(Utilities.GetLocalize("incognito"), colours.otherChatDisplaynameColor);
        var rules = Setting.chatMessageRowSettings;
        var ghost = line.isDead ? Utilities.GetLocalize("GHOST_CHAT_STATUS") : "";
        var plain = Utilities.GetDisplayNameAfterRemoveColorHtml(line.displayName, rules.regexToCheckDisplayname);
        var wide = _calculateTextSize.GetTextSizeWithSymbol(plain + ghost, NameSize, bold: false) > ROW_WIDTH_RATIO * _rectChatCanvas.Width;
        return Named(PlayerText.Clean(wide ? Utilities.SubString(plain, rules.maxDisplayNameInGame) : line.displayName) + ghost, colours.otherChatDisplaynameColor);
    }

    private static string Named(string name, ColorItemData colour) => Utilities.Coloured(colour.colorValue, name);

    private void AddStageLine(TimeSystem.Stage stage)
    {
        ChangeChatColorByStage(stage == TimeSystem.Stage.Night, false);
        if (HistoryChatLogController.IsBeside && !IsBegun)
            SetChatLogVisible(true);
        IsBegun = true;

        // the vote belongs to its day
        var text = $"{Utilities.GetLocalize(stage == TimeSystem.Stage.Night ? "NIGHT_WITH_ICON" : "DAY_WITH_ICON")} {_ingame.numberNight + 1}";
        if (Lines.Any(line => line.typeChatLog == InGameLogChatType.stage && line.message == text))
            return;
        AddChatLogInGame(new() { typeChatLog = InGameLogChatType.stage, seatIdx = -1, displayName = Utilities.GetLocalize("System"), message = text, stage = stage, timestamp = Now });
    }

    private void OnReceiveChatRecords(ChatRecoverSignal signal)
    {
        foreach (var line in signal.lsMessage)
            AddChatLogInGame(line);
        var sorted = _lsMessageViewData.OrderBy(static group => group.LsMessage[0].timestamp).ToList();
        _lsMessageViewData.Clear();
        _lsMessageViewData.AddRange(sorted);
        rows.Clear();
        rows.AddRange(sorted.SelectMany(static group => Enumerable.Range(0, group.LsMessage.Count).Select(line => (group, line))));
    }

    [GeneratedRegex(@"^emoji:EmojiRole(?<role>[A-Za-z]+)$", RegexOptions.ExplicitCapture)]
    private static partial Regex RoleEmojiToken();
}
