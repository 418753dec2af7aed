using System.Globalization;
using SkiaSharp;

namespace Duskhollow;

/// <summary>The messages of a room as bubbles. Those that one player writes in a row on one day belong together: the first has the name, the last the tail and the picture.</summary>
public sealed class ChatViewController : Component, IListOwner
{
    private const string TAG = nameof(ChatViewController);

    // within so many rows of the end, the list follows new messages
    private const int NearEnd = 3;

    // this near to the oldest message, older ones are fetched
    private const float NearStart = 300;
    private const float ReloadSeconds = 0.3f;

    [FromTemplate] private List scrollList = null!;
    [FromTemplate] private Pattern<ChatMessageCellView> topCellViewMe = null!;
    [FromTemplate] private Pattern<ChatMessageCellView> midleCellViewMe = null!;
    [FromTemplate] private Pattern<ChatMessageCellView> bottomCellViewMe = null!;
    [FromTemplate] private Pattern<ChatMessageCellView> topCellViewOther = null!;
    [FromTemplate] private Pattern<ChatMessageCellView> midleCellViewOther = null!;
    [FromTemplate] private Pattern<ChatMessageCellView> bottomCellViewOther = null!;

    private ChatDataSource? dataSource;
    private string receiverId = "";
    private float spaceBetweenLine = 20;
    private bool isViewParamConfigured;
    private bool jumps;
    private int news;
    private bool isBehind;
    private double nextReload;
    private bool isStale;
    private int fetches;
    private readonly Latest connections = new();
    private bool mayHaveOlder;

    /// <summary>The player or the game has scrolled: the list, its place in shares and in units.</summary>
    public event Action<List, SKPoint, float>? ScrollEventAction;

    /// <summary>There is a new message.</summary>
    public event Action? NewMessageEvent;

    /// <summary>Shows while messages are fetched.</summary>
    public SceneObject? loadingObj { get; set; }

    private ChatMessageRowSetting Colours => Admin.clientSettingSystemData.setting.chatMessageRowSettings;

    /// <summary>Says what is shown and how; before <see cref="Init()"/>.</summary>
    /// <param name="receiverId">The friend, in a chat of two.</param>
    public void SetViewParameters(string receiverId, ChatMessageRowSettingData viewSetting)
    {
        (this.receiverId, spaceBetweenLine, isViewParamConfigured) = (receiverId, viewSetting.spaceBetweenLine, true);
    }

    /// <summary>Shows the messages of the data source on its own object.</summary>
    public void Init()
    {
        if (isViewParamConfigured)
            Init(Object.Get<ChatDataSource>());
        else
            Log.Error(TAG, "Init: SetViewParameters not called before Init");
    }

    public void Init(ChatDataSource? chatDataSource)
    {
        if (chatDataSource is null)
        {
            Log.Error(TAG, "Init: chatDataSource = null");
            return;
        }

        var feel = Admin.clientSettingSystemData.setting.chatViewSetting;
        foreach (var (name, value) in new[] { ("elastic", feel.elasticity), ("slow", feel.decelerationRate), ("wheel", feel.scrollSensitivity) })
            scrollList.Write(name, value.ToString(CultureInfo.InvariantCulture));
        dataSource = chatDataSource;
        (news, isBehind) = (0, false);
        dataSource.Init(receiverId);
        dataSource.LoadChatMessageInLocalDb(Message(0));
        // what is known shows at once, what was missed a little later: by then the player may have gone up
        jumps = true;
        if (dataSource.GetNumberOfChatMessage() > 0)
            Reload();

        LoadMoreChatMessage(null);
    }

    /// <summary>The newest message as it was written; empty when there is none.</summary>
    public string LastMessage => Message((dataSource?.GetNumberOfChatMessage() ?? 0) - 1)?.content ?? "";

    public void CreateDummyChatMessage(string message, string requestId) => dataSource?.CreateDummyChatMessage(message, requestId);

    /// <summary>A message of the player was refused.</summary>
    public void CheckToRemoveDummyChatMessage(string requestId) => dataSource?.RemoveDummyChatMessageIfNeeded(requestId, true);

    public bool IsAtBottom() => scrollList.Count == 0 || scrollList.LastVisible >= scrollList.Count - NearEnd;

    public bool IsAtTop() => scrollList.FirstVisible <= 0;

    public bool IsScrolling() => scrollList.IsScrolling;

    public void ScrollToBottom() => scrollList.NormalizedScrollPosition = 1;

    /// <summary>When the last message in sight was written; now, when there is none.</summary>
    public DateTime GetLastChatMessageCellDateTime() => Message(scrollList.LastVisible)?.time ?? Utilities.GetServerEstimatedDateTime().ToLocalTime();

    /// <summary>Shows at the end of the frame what has changed.</summary>
    public void Reload() => isStale = true;

    public void Reconnect()
    {
        if (dataSource is null)
            return;
        // what was asked over the old connection may be answered late or never
        connections.Next();
        fetches = 0;
        dataSource.Reconnect();
        LoadMoreChatMessage(null);
    }

    public int GetNumberOfCells(List list) => dataSource?.GetNumberOfChatMessage() ?? 0;

    public float GetCellViewSize(List list, int dataIndex) => List.Auto;

    public Component? GetCellView(List list, int dataIndex, int cellIndex)
    {
        if (Message(dataIndex) is not { } message)
            return null;
        LayOut(message, dataIndex);
        var row = list.GetCellView(message.cellViewPropeties.cellCategory switch
        {
            EnumCategoryMessageLog.topMe => topCellViewMe,
            EnumCategoryMessageLog.midleMe => midleCellViewMe,
            EnumCategoryMessageLog.bottomMe => bottomCellViewMe,
            EnumCategoryMessageLog.topOther => topCellViewOther,
            EnumCategoryMessageLog.midleOther => midleCellViewOther,
            _ => bottomCellViewOther,
        });
        row.SetupUI(message);
        return row;
    }

    public object? GetKey(int dataIndex) => Message(dataIndex)?.id;

    protected override void OnCreate()
    {
        scrollList.Scrolled += () => ScrollEventAction?.Invoke(scrollList, scrollList.NormalizedPosition, scrollList.ScrollPosition);
        this.RegisterListener<NewChatMessageSignal>(OnNewMessage);
        this.RegisterListener<ChatControllerReconnect>(OnReconnect);
        this.RegisterListener<ClearChatMessageSignal>(OnClear);
    }

    protected override void Tick()
    {
        if (mayHaveOlder && fetches == 0 && scrollList.Count > 0 && scrollList.ScrollPosition < NearStart)
            LoadMoreChatMessage(Message(0));
    }

    protected override void LateTick()
    {
        isBehind |= news > 0;
        for (; news > 0; news--)
            NewMessageEvent?.Invoke();
        if (!isStale && (!isBehind || Game.Current.Clock.Time < nextReload))
            return;
        (isStale, isBehind, nextReload) = (false, false, Game.Current.Clock.Time + ReloadSeconds);
        scrollList.Owner ??= this;
        // whoever reads older messages goes on reading them
        if (jumps || IsAtBottom())
            scrollList.ReloadData(1);
        else
            scrollList.ReloadInPlace();
        jumps = false;
    }

    private ChatMessageData? Message(int index) => index >= 0 && index < dataSource?.GetNumberOfChatMessage() ? dataSource.GetChatMessageData(index) : null;

    private void LoadMoreChatMessage(ChatMessageData? oldest)
    {
        var mine = connections.Current;
        fetches++;
        loadingObj?.SetActive(true);
        dataSource?.LoadMoreChatMessage(oldest, added =>
        {
            if (!this.Exists())
                return;
            if (!mine.IsOver)
                loadingObj?.SetActive(--fetches > 0);
            // what a break has cut off is no answer
            mayHaveOlder = added || oldest is null || mine.IsOver;
            // also without new messages, their senders may have other names and pictures by now
            Reload();
        });
    }

    private void OnNewMessage(NewChatMessageSignal signal)
    {
        if (signal.category == dataSource?.GetDataSourceCategory() && signal.receiverId == receiverId)
            news++;
    }

    private void OnReconnect(ChatControllerReconnect signal) => Reconnect();

    private void OnClear(ClearChatMessageSignal signal)
    {
        if (signal.category == dataSource?.GetDataSourceCategory())
            Reload();
    }

    private void LayOut(ChatMessageData message, int index)
    {
        var (first, last) = (!Together(Message(index - 1), message), !Together(message, Message(index + 1)));
        var mine = message.playerId == Admin.playerData.playerId;
        var look = message.cellViewPropeties;
        look.cellCategory = (mine, first, last) switch
        {
            (true, true, _) => EnumCategoryMessageLog.topMe,
            (true, _, true) => EnumCategoryMessageLog.bottomMe,
            (true, _, _) => EnumCategoryMessageLog.midleMe,
            (_, true, _) => EnumCategoryMessageLog.topOther,
            (_, _, true) => EnumCategoryMessageLog.bottomOther,
            _ => EnumCategoryMessageLog.midleOther,
        };
        look.isTheLastRowOfGroup = last;
        look.spaceTop = first ? spaceBetweenLine : 0;
        look.colorBackground = (mine ? Colours.mineBackgroundColor : message.IsAdminMessage() ? Colours.adminBackgroundColor : Colours.normalBackgroundColor).colorValue;
        message.displayNameToShow = first && !mine && message.messageCategory != RoomType.Friend ? NameOf(message) : "";
    }

    private static bool Together(ChatMessageData? one, ChatMessageData? other) =>
        one is not null && other is not null && one.playerId == other.playerId && one.time.Date == other.time.Date;

    private string NameOf(ChatMessageData message)
    {
        var colour = message.IsAdminMessage() ? Colours.adminDisplayNameColor
            : message is { clanRole: ClanRole.Leader, messageCategory: RoomType.Clan } ? Colours.highlightDisplayNameColor
            : Colours.normalDisplayNameColor;
        var name = message.IsAdminMessage() ? Utilities.GetLocalize("system") : PlayerText.Clean(PlayerText.OneLine(message.displayName));
        return $"<color={Utilities.ToRGBHex(colour.colorValue)}>{name}</color>";
    }
}
