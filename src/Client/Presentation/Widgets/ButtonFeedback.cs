using SkiaSharp;

namespace Duskhollow;

/// <summary>Lets every pressed button give way and sound. What a button does itself comes first: one that plays a sound of its own gets no other.</summary>
public sealed class ButtonFeedback : Component
{
    /// <summary>Wider ones would seem to jump.</summary>
    private const float Wide = 500;

    private AUDIOLIST? tap;
    private int heard;

    protected override void OnActivated() => Game.Current.ButtonClicked += Answer;

    protected override void OnDeactivated() => Game.Current.ButtonClicked -= Answer;

    protected override void LateTick()
    {
        if (tap is { } sound && heard == Sounds.Played)
            Sounds.PlaySound(sound);
        tap = null;
    }

    private void Answer(Button button)
    {
        tap = button.Style.Split(' ').Contains("close") ? AUDIOLIST.btn_close : AUDIOLIST.btn_tap;
        heard = Sounds.Played;

        // it is still moving, or has another size on purpose
        if (button.Scale != new SKPoint(1, 1))
            return;
        if (button.Frame.Width > Wide)
            Utilities.FxButtonPressSmall(null, button, false);
        else
            Utilities.FxButtonPress(null, button, false);
    }
}
