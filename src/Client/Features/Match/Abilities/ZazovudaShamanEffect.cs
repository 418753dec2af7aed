namespace Duskhollow;

/// <summary>The shaman's curse on a seat: it burns whoever looks into this player.</summary>
public sealed class ZazovudaShamanEffect : Component
{
    [FromTemplate] private string _firstSprite = "";
    [FromTemplate] private Image _effectImg = null!;
    [FromTemplate] private Effect _effectAnim = null!;
    [FromTemplate] private SceneObject _msgTop = null!;
    [FromTemplate] private SceneObject _msgDown = null!;
    [FromTemplate] private Button _btnCloseMsgDown = null!;
    [FromTemplate] private Button _btnCloseMsgUp = null!;

    private int _burnTime;

    /// <summary>The number that the seat shows.</summary>
    public int SeatIndex { get; set; }

    /// <summary>Somebody has looked. The effect brings its sound along.</summary>
    public void Burn()
    {
        _effectAnim.Play(_burnTime == 0 ? "First" : "Second");
        _burnTime++;

        // below the last row there may be no room
        var grid = GameWorld.Instance.inGameController;
        var last = SeatIndex > (grid.GetNbRow() - 1) * grid.GetNbColumn();
        _msgTop.SetActive(last);
        _msgDown.SetActive(!last);
    }

    protected override void OnCreate()
    {
        _btnCloseMsgDown.Clicked += HideMessages;
        _btnCloseMsgUp.Clicked += HideMessages;
    }

    protected override void OnActivated()
    {
        _effectAnim.Play("Default");
        HideMessages();
        _effectImg.Sprite = _firstSprite;
        _burnTime = 0;
    }

    private void HideMessages()
    {
        _msgTop.SetActive(false);
        _msgDown.SetActive(false);
    }
}
