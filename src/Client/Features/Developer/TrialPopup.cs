namespace Duskhollow;

/// <summary>A stage on which developers try something again and again: a button for each try, and below it what came of them.</summary>
public sealed class TrialPopup : BasePopup
{
    private const int LinesKept = 40;

    [FromTemplate] private Box _stage = null!;
    [FromTemplate] private SceneObject _buttons = null!;
    [FromTemplate] private Pattern<Button> _btnTry = null!;
    [FromTemplate] private Text _txtTold = null!;

    private readonly List<string> told = [];

    /// <summary>Where something can be shown. It is there only for those who use it.</summary>
    public Box Stage
    {
        get
        {
            _stage.Object.SetActive(true);
            return _stage;
        }
    }

    public static TrialPopup Open() => Popups.ShowPopup<TrialPopup>(UtilityUI.canvasOverlayTf!);

    public void Offer(string name, Action attempt)
    {
        var button = _btnTry.Copy(_buttons);
        button.Caption = name;
        button.Clicked += attempt;
    }

    /// <summary>Tells what happened, newest first. Late news for a closed popup is nobody's.</summary>
    public void Tell(string line)
    {
        if (!this.Exists())
            return;
        told.Insert(0, line);
        if (told.Count > LinesKept)
            told.RemoveAt(LinesKept);
        _txtTold.Value = string.Join('\n', told);
    }
}
