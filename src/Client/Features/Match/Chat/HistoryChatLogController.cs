/*
 * Moves the chat log and its entry field between a small place, a large one and, in a narrow voice
 * match, a panel that opens and closes. Arrange sets the basic layout, and Tick calls it again
 * when IsBeside no longer matches the stored isBeside. ShowFullChatLog and HideFullHistoryChat
 * switch between large and small or closed. They share Put, which moves a box to its place, and
 * Dress, which shows the parts that belong to the size.
 */
namespace Duskhollow;

/// <summary>Where the log of a match stands. When players write, or in a wide window, it is always there: small beside the seats, or large. Else it opens over the seats.</summary>
public sealed class HistoryChatLogController : Component
{
    [FromTemplate] private Button _btnShowHistoryChatInTextMode = null!;
    [FromTemplate] private Button _btnShowHistoryChatInVoiceMode = null!;
    [FromTemplate] private Button _btnHideHistoryChat = null!;
    [FromTemplate] private Button _btnHideHistoryChat2 = null!;
    [FromTemplate] private Button _btnShowQuickChat = null!;
    [FromTemplate] private Button _btnHideQuickChat = null!;
    [FromTemplate] private Button _btnHideQuickChat2 = null!;
    [FromTemplate] private Box _rectTransformChatLog = null!;
    [FromTemplate] private Box _rectMinimizeChatLog = null!;
    [FromTemplate] private Box _rectStretchChatLog = null!;
    [FromTemplate] private SceneObject _minimizeChatLogBackground = null!;
    [FromTemplate] private SceneObject _normalChatLogBackground = null!;
    [FromTemplate] private SceneObject _lowerChatLogBackground = null!;
    [FromTemplate] private SceneObject _goChatLogTitle = null!;
    [FromTemplate] private SceneObject _goQuickChat = null!;
    [FromTemplate] private Box boxDock = null!;
    [FromTemplate] private SceneObject rowLastLines = null!;
    [FromTemplate] private float textDockHeight;

    // the entry, and the places to which it goes
    [FromTemplate] private Box _inputFieldRect = null!;
    [FromTemplate] private MobileInputFieldNormal _inputFieldChat = null!;
    [FromTemplate] private Box _inputFieldMinimizeIndicator = null!;
    [FromTemplate] private Box _inputFieldMinimizeFullWidthIndicator = null!;
    [FromTemplate] private Box _inputFieldExtendIndicator = null!;

    private InGameChatLogController chat = null!;
    private InGameDataAdmin _ingame = null!;
    /// <summary>
    /// The layout that Arrange last applied, while IsBeside is computed afresh; a difference
    /// between them tells Tick that the window has changed.
    /// </summary>
    private bool isBeside;

    private static bool IsText => GameManager.battleType == BattleType.Text;

    /// <summary>The log has a place of its own, so nobody has to open it.</summary>
    internal static bool IsBeside => IsText || Game.Current.Root.Box!.Has("wide");

    // without microphones there is room for a longer one
    private Box SmallPlace => IsText ? _inputFieldMinimizeFullWidthIndicator : _inputFieldMinimizeIndicator;

    /// <summary>Opens the whole log.</summary>
    public void ShowFullChatLog()
    {
        Put(_rectTransformChatLog, _rectStretchChatLog);
        Put(_inputFieldRect, _inputFieldExtendIndicator);
        Dress(full: true);
        chat.ShrinkChatMessage();
        // The large log keeps the night colours in any stage: changes are switched off and the
        // colours forced. MinimizeChatLog switches changes on again.
        chat.allowChangeChatBackgroundColor = false;
        chat.ChangeChatColorByStage(isNight: true, isForced: true);
        // Beside the seats the panel is active already, so only the log that lies over them has to
        // be opened.
        if (!isBeside)
        {
            Utilities.ActiveObjectScale(_rectTransformChatLog.Object);
            chat.ActivePanel(true);
        }
    }

    /// <summary>Closes the log; when players write, it gets small.</summary>
    public void HideFullHistoryChat()
    {
        _inputFieldChat.Hide();
        Put(_inputFieldRect, SmallPlace);
        // A log beside the seats is never closed, only made small.
        if (isBeside)
        {
            MinimizeChatLog();
            return;
        }

        Utilities.DeactivateObjectScale(_rectTransformChatLog.Object);
        chat.ActivePanel(false);
    }

    public void ShowQuickChatClicked() => _goQuickChat.SetActive(true);

    public void HideQuickChatClicked() => _goQuickChat.SetActive(false);

    protected override void OnCreate()
    {
        chat = GameWorld.Instance.inGameChatLogController;
        _ingame = GameWorld.Instance.inGameDataAdmin;
    }

    protected override void OnFirstFrame()
    {
        _btnHideHistoryChat.Clicked += HideFullHistoryChat;
        _btnHideHistoryChat2.Clicked += HideFullHistoryChat;
        _btnShowQuickChat.Clicked += ShowQuickChatClicked;
        _btnHideQuickChat.Clicked += HideQuickChatClicked;
        _btnHideQuickChat2.Clicked += HideQuickChatClicked;
        Game.Current.Keyboard.ListenForBack(_btnHideHistoryChat);
        Game.Current.Keyboard.ListenForBack(_btnHideQuickChat);
        _btnShowHistoryChatInTextMode.Clicked += ShowFullChatLog;
        _btnShowHistoryChatInVoiceMode.Clicked += ShowFullChatLog;
        if (IsText)
            boxDock.Height = textDockHeight;
        Box.SetState("spoken", !IsText);
        // The first layout must be asked for here: isBeside starts as false, so in a narrow voice
        // match Tick would see no difference and arrange nothing.
        Arrange();
    }

    protected override void Tick()
    {
        if (isBeside != IsBeside)
            Arrange();
    }

    private void Arrange()
    {
        // Stored first, because everything below, and the next Tick, goes by it.
        isBeside = IsBeside;
        rowLastLines.SetActive(!isBeside);
        Put(_inputFieldRect, SmallPlace);
        // An opening or closing still under way would go on changing the scale and alpha that are
        // set below.
        _rectTransformChatLog.StopTweens();
        chat.ActivePanel(isBeside);
        // Even beside the seats the log stays hidden until the chat has begun.
        chat.SetChatLogVisible(isBeside && chat.IsBegun);
        // The closed log already gets its full dress; ShowFullChatLog moves it to the large place
        // when it is opened.
        if (!isBeside)
        {
            Dress(full: true);
            return;
        }

        // it was closed, or is closing, when the window was made wide
        (_rectTransformChatLog.Scale, _rectTransformChatLog.Alpha) = (new(1, 1), 1);
        MinimizeChatLog();
    }

    private void MinimizeChatLog()
    {
        Put(_rectTransformChatLog, _rectMinimizeChatLog);
        Dress(full: false);
        chat.StretchChatMessage();
        chat.allowChangeChatBackgroundColor = true;
        chat.ChangeChatColorByStage(_ingame.gameStage is TimeSystem.Stage.Night, false);
        // Comes last, when the log has its new size and its messages are stretched, as both can
        // shift where the end lies.
        chat.ScrollToEnd();
    }

    /// <summary>
    /// The first group of parts belongs to the large log. The small background and the text mode
    /// button that enlarges the log are its opposite, so one call always sets both sides.
    /// </summary>
    private void Dress(bool full)
    {
        foreach (var part in (SceneObject[])[_normalChatLogBackground, _lowerChatLogBackground, _goChatLogTitle, _btnHideHistoryChat.Object, _btnHideHistoryChat2.Object, _btnShowQuickChat.Object])
            part.SetActive(full);
        _minimizeChatLogBackground.SetActive(!full);
        _btnShowHistoryChatInTextMode.Object.SetActive(!full);
    }

    private static void Put(Box thing, Box place)
    {
        // The new parent comes before the stretching, so that the box fills its new place and not
        // the one it leaves.
        thing.Object.SetParent(place.Object);
        thing.Stretch();
    }
}
