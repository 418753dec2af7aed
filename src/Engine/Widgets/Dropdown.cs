using SkiaSharp;

namespace Duskhollow.Engine;

/// <summary>Shows what is chosen; pressed, it opens a list of all there is.</summary>
public sealed class Dropdown : Component
{
    [FromTemplate] private Button openBtn = null!;
    [FromTemplate] private Text captionTxt = null!;
    [FromTemplate] private SceneObject listObj = null!;
    [FromTemplate] private List list = null!;
    [FromTemplate] private Pattern<Button> itemPrefab = null!;

    private IReadOnlyList<string> options = [];
    private int value;
    private float room;

    /// <summary>What can be chosen, in words or keys of the text table. New ones begin with the first.</summary>
    public IReadOnlyList<string> Options
    {
        get => options;
        set
        {
            options = value;
            Choose(0);
        }
    }

    /// <summary>Number of the chosen option. Setting it tells everybody who listens.</summary>
    public int Value
    {
        get => value;
        set
        {
            if (this.value == value)
                return;
            Choose(value);
            Changed?.Invoke(this.value);
        }
    }

    /// <summary>The words that show what is chosen.</summary>
    public Text Caption => captionTxt;

    public bool IsOpen => listObj.ActiveSelf;

    /// <summary>Another option was chosen.</summary>
    public event Action<int>? Changed;

    /// <summary>Chooses an option without telling anybody.</summary>
    public void Choose(int number)
    {
        value = Math.Clamp(number, 0, Math.Max(0, options.Count - 1));
        if (value < options.Count)
            captionTxt.Value = options[value];
    }

    public void Open()
    {
        if (IsOpen || options.Count == 0)
            return;
        listObj.SetActive(true);
        Game.Current.Keyboard.Listen(Key.Escape, this, () =>
        {
            Close();
            return true;
        });
        list.Show(options, Fill, itemPrefab);
        list.JumpToDataIndex(value, 0.5f, 0.5f);
        Fit();
    }

    public void Close()
    {
        listObj.SetActive(false);
        Game.Current.Keyboard.Forget(this);
    }

    protected override void OnCreate() => openBtn.Clicked += () =>
    {
        if (IsOpen)
            Close();
        else
            Open();
    };

    protected override void Tick()
    {
        var pointer = Game.Current.Pointer;
        if (IsOpen && pointer.WentDown && !listObj.Box!.Contains(pointer.PressedAt) && !openBtn.Contains(pointer.PressedAt))
            Close();
    }

    protected override void OnDeactivated() => Close();

    private void Fill(Button row, string option)
    {
        var number = row.Object.Get<CellView>()!.DataIndex;
        row.Object.Find<Text>(inactive: true)!.Value = option;
        row.SetState("chosen", number == value);
        row.ClearClicked();
        row.Clicked += () =>
        {
            Close();
            Value = number;
        };
    }

    // a few options need less room; a list that opens upwards keeps its foot
    private void Fit()
    {
        var box = listObj.Box!;
        var now = box.Height;
        room = Math.Max(room, now);
        var high = Math.Min(room, list.Length + now - list.View);
        box.Height = high;
        box.Shift = new SKPoint(0, box.Frame.Top - box.Shift.Y < 0 ? room - high : 0);
    }
}
