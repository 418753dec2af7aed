using SkiaSharp;

namespace Duskhollow;

/// <summary>A hand that shows where to tap.</summary>
public sealed class HandTutorialViewer : Component
{
    private const float TIME_PER_HAND_PRESS = 2;
    private const float PopSeconds = 0.5f;
    private const float MoveSeconds = 1;

    [FromTemplate] private Image _handIcon = null!;

    private Sequence? _sequence;

    /// <summary>Goes round several places until it is stopped.</summary>
    public void HandMoveLoopingToPosition(Box start, params IReadOnlyList<Box> positions)
    {
        if (positions.Count == 0)
            return;
        var places = positions.Select(PlaceWithin).ToList();
        Appear(start, PopSeconds);
        Box.PositionTo(places[0], MoveSeconds).Then(() =>
        {
            _sequence = new Sequence(Box);
            for (var i = 0; i < places.Count; i++)
                _sequence.Append(Box.PositionTo(places[i], i == 0 ? MoveSeconds : TIME_PER_HAND_PRESS));
            _sequence.Append(Box.PositionTo(places[0], TIME_PER_HAND_PRESS)).Loop();
        });
    }

    public void StopHandFx()
    {
        _sequence?.Kill();
        Box.StopTweens();
        Object.SetActive(false);
    }

    /// <summary>Points at something until it is stopped.</summary>
    public void SetHandPosition(Box target, Action? onDone = null) => Appear(target, MoveSeconds, onDone);

    public void SetHandAngle(float degrees) => _handIcon.Turn = degrees;

    // the finger's tip is at the upper left of the picture
    private static SKPoint PlaceOn(Box target)
    {
        var size = target.Size;
        var middle = target.ToScreen(new(size.Width / 2, size.Height / 2));
        return Box.ToWorld(new(middle.X + 40, middle.Y + 60));
    }

    // the window may grow while the hand goes round, and its page moves then
    private SKPoint PlaceWithin(Box target)
    {
        Box.WorldPosition = PlaceOn(target);
        return Box.Position;
    }

    private void Appear(Box target, float seconds, Action? onDone = null)
    {
        StopHandFx();
        Object.SetActive(true);
        Box.WorldPosition = PlaceOn(target);
        TutorialEffectManager.ShowPopupFx(_handIcon, seconds, Ease.OutElastic, onDone);
    }
}
