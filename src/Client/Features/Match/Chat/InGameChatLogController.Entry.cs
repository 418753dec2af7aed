namespace Duskhollow;

// What the player writes.
public sealed partial class InGameChatLogController
{
    [FromTemplate] private MobileInputFieldNormal _inputField = null!;
    [FromTemplate] private Button _btnChat = null!;
    [FromTemplate] private SceneObject _goDelayChat = null!;
    [FromTemplate] private Box _container = null!;

    [Manager] private NativeKeyboardController _keyboard = null!;
    private SendPause pause = null!;
    private readonly Stack<(string Text, VoiceChannel.Type To)> refused = [];
    private (VoiceChannel.Type For, string? Text) secret;
    private double secretUntil;
    private double newHearersUntil;
    private string lastWords = "";

    // after the match Return has begun a line, in which nothing stands yet
    private bool hasBegun;

    /// <summary>Whoever writes on without such a pause hasn't seen yet that others hear him now.</summary>
    private const float SecondsToNotice = 1.5f;
    private const float HearersSeconds = 4;

    /// <summary>So long after the server has taken an own line it may come back.</summary>
    private const float EchoSeconds = 4;
    private const float EchoCheck = 0.1f;

    private static bool IsWatching => GameInstaller.Instance.GetManager<PWFManager>().IsFriend();

    /// <summary>Whether the card of those who have won lies over a line that is still being written.</summary>
    private bool IsInterrupted => GameWorld.Instance.gameOverController.IsAnnouncing && _inputField.Text != "";

    /// <summary>What waits until the pack or the cell mates are among themselves again.</summary>
    internal string PutAside => secret.Text ?? "";

    /// <summary>The player has written something.</summary>
    public Action<string>? OnSendChatMessageClicked { get; set; }

    /// <summary>Sends what stands in the field, if it isn't too long.</summary>
    public void SendChatClick()
    {
        if (_inputField.Text.Length >= Setting.technicalSetting.gameplay.chatCharacterLimit)
        {
            Notices.Show("CHARACTER_LIMIT");
            return;
        }

        _keyboard.CheckNotHide();
        ChatMessageClicked();
    }

    /// <summary>Sends what stands in the field. What can't be sent stays there.</summary>
    public void ChatMessageClicked()
    {
        if (GoesOnInSecret(" ") || Say(_inputField.Text))
            _inputField.Text = "";
    }

    // false when it's too early for another line, or the player has been told why nobody would hear it now
    private bool Say(string text)
    {
        hasBegun = false;
        if (RefusalOf(text) is not { } refusal)
        {
            if (pause.Running)
                return false;
            Send(text);
            return true;
        }

        // after a break it may be day already, and only what was missed tells it
        if (GameWorld.Instance.realTimeManagerPortal.IsCatchingUp && !string.IsNullOrWhiteSpace(text))
        {
            InGameEventManager.Instance.WhenCaughtUp(() =>
            {
                if (!Say(text))
                    PutBack(text);
            });
            return true;
        }

        Notices.Show(refusal);
        return false;
    }

    private string? RefusalOf(string text) =>
        IsWatching ? "pwf_warning_gameplay"
        : _ingame.IsMuted ? "SILENCER_NOTICE"
        : string.IsNullOrWhiteSpace(text) ? "ENTER_MESSAGE"
        : _ingame.channelChatJoined is VoiceChannel.Type.None || (_ingame.channelChatJoined is VoiceChannel.Type.InJail && Mine is { isDead: true }) ? "cant_chat_right_now"
        : null;

    // after a break several lines are refused together, and only what was missed tells who would hear them now
    private async void GiveBack(string text, VoiceChannel.Type to)
    {
        refused.Push((text, to));
        if (refused.Count > 1)
            return;
        await this.Still(Game.Current.Main.Delay(TimeSpan.FromSeconds(EchoCheck)));
        InGameEventManager.Instance.WhenCaughtUp(GiveAllBack);
    }

    private void GiveAllBack()
    {
        Notices.Show("chat_came_too_late");

        // the last one first, as each goes before what was begun after it
        while (refused.TryPop(out var line))
        {
            // what was meant for the pack or a cell mate would now be heard by others: it waits
            if (line.To is VoiceChannel.Type.Public || IsStillMeant(line.To))
                PutBack(line.Text);
            else
                secret = (line.To, secret.For == line.To ? $"{line.Text} {secret.Text}" : line.Text);
        }
    }

    private bool IsStillMeant(VoiceChannel.Type to) => HearersOf(to) == HearersOf(_ingame.channelChatJoined);

    private void PutBack(string text) => _inputField.Text = _inputField.Text is "" ? text : $"{text} {_inputField.Text}";

    /// <summary>Shows an own line as long as the server hasn't taken it. Mostly that is a matter of a moment, and needs no sign.</summary>
    public async void ShowUntilTaken(MessageLogInGame line, Task<string?> sending)
    {
        var (words, face, to) = (line.message, RoleEmoji(line.message), _ingame.channelChatJoined);
        await Task.WhenAny(sending, Game.Current.Main.Delay(Choices.Moment));
        if (!sending.IsCompleted)
        {
            line.IsOnItsWay = true;
            line.message = face ?? PlayerText.Clean(words);
            line.typeChatLog = InGameLogChatType.me;
            line.displayName = Mine?.playerData.displayName ?? "";
            line.avatar = Mine?.playerData.avatar?.current_avatar ?? "";
            line.content = words.ReplaceLineEndings(" ").Trim();
            onTheirWay.Add(line);
            _isDirty = true;

            // it stays until it comes back as everybody sees it, which takes a moment after a break
            for (var wait = await sending is null ? EchoSeconds : 0; wait > 0 && onTheirWay.Contains(line); wait -= EchoCheck)
                await Game.Current.Main.Delay(TimeSpan.FromSeconds(EchoCheck));
            onTheirWay.Remove(line);
            _isDirty = true;
        }

        // what can't be said now is refused before it is sent; so the talk has moved on meanwhile
        var refused = await sending is not null;

        // a role's face was tapped, not written, and shows over the seat all the same
        if (refused && face is null && this.Exists())
            GiveBack(words, to);
    }

    // what was being written for the pack or a cell mate isn't for the village: it waits until they are among themselves again
    private void KeepSecret()
    {
        if (_ingame.channelChatJoined is not (VoiceChannel.Type.Zazovudas or VoiceChannel.Type.InJail or VoiceChannel.Type.InBed))
            return;
        newHearersUntil = Game.Current.Real.Time + SecondsToNotice;
        if (string.IsNullOrWhiteSpace(_inputField.Text))
            return;

        // what was put aside before may still wait there
        var before = secret.For == _ingame.channelChatJoined ? secret.Text : "";
        secret = (_ingame.channelChatJoined, $"{before} {_inputField.Text}".TrimStart());
        secretUntil = Game.Current.Real.Time + SecondsToNotice;
        _inputField.Text = "";
        InGameEventManager.Instance.WhenCaughtUp(static () => Notices.Show("chat_put_aside"));
    }

    // the end of a sentence belongs to its beginning
    private bool GoesOnInSecret(string text)
    {
        if (secret.Text is null || Game.Current.Real.Time >= secretUntil)
            return false;
        secret.Text += text;
        secretUntil = Game.Current.Real.Time + SecondsToNotice;
        return true;
    }

    // a line that begins with the day may be a greeting as well as a secret: only the player knows, and hears in time who will read it
    private void TellOfNewHearers()
    {
        if (Game.Current.Real.Time >= newHearersUntil || _ingame.IsMuted || Mine is not { isDead: false })
            return;
        newHearersUntil = 0;
        Notices.Show("chat_read_by_village", HearersSeconds);
    }

    private void BringSecretBack()
    {
        if (secret.For != _ingame.channelChatJoined || _inputField.Text != "")
            return;
        var text = secret.Text ?? "";
        secret = default;
        _inputField.Text = text;
    }

    /// <summary>Lifts the entry above a keyboard on the screen.</summary>
    public void SetupNativeKeyboard(Box container, bool isFullOffset) =>
        _keyboard.Setup(container, _rectChatCanvas, ReturnPressed, _inputField, isFullOffset, Setting.allNativeKeyboardSetting.inGame, Reload);

    protected override void OnDeactivated() => _keyboard.Disable();

    private void PrepareEntry()
    {
        pause = new SendPause(_btnChat, _goDelayChat);
        _btnChat.Clicked += SendChatClick;
        _inputField.Object.Get<Field>()!.Changed += text =>
        {
            if (text == "")
                return;
            if (GoesOnInSecret(text))
                _inputField.Text = "";
            else
                TellOfNewHearers();
        };
        _inputField.OnFocusChanged = _ => hasBegun = false;

        // whoever begins to write needn't take the mouse
        Game.Current.Keyboard.Listen(Key.Return, this, () =>
        {
            // when the match is over, what lies over the chat has the key; but a line that the end has interrupted goes out first
            var isOver = _ingame.gameStage == TimeSystem.Stage.End;
            if (!Game.Current.Shows("_inputField") || (isOver && _inputField.Box.Overlaid && !IsInterrupted))
                return false;
            if (IsWatching)
                Notices.Show("pwf_warning_gameplay");
            else if (isOver && !string.IsNullOrWhiteSpace(_inputField.Text))
                SendChatClick();
            else
            {
                _inputField.SetFocus(true);
                hasBegun = isOver;
            }

            return true;
        });
        Game.Current.Keyboard.ListenForText(this, FieldFor);
        SetupNativeKeyboard(_container, true);
    }

    // after the match one Return begins a line, and the next one, with nothing written, leads on to the result
    private void ReturnPressed()
    {
        // the field keeps the keyboard, and a blank alone is no line
        if (string.IsNullOrWhiteSpace(_inputField.Text))
            _inputField.Text = "";
        var over = GameWorld.Instance.gameOverController;
        if (!over.HasResult || _inputField.Text != "")
            ChatMessageClicked();
        else if (!hasBegun)
            hasBegun = true;
        else
        {
            hasBegun = false;
            over.InvokeViewGameOver();
        }
    }

    // whoever just writes means the chat, also when a panel with a hint has come over it; a blank alone belongs to the microphone
    private Field? FieldFor(string text)
    {
        if (IsWatching || (_inputField.Text == "" && string.IsNullOrWhiteSpace(text)))
            return null;

        // a line that the end of the match has interrupted stands there when its card has gone
        if (GameWorld.Instance.gameOverController.IsAnnouncing)
        {
            _inputField.Text += text;
            return null;
        }

        GameWorld.Instance.gameTutorialController.HidePanels();
        return _inputField.Object.Get<Field>();
    }

    // what the player was writing stays for later. A phrase that comes too soon after a line waits before it, once however often it is tapped
    internal void QuickChatCellClicked(string message)
    {
        var isSaid = Say(message);
        if (isSaid && $"{_inputField.Text} ".StartsWith($"{message} ", StringComparison.Ordinal))
            _inputField.Text = _inputField.Text[message.Length..].TrimStart();
        else if (!isSaid && message != lastWords && RefusalOf(message) is null)
            PutBack(message);
        lastWords = message;
    }

    private void Send(string text)
    {
        lastWords = text;
        OnSendChatMessageClicked?.Invoke(BadWordFilterManager.FilterBadWords(text));

        // whoever says something wants to see it, and what comes back
        ScrollToEnd();
        Start(routine => pause.Rest(routine, Setting.technicalSetting.delayTimeGameplayChat));
    }
}
