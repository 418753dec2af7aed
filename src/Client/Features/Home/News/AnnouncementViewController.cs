using SkiaSharp;

namespace Duskhollow;

/// <summary>One line that slides in over the menu, stays a while and fades away.</summary>
public sealed class AnnouncementViewController : Component
{
    private const float FadeSeconds = 1;

    [FromTemplate] private Box _canvasGroup = null!;
    [FromTemplate] private Box _rtContent = null!;
    [FromTemplate] private Box _rtEndPoint = null!;
    [FromTemplate] private Text _txtDesc = null!;
    [FromTemplate(Optional = true)] private float _animationDuration = 2;
    [FromTemplate(Optional = true)] private float _timeToDestroy = 7;

    public void SetData(string desc, float animationDuration, float timeToDestroy)
    {
        _txtDesc.Value = desc;
        _animationDuration = animationDuration;
        _timeToDestroy = timeToDestroy;
    }

    // on other tabs it would lie over buttons, and over what the player writes to his clan
    protected override void Tick() => _rtContent.Object.SetActive(Screens.IsCurrentScreen(ScreenGame.Home));

    protected override void OnFirstFrame() => Start(async routine =>
    {
        await routine.EndOfFrame();
        _rtContent.ShiftTo(new SKPoint(_rtEndPoint.WorldPosition.X - _rtContent.WorldPosition.X, 0), _animationDuration);
        _canvasGroup.FadeTo(0, FadeSeconds).After(_timeToDestroy).Ease(Ease.Linear).Then(() => Object.Destroy());
    });
}
