/*
 * Edits the stored quick phrases through a field for new ones and a row for each phrase. Every
 * change goes the same way: the working list is altered, SaveQuickChat tries to store it, and
 * ReloadScroller reads the storage again and binds the rows anew. The rows call back with the
 * index they were last given, so they have to be bound again after each change.
 */
namespace Duskhollow;

/// <summary>Lets the player write phrases, order them and throw them away.</summary>
public sealed class QuickChatController : Component
{
    private const int _maxCharQuickChat = 100;

    [FromTemplate] private Field _ipNewRow = null!;
    [FromTemplate] private Button _btnAddNewRow = null!;
    [FromTemplate] private List _scrollView = null!;
    [FromTemplate] private Pattern<QuickChatRow> _quickChatRow = null!;

    private List<string> _lsQuickChat = [];

    public void AddNewRowClicked()
    {
        var phrase = _ipNewRow.Value.Trim();
        // The length is tested after trimming. Text that is empty or longer than 100 characters is
        // ignored and stays in the field.
        if (phrase.Length is 0 or > _maxCharQuickChat)
            return;
        // A new phrase goes on top. If saving is refused, the reload inside SaveQuickChat drops it
        // from the list again.
        _lsQuickChat.Insert(0, phrase);
        if (SaveQuickChat())
            _ipNewRow.Value = "";
    }

    public void RemoveQuickChat(int index)
    {
        // Removing the last phrase stores an empty text, which Load answers with the phrases that
        // the game proposes.
        _lsQuickChat.RemoveAt(index);
        SaveQuickChat();
    }

    public void MoveUpQuickChat(int index)
    {
        if (index <= 0)
            return;
        (_lsQuickChat[index], _lsQuickChat[index - 1]) = (_lsQuickChat[index - 1], _lsQuickChat[index]);
        SaveQuickChat();
    }

    protected override void OnCreate()
    {
        _btnAddNewRow.Clicked += AddNewRowClicked;
        _ipNewRow.Submitted += _ => AddNewRowClicked();
    }

    protected override void OnActivated() => ReloadScroller();

    private bool SaveQuickChat()
    {
        var saved = QuickChatPhrases.Save(_lsQuickChat);
        if (saved)
            Object.Above<QuickChatManager>()?.LoadUIQuickChatCell();
        else
            Notices.Show("maximum_added_row_chat");
        // This also runs after a refusal, so the list shows what is stored and not the rejected
        // change.
        ReloadScroller();
        return saved;
    }

    private void ReloadScroller()
    {
        _lsQuickChat = QuickChatPhrases.Load();
        _scrollView.Show(Enumerable.Range(0, _lsQuickChat.Count).ToList(), (row, index) => row.SetData(_lsQuickChat[index], index, this), _quickChatRow);
    }
}

/// <summary>A phrase in the list where they are written.</summary>
public sealed class QuickChatRow : Component
{
    [FromTemplate] private Text _txtQuickChat = null!;
    [FromTemplate] private Button _btnRemove = null!;
    [FromTemplate] private Button _btnMoveUp = null!;

    private QuickChatController? list;
    private int _index;

    public void SetData(string quickChat, int index, QuickChatController list)
    {
        (_index, this.list) = (index, list);
        _txtQuickChat.Value = Markup.Literal(quickChat);
        _btnMoveUp.Interactable = index > 0;
    }

    protected override void OnCreate()
    {
        _btnRemove.Clicked += () => list?.RemoveQuickChat(_index);
        _btnMoveUp.Clicked += () => list?.MoveUpQuickChat(_index);
    }
}
