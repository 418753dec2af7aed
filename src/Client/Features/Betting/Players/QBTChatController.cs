/*
 * Opens and closes the chat panel, sends what the player types or taps, and shows bubbles over the
 * seats. Typed text passes the bad word filter, an emoji goes out as a prefix plus its name, and
 * both leave through onSendChat, after which the panel closes. Nothing is shown at sending: a
 * bubble appears only when the owner calls ShowChat with a message and a seat. Each EmojiButton
 * just reports its name to the controller.
 */
namespace Duskhollow;

/// <summary>Talk at the betting table: a line or an emoji, which shows over the seat.</summary>
public sealed class QBTChatController : Component
{
    private const string Emoji = "Emoji";

    [FromTemplate] private Button _btnChat = null!;
    [FromTemplate] private Button _btnTapOut = null!;
    [FromTemplate] private SceneObject _goChatPanel = null!;
    [FromTemplate] private Field _ipChatMessage = null!;
    [FromTemplate] private Button _btnSendChat = null!;
    [FromTemplate] private Pattern<QBTChatBubble> _chatBubble = null!;
    [FromTemplate] private List<EmojiButton> _lsEmoji = null!;

    private int _particalHeight;

    /// <summary>The player says something.</summary>
    public event Action<string>? onSendChat;

    /// <summary>Shows what somebody says.</summary>
    public void ShowChat(string message, Box rtPlayer, bool isLeftSide)
    {
        // other players may only name the emoji that can be sent here; all else is a text
        var isEmoji = _lsEmoji.Exists(emoji => Emoji + emoji.Name == message);
        _chatBubble.Copy(rtPlayer).SetData(message, isLeftSide, isEmoji ? Assets : null, _particalHeight);
    }

    protected override void OnCreate()
    {
        // One above the order of the popup container's parent, or 1 when there is no container or
        // parent.
        _particalHeight = (UtilityUI.LowPopupContainerTf?.Outer?.Order ?? 0) + 1;
        _btnTapOut.Object.SetActive(false);
        foreach (var emoji in _lsEmoji)
            emoji.onSendEmoji += OnSendEmoji;
        _btnChat.Clicked += () => SetChatPanelStatus(true);
        _btnTapOut.Clicked += () => SetChatPanelStatus(false);
        _ipChatMessage.Submitted += IPChat_OnEndEdit;
        _btnSendChat.Clicked += BtnSenChat_OnClicked;
        Game.Current.Keyboard.Listen(Key.Escape, this, () =>
        {
            // Read before closing, since afterwards the panel is inactive and the answer would be
            // false every time.
            var wasOpen = _goChatPanel.ActiveSelf;
            SetChatPanelStatus(false);
            return wasOpen;
        });
    }

    protected override void OnDestroyed()
    {
        foreach (var emoji in _lsEmoji)
            emoji.onSendEmoji -= OnSendEmoji;
    }

    private void SetChatPanelStatus(bool isShow)
    {
        _goChatPanel.SetActive(isShow);
        _btnTapOut.Object.SetActive(isShow);
    }

    private void IPChat_OnEndEdit(string text)
    {
        // An empty submit is dropped here; one of blanks only gets through and is stopped in
        // BtnSenChat_OnClicked.
        if (text != "")
            BtnSenChat_OnClicked();
    }

    private void BtnSenChat_OnClicked()
    {
        if (string.IsNullOrWhiteSpace(_ipChatMessage.Value))
            return;
        onSendChat?.Invoke(BadWordFilterManager.FilterBadWords(_ipChatMessage.Value));
        SetChatPanelStatus(false);
        _ipChatMessage.Fill("");
    }

    private void OnSendEmoji(string name)
    {
        if (name == "")
            return;
        // An emoji named Smile goes out as EmojiSmile, the same joined text that ShowChat compares
        // with to tell an emoji from a text.
        onSendChat?.Invoke(Emoji + name);
        SetChatPanelStatus(false);
    }
}

/// <summary>An emoji that can be said.</summary>
public sealed class EmojiButton : Component
{
    [FromTemplate] private string _emojiName = "";
    [FromTemplate] private Button _btnSend = null!;

    public event Action<string>? onSendEmoji;

    public string Name => _emojiName;

    protected override void OnCreate() => _btnSend.Clicked += () => onSendEmoji?.Invoke(_emojiName);
}
