using System.Globalization;
using SkiaSharp;

namespace Duskhollow;

/// <summary>What all chats have in common: the messages with the day above them, the way back to the newest one, and the line to write.</summary>
public abstract class BaseChatPopup : Component
{
    private const float DaySeconds = 0.6f;
    private const float FadeSeconds = 0.2f;
    private const int MostCounted = 99;

    [FromTemplate] protected ChatViewController chatViewController = null!;
    [FromTemplate] protected MobileInputFieldNormal inputField = null!;
    [FromTemplate] protected Button sendBtn = null!;
    [FromTemplate] protected Box container = null!;
    [FromTemplate(Optional = true)] protected Button? btnClose;
    [FromTemplate(Optional = true)] private SceneObject? loadingObj;
    [FromTemplate] private Text currentDateTimeTxt = null!;
    [FromTemplate] private Button btnScrollToEnd = null!;
    [FromTemplate] private Text numberNewMsgTxt = null!;
    [FromTemplate] private SceneObject notiNewMsgObj = null!;

    private int numberNewMsg;
    private Routine? coScrollToBottom;

    protected GameInstaller gameInstaller { get; private set; } = null!;

    [Manager] protected ChatController chatController { get; private set; } = null!;

    [Manager] protected NativeKeyboardController nativeKeyboard { get; private set; } = null!;

    /// <summary>Binds the line to write to the keyboard, once the messages are there.</summary>
    public virtual void SetupInputFieldNative(Box canvas, NativeKeyboardSetting setting) =>
        nativeKeyboard.Setup(container, canvas, SendChat, inputField, false, setting, chatViewController.Reload);

    protected virtual void Inject() => gameInstaller = GameInstaller.Instance;

    protected override void OnCreate()
    {
        Inject();
        if (btnClose is not null)
        {
            btnClose.Clicked += OnCloseClick;
            Game.Current.Keyboard.Listen(Key.Escape, this, () =>
            {
                btnClose.Click();
                return true;
            });
            Game.Current.Keyboard.Listen(Key.Return, this, () =>
            {
                inputField.SetFocus(true);
                return true;
            });
        }

        sendBtn.Clicked += SendChatClick;
        btnScrollToEnd.Clicked += ScrollToBottom;
        inputField.OnReturnPressed = SendChat;
        Game.Current.Keyboard.ListenForText(this, inputField.Object.Get<Field>()!);
        CheckCurrentDay();
        chatViewController.loadingObj = loadingObj;
        chatViewController.ScrollEventAction += OnScrollerScrollPositionChanged;
        chatViewController.NewMessageEvent += IncreaseNumberOfNewChatMessage;
    }

    protected override void OnDestroyed()
    {
        chatViewController.ScrollEventAction -= OnScrollerScrollPositionChanged;
        chatViewController.NewMessageEvent -= IncreaseNumberOfNewChatMessage;
    }

    protected override void OnActivated()
    {
        Start(ReloadCheckCurrentDay);
        // with real keys one can write at once; a keyboard on the screen would cover what there is to read
        if (btnClose is not null && Platform.Current.TouchKeyboard is NoTouchKeyboard)
            Start(async routine =>
            {
                await routine.NextFrame();
                inputField.SetFocus(true);
            });
    }

    protected override void OnDeactivated() => nativeKeyboard.Disable();

    protected virtual bool CheckIsOtherUserMessage(string senderId) => senderId != Admin.playerData.playerId;

    protected virtual void OnScrollerScrollPositionChanged(List scroller, SKPoint normalizedPosition, float scrollPosition)
    {
        var isAtBottom = chatViewController.IsAtBottom();
        btnScrollToEnd.Object.SetActive(!isAtBottom);
        ShowNewMsgObject(isAtBottom);
    }

    protected virtual void OnCloseClick()
    {
        Sounds.PlaySound(AUDIOLIST.btn_tap);
        Assets.UnloadSceneObject(Object, fadeSeconds: FadeSeconds);
    }

    protected void SendChatClick()
    {
        nativeKeyboard.CheckNotHide();
        SendChat();
    }

    /// <summary>Sends what is written, and shows it at once.</summary>
    protected virtual void SendChat()
    {
        ScrollToBottom();
        var message = BadWordFilterManager.FilterBadWords(inputField.Text);
        var requestId = Guid.NewGuid().ToString();
        chatViewController.CreateDummyChatMessage(message, requestId);
        // a refusal may bring the words back at once
        inputField.Text = "";
        RequestSendChat(message, requestId);
    }

    /// <summary>What is begun in a room and not sent stands there again when its chat opens the next time.</summary>
    protected void KeepDraft(RoomType room, string friendId = "")
    {
        inputField.Text = chatController.Drafts.GetValueOrDefault((room, friendId), "");
        inputField.Object.Get<Field>()!.Changed += text => chatController.Drafts[(room, friendId)] = text;
    }

    /// <summary>Brings a message on its way.</summary>
    protected virtual void RequestSendChat(string message, string requestId)
    {
    }

    /// <summary>A message was refused: it goes, and the player gets the words back unless they are writing others.</summary>
    protected void TakeBack(string message, string requestId)
    {
        // a room may outlive its chat
        chatViewController.CheckToRemoveDummyChatMessage(requestId);
        if (this.Exists() && inputField.Text == "")
            inputField.Text = message;
    }

    protected virtual void CheckCurrentDay()
    {
        var (now, day) = (Utilities.GetServerEstimatedDateTime().ToLocalTime().Date, chatViewController.GetLastChatMessageCellDateTime().Date);
        currentDateTimeTxt.Value = day >= now ? Utilities.GetLocalize("TODAY")
            : day.Month == now.Month && day.Year == now.Year ? string.Create(CultureInfo.InvariantCulture, $"{now.Day - day.Day} {Utilities.GetLocalize("DAY_AGO")}")
            : day.ToString("dd-MM-yyyy", CultureInfo.InvariantCulture);
    }

    protected virtual async Task ReloadCheckCurrentDay(Routine routine)
    {
        while (true)
        {
            await routine.Seconds(DaySeconds);
            CheckCurrentDay();
        }
    }

    protected virtual void ScrollToBottom()
    {
        chatViewController.ScrollToBottom();
        coScrollToBottom?.Stop();
        coScrollToBottom = Start(async routine =>
        {
            await routine.Until(chatViewController.IsAtBottom);
            btnScrollToEnd.Object.SetActive(false);
            notiNewMsgObj.SetActive(false);
        });
    }

    protected virtual void ShowNewMsgObject(bool isAtBottom)
    {
        if (isAtBottom)
            numberNewMsg = 0;
        notiNewMsgObj.SetActive(numberNewMsg > 0);
        numberNewMsgTxt.Value = numberNewMsg > MostCounted ? $"{MostCounted}+" : numberNewMsg.ToString(CultureInfo.InvariantCulture);
    }

    // the list shows it a little later, and only then it's known whether that is in sight
    private void IncreaseNumberOfNewChatMessage()
    {
        numberNewMsg++;
        if (!chatViewController.IsAtBottom())
            ShowNewMsgObject(false);
    }
}
