namespace Duskhollow;

/// <summary>A button that turns a spinner after each press until its work is done, but at least for a moment, and can't be pressed meanwhile.</summary>
public sealed class ButtonWithLoadingAnimation : Component
{
    [FromTemplate] private Image _imgBtnIcon = null!;
    [FromTemplate] private SceneObject _goLoading = null!;
    [FromTemplate(Optional = true)] private float _delayTime = 3;

    private Func<Task> _onBtnClicked = static () => Task.CompletedTask;

    public void Setup(Func<Task> onBtnClicked) => _onBtnClicked = onBtnClicked;

    public void SetButtonState(bool isFetching)
    {
        Object.Get<Button>()!.Interactable = !isFetching;
        _imgBtnIcon.Object.SetActive(!isFetching);
        _goLoading.SetActive(isFetching);
    }

    protected override void OnCreate() => Object.Get<Button>()!.Clicked += async () =>
    {
        SetButtonState(true);
        await Task.WhenAll(Game.Current.Main.Delay(TimeSpan.FromSeconds(_delayTime)), _onBtnClicked());
        if (this.Exists())
            SetButtonState(false);
    };
}
