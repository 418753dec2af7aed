/*
 * Two buttons that keep a callback given through SetData and can show a mark for news. TabButton
 * subscribes on creation and passes its id along; ShopButton subscribes on its first SetData.
 * TabClicked and Clicked press the Button itself.
 */
namespace Duskhollow;

/// <summary>A tab with a mark for news, which tells its id when it is pressed.</summary>
public sealed class TabButton : Component
{
    [FromTemplate(Optional = true)] private SceneObject? _notifyObj;
    [FromTemplate(Optional = true)] private Text? _btnTxt;

    private Action<string>? _onTabClicked;

    public string TabId { get; private set; } = "";

    public void SetData(string tabId, string tabName, bool isShowNotify, Action<string>? clickedCB)
    {
        ShowNotify(isShowNotify);
        TabId = tabId;
        SetTabName(tabName);
        _onTabClicked = clickedCB;
    }

    /// <summary>Presses it from code.</summary>
    public void TabClicked() => Object.Get<Button>()!.Click();

    public void ShowNotify(bool isShowNotify) => _notifyObj?.SetActive(isShowNotify);

    public void SetTabName(string tabName)
    {
        if (_btnTxt is not null)
            _btnTxt.Value = tabName;
    }

    /// <summary>
    /// Reads callback and id at the moment of the click, so a later SetData takes effect without
    /// subscribing again.
    /// </summary>
    protected override void OnCreate() => Object.Get<Button>()!.Clicked += () => _onTabClicked?.Invoke(TabId);
}

/// <summary>A button that opens a shop, with a mark for news.</summary>
public class ShopButton : Component
{
    [FromTemplate] private Button _btn = null!;
    [FromTemplate] private SceneObject _notificationObj = null!;

    private Action? _onClicked;
    private bool _isNotifyOffOnClick;

    public void SetData(Action onClicked, bool isShowNotify, bool isNotifyOffOnClick)
    {
        // Subscribes only while no callback is stored, so a second SetData swaps the callback and
        // one click doesn't run OpenShop twice.
        if (_onClicked is null)
            _btn.Clicked += OpenShop;
        _onClicked = onClicked;
        _isNotifyOffOnClick = isNotifyOffOnClick;
        ShowNotify(isShowNotify);
    }

    public void OpenShop()
    {
        // The mark goes off first, so a callback that turns it on again has the last word.
        if (_isNotifyOffOnClick)
            ShowNotify(false);
        _onClicked?.Invoke();
    }

    /// <summary>Presses it from code.</summary>
    public void Clicked() => _btn.Click();

    public void ShowNotify(bool isShowNotify) => _notificationObj.SetActive(isShowNotify);
}
