/*
 * Offers three days and passes the chosen one to the callback from SetData, then closes.
 */
namespace Duskhollow;

/// <summary>On which day the identity robber steals a new role.</summary>
public sealed class RobberChooseDayPopup : BasePopup
{
    private const int FirstDay = 2;

    [FromTemplate] private Button _btnOption1 = null!;
    [FromTemplate] private Button _btnOption2 = null!;
    [FromTemplate] private Button _btnOption3 = null!;

    private Action<int>? _cbChooseDay;

    public void SetData(Action<int> cbChooseDay) => _cbChooseDay = cbChooseDay;

    protected override void OnCreate()
    {
        base.OnCreate();
        // Index counts from 0, so the buttons stand for days 2, 3 and 4: the third gives 2 + 2 =
        // 4.
        foreach (var (number, button) in ((Button[])[_btnOption1, _btnOption2, _btnOption3]).Index())
        {
            button.Clicked += () =>
            {
                _cbChooseDay?.Invoke(FirstDay + number);
                Hide();
            };
        }
    }
}
