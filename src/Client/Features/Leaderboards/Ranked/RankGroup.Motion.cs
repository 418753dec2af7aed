/*
 * Moves the emblem and its stars when the points change. UpdateRankUI draws the old rank and
 * starts Change, which fills or empties the old stars where needed, swaps the emblem if the tier
 * differs, and ends in SetUIRank for the new rank. SetUIRank comes back here through DOFxScale to
 * light the final stars. Steps wait for each other through callbacks that set a local flag.
 * Running tweens are collected by Keep, so that DisableAction can end them when the object is
 * deactivated.
 */
using System.Numerics;
using SkiaSharp;

namespace Duskhollow;

// Stars come and go, and tiers change.
public sealed partial class RankGroup
{
    private const float VanishScale = 3;

    [FromTemplate] private Image _lightFx = null!;
    [FromTemplate] private Box _lightContainer = null!;
    [FromTemplate] private Box _posHigh = null!;
    [FromTemplate(Optional = true)] private float _fadeTime = 0.25f;
    [FromTemplate(Optional = true)] private float _bigTime = 0.1f;
    [FromTemplate(Optional = true)] private float _normalTime = 0.1f;
    [FromTemplate(Optional = true)] private float _smallScale = 0.5f;
    [FromTemplate(Optional = true)] private float _bigScale = 1.5f;
    [FromTemplate(Optional = true)] private float _lightFadeTime = 0.5f;
    [FromTemplate(Optional = true)] private float _lightStartScale = 0.5f;
    [FromTemplate(Optional = true)] private float _timeStarScale = 1;
    [FromTemplate(Optional = true)] private float _startStartScale = 2;
    [FromTemplate(Optional = true)] private Vector3 _rotateStar = new(0, 0, 360);
    [FromTemplate(Optional = true)] private float _scaleDownSize = 0.5f;
    [FromTemplate(Optional = true)] private float _scaleUpSize = 1.5f;
    [FromTemplate(Optional = true)] private float _speedHigh = 0.5f;
    [FromTemplate(Optional = true)] private float _speedLow = 0.5f;
    [FromTemplate(Optional = true)] private float _delay = 0.5f;

    /// <summary>
    /// Holds the tweens for DisableAction, which is the one place that empties it.
    /// </summary>
    private readonly List<Tween> _lsSequence = [];

    /// <summary>Lights so many stars, or lets them fly in or vanish.</summary>
    public void DOFxScale(List<SceneObject> lsStar, bool needFxUp, bool needFxDown, int updatePoint, Action? finishAction)
    {
        // Up wins if both flags are set. Only this animated branch runs finishAction, so a caller
        // that waits for it must set one of the flags.
        if (needFxUp || needFxDown)
        {
            Start(async routine =>
            {
                await routine.Seconds(0.5f);
                await (needFxUp ? FlyIn(routine, lsStar, updatePoint) : Vanish(routine, lsStar, updatePoint));
                finishAction?.Invoke();
            });
            return;
        }

        for (var i = 0; i < lsStar.Count; i++)
        {
            lsStar[i].Box!.Scale = new SKPoint(1, 1);
            // With an updatePoint of 3 the stars 0 to 2 are lit; zero or less lights none.
            lsStar[i].SetActive(i < updatePoint);
        }
    }

    /// <summary>The emblem of another tier takes the place of the old one.</summary>
    public void ChangeRank(RankType newRank, Action? finishAction, bool needStarFx)
    {
        _hideRankBtn.Object.SetActive(false);
        _rankIcon.StopTweens();
        Keep(_rankIcon.FadeTo(0, _fadeTime).After(1).Then(() => Keep(_rankIcon.FadeTo(1, _bigTime))));
        // Runs beside the fade above with the same delay and length, so the sprite is swapped when
        // the old emblem is small and faded out. The emblem then grows past its size and settles
        // at 1, and only then does finishAction run.
        Keep(_rankIcon.ScaleTo(_smallScale, _fadeTime).After(1).Then(() =>
        {
            if (needStarFx)
                DoStarFx();
            _rankIcon.Sprite = GetIconRank(newRank.ToString());
            Keep(_rankIcon.ScaleTo(_bigScale, _bigTime).Then(() => Keep(_rankIcon.ScaleTo(1, _normalTime).Then(() => finishAction?.Invoke()))));
        }));
    }

    private void DoStarFx()
    {
        _lightContainer.Object.SetActive(true);
        _lightContainer.Scale = new SKPoint(_lightStartScale, _lightStartScale);
        _lightFx.Alpha = 0;
        Keep(_lightContainer.ScaleTo(1, _lightFadeTime / 2));
        Keep(_lightFx.FadeTo(1, _lightFadeTime / 2).Then(() => Keep(_lightFx.FadeTo(0, _bigTime).Then(() => _lightContainer.Object.SetActive(false)))));
    }

    private void DisableAction()
    {
        // Makes a request that still waits for rank data outdated, so it can't draw or start
        // motion afterwards.
        request.Next();
        foreach (var tween in _lsSequence)
            tween.Kill();
        _lsSequence.Clear();
        _rankIcon.StopTweens();
        // A tween killed halfway would leave the emblem faded or at the wrong size for the next
        // showing.
        _rankIcon.Alpha = 1;
        _rankIcon.Scale = new SKPoint(1, 1);
    }

    private Tween Keep(Tween tween)
    {
        _lsSequence.Add(tween);
        return tween;
    }

    // from the old rank to the new one, each step after the one before
    private async Task Change(Routine routine, Rank.OtherRank old, Rank.OtherRank now, bool up, bool isShowBg)
    {
        await routine.Seconds(1);
        var (stars, _) = Stars(old.rank);
        // Tiers above veteran show a number instead of a row of stars, so there is nothing to fill
        // or empty.
        var shining = old.rank <= RankType.veteran;
        if (now.rank == old.rank)
        {
            Log.Info($"{TAG} UpdateRankUI", up ? "Up Star Rank" : "Down Star Rank");
            var another = shining && now.sub_rank != old.sub_rank;
            if (another)
                await Shine(routine, stars, up);
            // Within one sub-rank only the difference moves. Into a higher one the row starts
            // empty and the new stars fly in; into a lower one it starts full and the surplus
            // vanishes.
            SetUIRank(now, up, shining && !up, null, another && up, another && !up, true, isShowBg);
            return;
        }

        // Going up with a full row skips this step, as no star is left to fly in.
        if (shining && (!up || (int)old.sub_rank_point != stars.Count))
            await Shine(routine, stars, up);
        var changed = false;
        ChangeRank(now.rank, () => changed = true, up);
        await routine.Until(() => changed);
        // This last step also saves the new rank, because needSave is true.
        SetUIRank(now, up, !up, null, up, !up, true, isShowBg);
    }

    // all stars of the old rank fill up or go out
    private async Task Shine(Routine routine, List<SceneObject> stars, bool up)
    {
        var done = false;
        DOFxScale(stars, up, !up, up ? stars.Count : 0, () => done = true);
        await routine.Until(() => done);
    }

    private async Task FlyIn(Routine routine, List<SceneObject> stars, int count)
    {
        Tween? last = null;
        var built = 0;
        foreach (var star in stars.Take(count).Where(static star => !star.ActiveSelf))
            last = Keep(Flight(star, _delay * built++));
        // The last flight has the longest delay and the same length as the others, so waiting for
        // it covers them all.
        if (last is not null)
            await routine.For(last);
    }

    // out of the emblem, up, down to its place, and a pulse
    private Sequence Flight(SceneObject star, float delay)
    {
        var box = star.Box!;
        var spark = star.Children.FirstOrDefault();
        star.SetActive(true);
        spark?.SetActive(true);
        // Cleared before the position is read, so that place is the star's own spot and not where
        // an earlier flight stopped.
        box.Shift = default;
        var place = box.WorldPosition;
        box.WorldPosition = _rankIcon.WorldPosition;
        // Zero size keeps the star out of sight until its delay is over.
        box.Scale = default;
        box.Turn = 0;
        var flight = new Sequence(box);
        flight.Wait(delay);
        flight.Call(() => box.Scale = new SKPoint(_startStartScale, _startStartScale));
        flight.Append(box.ScaleTo(1, _timeStarScale)).Join(box.TurnTo(_rotateStar.Z, _timeStarScale));
        flight.Append(box.WorldTo(_posHigh.WorldPosition, _speedHigh)).Append(box.WorldTo(place, _speedLow));
        // Three pulses of half _timeStarScale each, ending at 1 so that the star rests at normal
        // size.
        foreach (var size in (float[])[_scaleDownSize, _scaleUpSize, 1])
            flight.Append(box.ScaleTo(size, _timeStarScale / 2));
        flight.Then(() => spark?.SetActive(false));
        return flight;
    }

    private async Task Vanish(Routine routine, List<SceneObject> stars, int count)
    {
        // Goes from the last star to the first, one after another: with five lit and a count of 2,
        // the stars 4, 3 and 2 vanish.
        for (var i = stars.Count - 1; i >= Math.Max(count, 0); i--)
        {
            if (!stars[i].ActiveSelf)
                continue;
            var box = stars[i].Box!;
            box.Scale = new SKPoint(1, 1);
            Keep(box.FadeTo(0, _timeStarScale));
            await routine.For(Keep(box.ScaleTo(VanishScale, _timeStarScale)));
            stars[i].SetActive(false);
            // Restored only after the star is off, so it doesn't flash up, and the next showing
            // finds it opaque and at normal size.
            box.Alpha = 1;
            box.Scale = new SKPoint(1, 1);
        }
    }
}
