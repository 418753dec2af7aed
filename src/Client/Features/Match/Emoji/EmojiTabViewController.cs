/*
 * Shows emoji as a scrolling list of headings and rows, and tells others which one was picked.
 * SetData flattens the recent emoji and the groups from the settings into one list, and the
 * scroller asks GetCellView for a heading or a row per entry. A tapped cell posts SendEmojiSignal;
 * the page hears it, updates the recent ones and marks its rows as outdated. They are rebuilt at
 * the next activation, and the recent ones are stored when the page is destroyed.
 * IngameEmojiController stands apart and only animates an emoji that appears.
 */
namespace Duskhollow;

/// <summary>The page of emoji: those used lately, then all groups, four in a row.</summary>
public sealed class EmojiTabViewController : Component, IListOwner
{
    private const int MAX_CELL_VIEW_PER_ROW = 4;
    private const string RECENT_USED_GROUP_NAME = "recently_used";
    private const string RoleEmoji = "EmojiRole";

    [FromTemplate] private List _scroller = null!;
    [FromTemplate] private Pattern<EmojiRowViewController> _emojiRowView = null!;
    [FromTemplate] private Pattern<EmojiGroupRowViewController> _emojiGroupRowView = null!;

    /// <summary>
    /// An entry with null emoji is a heading; any other entry is one row of at most four.
    /// </summary>
    private readonly List<(string Group, EmojiInfo[]? Emoji)> _lsDataSource = [];
    private readonly EmojiIngameSetting setting = GlobalData.Get<EmojiIngameSetting>() ?? new();
    private List<EmojiInfo> recent = [];
    /// <summary>
    /// It starts as true so that the first activation fills the list.
    /// </summary>
    private bool _isDirty = true;

    public int GetNumberOfCells(List list) => _lsDataSource.Count;

    public float GetCellViewSize(List list, int dataIndex) => List.Auto;

    public Component? GetCellView(List list, int dataIndex, int cellIndex)
    {
        var (group, emoji) = _lsDataSource[dataIndex];
        if (emoji is null)
        {
            var heading = list.GetCellView(_emojiGroupRowView);
            heading.SetData(group);
            return heading;
        }

        var row = list.GetCellView(_emojiRowView);
        row.SetData(emoji);
        return row;
    }

    protected override void OnCreate()
    {
        // A stored text that yields null gives an empty list, so the page then opens without a
        // recent group.
        recent = Utilities.DeserializeObject<List<EmojiInfo>>(DataManager.GetString(SaveTag.RecentUsedEmoji, "[]")) ?? [];
        this.RegisterListener<SendEmojiSignal>(OnSendEmojiSignal);
    }

    protected override void OnActivated() => SetData();

    protected override void OnDestroyed() => DataManager.SetString(SaveTag.RecentUsedEmoji, Utilities.SerializeObject(recent));

    /// <summary>
    /// Stands in when the setting allows fewer than one recent emoji.
    /// </summary>
    private const int UsualRecent = 6;

    /// <summary>Puts an emoji in front of those used lately.</summary>
    internal static List<EmojiInfo> Use(IEnumerable<EmojiInfo> recent, EmojiInfo emoji, int most) =>
        [.. recent.Where(known => known != emoji).Prepend(emoji).Take(most < 1 ? UsualRecent : most)];

    private void SetData()
    {
        // A pick only sets the flag, so the rows don't change places while the page stays open.
        if (!_isDirty)
            return;
        _isDirty = false;
        _lsDataSource.Clear();
        // Without recent emoji their heading is left out too.
        if (recent.Count > 0)
            Add(RECENT_USED_GROUP_NAME, recent);
        foreach (var (group, ids) in setting.dictEmoji)
            Add(group, ids.Select(id => new EmojiInfo(id, group)));
        _scroller.Owner = this;
        _scroller.ReloadData();
    }

    private void Add(string group, IEnumerable<EmojiInfo> emoji)
    {
        _lsDataSource.Add((group, null));
        // Ten emoji become rows of 4, 4 and 2. A group without emoji leaves just its heading.
        _lsDataSource.AddRange(emoji.Chunk(MAX_CELL_VIEW_PER_ROW).Select(row => (group, (EmojiInfo[]?)row)));
    }

    private void OnSendEmojiSignal(SendEmojiSignal signal)
    {
        // Emoji with this part in their id are sent like the others but don't enter the recent
        // ones.
        if (signal.emojiInfo.emojiId.Contains(RoleEmoji, StringComparison.Ordinal))
            return;
        // Emoji are equal when their ids are, whatever their group. With A, B, C and a limit of 3,
        // picking B gives B, A, C, and picking D gives D, A, B.
        recent = Use(recent, signal.emojiInfo, setting.maxRecentEmoji);
        _isDirty = true;
    }
}

/// <summary>The name of a group of emoji.</summary>
public sealed class EmojiGroupRowViewController : CellView
{
    [FromTemplate] private Text _txtGroupName = null!;

    public void SetData(string groupName) => _txtGroupName.Value = Utilities.GetLocalize(groupName);
}

/// <summary>Some emoji side by side.</summary>
public sealed class EmojiRowViewController : CellView
{
    [FromTemplate] private EmojiCellViewController[] _lsEmojiCellView = null!;

    public void SetData(EmojiInfo[] emoji)
    {
        for (var i = 0; i < _lsEmojiCellView.Length; i++)
        {
            // Cells are switched on as well as off, because a row can be filled again with a
            // different number of emoji. A row of two leaves the first two cells on.
            _lsEmojiCellView[i].Object.SetActive(i < emoji.Length);
            if (i < emoji.Length)
                _lsEmojiCellView[i].SetData(emoji[i]);
        }
    }
}

/// <summary>An emoji that can be sent.</summary>
public sealed class EmojiCellViewController : Component
{
    [FromTemplate] private Button _btnSendEmoji = null!;
    [FromTemplate] private Image _imgEmoji = null!;

    private EmojiInfo? _emojiInfo;

    public void SetData(EmojiInfo emoji)
    {
        _emojiInfo = emoji;
        _imgEmoji.Sprite = Assets.GetIcon(emoji.emojiId);
    }

    protected override void OnCreate() => _btnSendEmoji.Clicked += () =>
    {
        if (_emojiInfo is not null)
            this.PostEvent(new SendEmojiSignal(_emojiInfo));
    };
}

/// <summary>Lets an emoji pop up over a seat.</summary>
public class IngameEmojiController : Component
{
    private const float Seconds = 0.3f;
    private const float SmallScale = 0.8f;

    [FromTemplate(Optional = true)] private bool _isAnimationScale = true;

    protected override void OnFirstFrame() => ShowAnimation(OnAnimationFinished);

    protected virtual void OnAnimationFinished()
    {
    }

    protected virtual void ShowAnimation(Action cbFinished)
    {
        if (!_isAnimationScale || Object.Box is not { } box)
        {
            // Without scaling the callback still runs, at once, so an override of
            // OnAnimationFinished can count on it.
            cbFinished();
            return;
        }

        // The emoji starts at 0.8 of its size and reaches full size after 0.3 seconds; OutBack
        // carries it a little beyond 1 before it settles.
        box.Scale = new(SmallScale, SmallScale);
        box.ScaleTo(1, Seconds).Ease(Ease.OutBack).Then(cbFinished);
    }
}
