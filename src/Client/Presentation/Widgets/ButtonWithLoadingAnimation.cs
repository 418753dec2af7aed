namespace Duskhollow;

/// <summary>A button that turns a spinner for a moment after each press and can't be pressed meanwhile.</summary>
public sealed class ButtonWithLoadingAnimation : Component
{
    [FromTemplate] private Image _imgBtnIcon = null!;
    [FromTemplate] private SceneObject _goLoading = null!;
    [FromTemplate(Optional = true)] private float _delayTime = 3;

    private Action? _onBtnClicked;

    public void Setup(Action onBtnClicked) => _onBtnClicked = onBtnClicked;

    public void SetButtonState(bool isFetching)
    {
        Object.Get<Button>()!.Interactable = !isFetching;
        _imgBtnIcon.Object.SetActive(!isFetching);
        _goLoading.SetActive(isFetching);
    }

    protected override void OnCreate() => Object.Get<Button>()!.Clicked += () =>
    {
        SetButtonState(true);
        Later(() => SetButtonState(false), _delayTime);
        _onBtnClicked?.Invoke();
    };
}
