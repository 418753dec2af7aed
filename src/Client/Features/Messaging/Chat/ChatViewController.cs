namespace Duskhollow;

/// <summary>The messages of a room as bubbles. Those that one player writes in a row belong together: the first has the name, the last the tail and the picture.</summary>
public sealed class ChatViewController : Component, IListOwner
{
    // within so many rows of the end, the list follows new messages
    private const int NearEnd = 3;

    [FromTemplate] private List scrollList = null!;
    [FromTemplate] private Pattern<ChatMessageCellView> topCellViewMe = null!;
    [FromTemplate] private Pattern<ChatMessageCellView> midleCellViewMe = null!;
    [FromTemplate] private Pattern<ChatMessageCellView> bottomCellViewMe = null!;
    [FromTemplate] private Pattern<ChatMessageCellView> topCellViewOther = null!;
    [FromTemplate] private Pattern<ChatMessageCellView> midleCellViewOther = null!;
    [FromTemplate] private Pattern<ChatMessageCellView> bottomCellViewOther = null!;

    private readonly List<MessageEventData> messages = [];
    private RoomType room = RoomType.None;
    private string ownId = "";

    /// <summary>There is a new message.</summary>
    public event Action? NewMessageEvent;

    /// <summary>Shows a room from now on.</summary>
    /// <param name="ownId">Whose messages stand on the right.</param>
    public void Init(RoomType room, string ownId)
    {
        this.room = room;
        this.ownId = ownId;
        scrollList.Owner = this;
    }

    public bool IsAtBottom() => messages.Count == 0 || scrollList.LastVisible >= messages.Count - NearEnd;

    public void ScrollToBottom() => scrollList.NormalizedScrollPosition = 1;

    public int GetNumberOfCells(List list) => messages.Count;

    public float GetCellViewSize(List list, int dataIndex) => List.Auto;

    public Component? GetCellView(List list, int dataIndex, int cellIndex)
    {
        var message = messages[dataIndex];
        var first = !Together(dataIndex - 1);
        var last = !Together(dataIndex);
        var mine = message.sender.uid == ownId;
        var row = list.GetCellView((mine, first, last) switch
        {
            (true, true, _) => topCellViewMe,
            (true, _, true) => bottomCellViewMe,
            (true, _, _) => midleCellViewMe,
            (_, true, _) => topCellViewOther,
            (_, _, true) => bottomCellViewOther,
            _ => midleCellViewOther,
        });
        row.SetupUI(message, first && !mine, last, first);
        return row;
    }

    protected override void OnCreate()
    {
        this.RegisterListener<ChatMessageSignal>(OnMessage);
        this.RegisterListener<ClearChatMessageSignal>(OnClear);
    }

    protected override void OnDestroyed()
    {
        this.RemoveListener<ChatMessageSignal>(OnMessage);
        this.RemoveListener<ClearChatMessageSignal>(OnClear);
    }

    // whether a message and the next one are of one player
    private bool Together(int index) =>
        index >= 0 && index + 1 < messages.Count && messages[index].sender.uid == messages[index + 1].sender.uid;

    private void OnMessage(ChatMessageSignal signal)
    {
        if (signal.roomType != room)
            return;
        var follow = IsAtBottom();
        messages.Add(signal.messageData);
        if (follow)
            scrollList.ReloadData(1);
        else
            scrollList.ReloadInPlace();
        NewMessageEvent?.Invoke();
    }

    private void OnClear(ClearChatMessageSignal signal)
    {
        if (signal.category != room)
            return;
        messages.Clear();
        scrollList.ReloadData();
    }
}
