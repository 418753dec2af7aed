/*
 * Feeds a scrolling list with the messages in Model and shows the flag of the player's server and
 * the price of a message. OnCreate makes this component the owner of the list, which then asks it
 * for the number of cells, their size and their views. GetDataAndLoadScrollChat starts that by
 * reloading the list after a short delay, so it belongs after OnCreate.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>The chat of the chosen server, where a message costs gems. Only developers can open it: there are no such rooms yet.</summary>
public sealed class ChatServerViewController : Component, IListOwner
{
    private const float LoadSeconds = 0.2f;

    [FromTemplate] private Pattern<ChatServerCollectionRow> _chatServerMeRowPrefab = null!;
    [FromTemplate] private Pattern<ChatServerCollectionRow> _chatServerOtherRowPrefab = null!;
    [FromTemplate] private Pattern<ChatServerCollectionRow> _chatServerSystemRowPrefab = null!;
    [FromTemplate] private Button _btnSend = null!;
    [FromTemplate] private Text _txtPrice = null!;
    [FromTemplate] private Field _inputMessage = null!;
    [FromTemplate] private List _scroller = null!;
    [FromTemplate] private Image _imgFlag = null!;

    /// <summary>What it shows.</summary>
    public ChatServerModel Model { get; } = new();

    /// <summary>Shows the flag of the player's server and its messages.</summary>
    public void GetDataAndLoadScrollChat()
    {
        // Invariant casing keeps the icon's name the same in each system language; Turkish rules,
        // for one, would turn "i" into a dotted capital.
        _imgFlag.Sprite = Assets.GetIcon(DataAdmin.ServerCode.ToUpperInvariant());
        Later(() => _scroller.ReloadData(1), LoadSeconds);
    }

    public int GetNumberOfCells(List list) => Model.chatServers.Count;

    public float GetCellViewSize(List list, int dataIndex) => List.Auto;

    public Component? GetCellView(List list, int dataIndex, int cellIndex)
    {
        var message = Model.chatServers[dataIndex];
        // Kinds other than Me and Other share the system pattern, including those for which the
        // row's SetData sets no text.
        var row = list.GetCellView(message.rowChatServerType switch
        {
            RowChatServerType.Me => _chatServerMeRowPrefab,
            RowChatServerType.Other => _chatServerOtherRowPrefab,
            _ => _chatServerSystemRowPrefab,
        });
        row.SetData(message, Admin);
        return row;
    }

    protected override void OnCreate()
    {
        _scroller.Owner = this;
        // Read once at creation, so a later change of gemsCost doesn't reach the label.
        _txtPrice.Value = Model.gemsCost.ToString("N0", CultureInfo.CurrentCulture);
        _btnSend.Clicked += () =>
        {
            if (_inputMessage.Value == "")
                Notices.Show("ENTER_MESSAGE", 1.5f);
        };
    }
}
