/*
 * Offers two currencies and passes the chosen one to the menu that it loads in place of itself.
 */
namespace Duskhollow;

/// <summary>Asks whether to bet gold or gems, and leads to the table.</summary>
public sealed class ChooseQBTModePopup : BasePopup
{
    [FromTemplate] private Button _btnGemMode = null!;
    [FromTemplate] private Button _btnGoldMode = null!;

    protected override void OnCreate()
    {
        base.OnCreate();
        _btnGemMode.Clicked += () => Enter(QBTManager.Gems);
        _btnGoldMode.Clicked += () => Enter(QBTManager.Gold);
    }

    private void Enter(string playCurrency)
    {
        // A second tap while the popup closes would otherwise load a second menu. Without a
        // container the popup stays open.
        if (IsClosing || UtilityUI.LowPopupContainerTf is not { } container)
            return;
        Hide();
        var menu = Assets.LoadSceneObject(Constant.PATH_QBT_MENU, container);
        menu.Get<QBTMenuController>()!.SetData(playCurrency);
    }
}
