using System.Text.RegularExpressions;

namespace Duskhollow;

/// <summary>The chat of a match: takes lines in, shows them, and sends what the player writes.</summary>
public sealed partial class InGameChatLogController : Component, IListOwner
{
    private const string TAG = nameof(InGameChatLogController);

    // however many lines arrive, they show in one go
    private const float _waitForSecondsYield = 0.3f;

    // share of the view by which the reader may be above the end and still follow new lines
    private const float FollowShare = 0.3f;

    [FromTemplate] private SceneObject _chatLog = null!;
    [FromTemplate] private SceneObject _goNotificationChatNew = null!;
    [FromTemplate] private List _enhancedScroller = null!;
    [FromTemplate] private Box _rectScrollContainerRect = null!;
    [FromTemplate] private string stretchedInset = "";
    [FromTemplate] private Box _rectChatCanvas = null!;
    [FromTemplate] private Pattern<MessageLogView> _chatServerMeRowPrefab = null!;
    [FromTemplate] private Pattern<MessageLogView> _chatServerOtherRowPrefab = null!;
    [FromTemplate] private Pattern<MessageLogView> _chatServerSystemRowPrefab = null!;
    [FromTemplate] private Pattern<MessageLogView> _stagePrefab = null!;
    [FromTemplate] private Pattern<MessageLogView> _welcomeChanelPrefab = null!;
    [FromTemplate] private Button _btnScrollToEnd = null!;
    [FromTemplate] private Image _imgChatBg = null!;
    [FromTemplate] private Image _imgMinimizeChatBg = null!;
    [FromTemplate] private Image _imgBottomChatBg = null!;

    // each line with its group: the list shows a row a line, so that long groups cost nothing
    private readonly List<(MessageLogViewData Group, int Line)> rows = [];

    // own lines that the server hasn't taken yet: they stand below all others
    private readonly List<MessageLogInGame> onTheirWay = [];

    private InGameDataAdmin _ingame = null!;
    [Manager] private CalculateTextSize _calculateTextSize = null!;
    [Manager] private ChatEmojiManager _chatEmojiManager = null!;
    private Regex? _regexHighlight;
    private string? normalInset;
    private bool _isDirty;
    private float sinceReload;

    /// <summary>Whether the small log takes the colours of day and night.</summary>
    public bool allowChangeChatBackgroundColor { get; set; }

    private static bool IsText => GameManager.battleType == BattleType.Text;

    private ClientSetting Setting => Admin.clientSettingSystemData.setting;

    private PlayerController? Mine => _ingame.playerControllerMine;

    /// <summary>Whether the reader has gone up to older lines.</summary>
    private bool IsScrolling =>
        _enhancedScroller.TooLong && _enhancedScroller.ScrollSize - _enhancedScroller.ScrollPosition > FollowShare * _enhancedScroller.View;

    public int GetNumberOfCells(List list) => rows.Count + onTheirWay.Count;

    public float GetCellViewSize(List list, int dataIndex) => List.Auto;

    public Component GetCellView(List list, int dataIndex, int cellIndex)
    {
        var (group, line) = dataIndex < rows.Count ? rows[dataIndex] : (new MessageLogViewData(onTheirWay[dataIndex - rows.Count]), 0);
        var view = list.GetCellView(group.ChatType switch
        {
            InGameLogChatType.me or InGameLogChatType.meSnitching => _chatServerMeRowPrefab,
            InGameLogChatType.other => _chatServerOtherRowPrefab,
            InGameLogChatType.welcomeChanel => _welcomeChanelPrefab,
            InGameLogChatType.stage => _stagePrefab,
            _ => _chatServerSystemRowPrefab,
        });
        view.SetData(group, line);
        return view;
    }

    /// <summary>Shows what has come since the last time. Whoever reads older lines stays there; all others see the newest.</summary>
    public void Reload()
    {
        _isDirty = false;
        sinceReload = 0;
        if (IsScrolling)
            _enhancedScroller.ReloadInPlace();
        else
            _enhancedScroller.ReloadData(1);
    }

    public void ScrollToEnd()
    {
        _enhancedScroller.NormalizedScrollPosition = 1;
        _btnScrollToEnd.Object.SetActive(false);
    }

    /// <summary>Shows or hides the whole log.</summary>
    public void SetChatLogVisible(bool isActive) => _chatLog.SetActive(isActive);

    /// <summary>Colours the log for day or night.</summary>
    /// <param name="isForced">Also where the log keeps its colours.</param>
    public void ChangeChatColorByStage(bool isNight, bool isForced)
    {
        if (!allowChangeChatBackgroundColor && !isForced)
            return;
        var colours = Setting.chatInGameColorSetting;
        _imgChatBg.Tint = _imgMinimizeChatBg.Tint = (isNight ? colours.bgNightColor : colours.bgDayColor).colorValue;
        _imgBottomChatBg.Tint = (isNight ? colours.bgBottomNightColor : colours.bgBottomDayColor).colorValue;
        _inputField.Box.Write("tint", Utilities.ToRGBHex((isNight ? colours.inputFieldNightColor : colours.inputFieldDayColor).colorValue));
        Reload();
    }

    /// <summary>Lets the lines have all of the log, without a title and an entry.</summary>
    public void StretchChatMessage()
    {
        normalInset ??= _rectScrollContainerRect.Written("inset");
        _rectScrollContainerRect.Write("inset", stretchedInset);
    }

    /// <summary>Makes room again for the title and the entry.</summary>
    public void ShrinkChatMessage()
    {
        if (normalInset is not null)
            _rectScrollContainerRect.Write("inset", normalInset);
    }

    protected override void OnCreate()
    {
        _ingame = GameWorld.Instance.inGameDataAdmin;
        if (Setting.highlightPlayerMentionData.DictPatternMatchWithCountryForHighlightPlayerMention
            .TryGetValue(DataManager.GetString(SaveTag.SERVER_CODE_MATCHING, "VI"), out var pattern))
            _regexHighlight = RegexFileManager.CreateRegexFromPattern(pattern);
        _enhancedScroller.Owner = this;
        _enhancedScroller.Scrolled += ShowWayToEnd;
        _btnScrollToEnd.Clicked += ScrollToEnd;
        PrepareEntry();
        this.RegisterListener<ChatRecoverSignal>(OnReceiveChatRecords);
        if (IsText)
            SetChatLogVisible(false);
    }

    protected override void OnDestroyed() => _keyboard.Release(_rectChatCanvas);

    protected override void Tick()
    {
        sinceReload += Game.Current.Real.Delta;
        if (_isDirty && sinceReload >= _waitForSecondsYield && _enhancedScroller.Object.Active)
            Reload();
    }

    private void ShowWayToEnd() => _btnScrollToEnd.Object.SetActive(IsScrolling);
}
