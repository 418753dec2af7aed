/*
 * Draws the moment of an effect's timeline that belongs to a number of elapsed seconds. The public
 * Draw notes owner, place and scale in fields; the private one walks the layers in their order and
 * hands each copy to Copy. From there it goes to Sprite for a picture, Guest for elements of the
 * screen, Particles for a swarm, or back to the private Draw for a piece. Place puts a layer's
 * keys on the canvas matrix, so Draw, Copy and Particles save the canvas before it and restore it
 * afterwards. The fields are overwritten by each public call, so two draws must not overlap on one
 * painter.
 */
using SkiaSharp;

namespace Duskhollow.Engine;

/// <summary>What lies over everything in a piece of an effect.</summary>
internal readonly record struct EffectShade(float Alpha, SKColor Tint);

/// <summary>Draws any moment of an effect. It keeps nothing between two moments.</summary>
internal sealed class EffectPainter
{
    /// <summary>
    /// Shared by all painters and kept for good, which is why Filter rounds the wash before it
    /// looks here.
    /// </summary>
    private static readonly Dictionary<(SKColor Tint, SKColor Wash), SKColorFilter> filters = [];
    /// <summary>
    /// Reused for each picture: Prepare and the blend mode have to be set anew before it draws, or
    /// the values of the last layer remain.
    /// </summary>
    private readonly SKPaint ink = new() { IsAntialias = true };
    private Effect effect = null!;
    private SKRect whole;
    private float unit;
    private float pixels;

    /// <param name="elapsed">Seconds since the start.</param>
    /// <param name="place">The whole place of the effect, in points of the drawing.</param>
    /// <param name="unit">How large a point of the drawing is there.</param>
    public void Draw(SKCanvas canvas, Effect owner, EffectTimeline timeline, float elapsed, EffectShade shade, SKRect place, float unit)
    {
        effect = owner;
        whole = place;
        this.unit = unit;
        var matrix = canvas.TotalMatrix;
        // The square root of the determinant is the mean scale, whatever the canvas is turned or
        // mirrored by: scales of 2 and 8 give 4. Sprite chooses the resolution of its pictures by
        // it.
        pixels = MathF.Sqrt(MathF.Abs(matrix.ScaleX * matrix.ScaleY - matrix.SkewX * matrix.SkewY));
        Draw(canvas, timeline, elapsed, shade);
    }

    private void Draw(SKCanvas canvas, EffectTimeline timeline, float elapsed, EffectShade shade)
    {
        // Folded into the loop: with one from 1 to 3, 5.5 seconds give 1 + (5.5 - 3) % 2 = 1.5.
        var time = timeline.Moment(elapsed);
        // A delay of 0.2 and a flight of 0.5 seconds land at 0.7.
        var landed = timeline.Throw is { } thrown && time >= thrown.Delay + thrown.Fly;
        var figure = timeline.Figure;
        foreach (var layer in timeline.Layers)
        {
            // a thing that has arrived isn't in the air any more
            if (landed && layer.On != EffectHold.Finish && layer.Particles is null)
                continue;
            // what repeats runs on while the rest of the timeline goes back to the beginning of its loop
            var seconds = layer.Repeats ? elapsed : time;
            if (seconds < layer.Start)
                continue;
            // The skips above have to stay before this line, so that each Save meets its Restore.
            canvas.Save();
            if (layer.Stretch is { } edges)
                canvas.Concat(Stretched(timeline.Size, edges));
            if (layer.Clip is { } clip)
                canvas.ClipRect(clip, antialias: true);
            var own = shade;
            // Clipped before the figure's keys reach the matrix, so the clip doesn't move along
            // with them.
            if (figure is not null && (layer == figure || layer.On == EffectHold.Figure))
                effect.ClipAsFigure(canvas);
            if (figure is not null && layer.On == EffectHold.Figure)
            {
                // Turning and scaling happen round the foot; the shift back by the same point lets
                // the layer go on counting from the drawing's origin.
                var at = timeline.Foot ?? default;
                Place(canvas, figure, time, at);
                canvas.Translate(-at.X, -at.Y);
                canvas.Concat(effect.FollowFigure());
                own = own with { Alpha = own.Alpha * (figure.Keys.Alpha?.At(time, Ease.Linear) ?? 1) };
            }

            // With a step of 0.1 seconds the third copy is 0.2 younger than the first. One that
            // hasn't begun has a negative age, and Copy leaves it out.
            if (own.Alpha > 0)
                for (var i = 0; i < layer.Count; i++)
                    Copy(canvas, timeline, layer, i, seconds - layer.Start - i * layer.Each.Start, own);
            canvas.Restore();
        }
    }

    // from the drawing to the whole place, whose upper and lower edges keep their size
    private SKMatrix Stretched(SKSize size, EffectRange edges)
    {
        var (top, bottom) = (edges.From / unit, edges.To / unit);
        var down = (whole.Height - top - bottom) / (size.Height - edges.From - edges.To);
        return SKMatrix.CreateScaleTranslation(whole.Width / size.Width, down, whole.Left, whole.Top + top - edges.From * down);
    }

    private void Copy(SKCanvas canvas, EffectTimeline timeline, EffectLayer layer, int number, float age, EffectShade shade)
    {
        if (age < 0)
            return;
        // Folded before the end is checked, so the end counts in each round: a repeat of 2 and an
        // end of 0.5 show the first half second of every two.
        if (layer.Repeat > 0)
            age %= layer.Repeat;
        if (age > layer.End)
            return;
        if (layer.Particles is { } particles)
        {
            Particles(canvas, layer, particles, age, shade);
            return;
        }

        // the figure stays when the rest fades
        var alpha = (layer.Fills == "@figure" ? 1 : shade.Alpha) * Math.Clamp(layer.Keys.Alpha?.At(age, Ease.Linear) ?? 1, 0, 1);
        if (alpha <= 0)
            return;
        // Comes before Place, so the layer's own turn and scale don't change the distance between
        // copies.
        canvas.Save();
        canvas.Translate(number * layer.Each.X, number * layer.Each.Y);
        // the figure and its copies turn round the point where it stands
        var at = layer.At ?? (layer.Fills is "@figure" or "@copy" ? timeline.Foot : null) ?? default;
        Place(canvas, layer, age, at, number * layer.Each.Rotation);
        // Without a track there is no wash, even if the layer names a colour; with one, the track
        // replaces that colour's alpha.
        var wash = layer.Keys.Wash is { } track ? layer.Wash.WithAlpha((byte)(255 * Math.Clamp(track.At(age, Ease.Linear), 0, 1))) : default;
        var tint = Multiply(shade.Tint, layer.Tint);
        // A piece goes before what code fills in, and that before plain sprites. Those are a flip
        // book: at 0.1 seconds a picture, an age of 0.45 gives 4 % 3 = 1, the second of three.
        if (layer.Used is { } piece)
        {
            // Inside the piece, pictures need the resolution for this layer's largest size; the
            // layers after it need the old value back.
            var around = pixels;
            pixels *= layer.Largest;
            // Past its length a piece without a loop fades by itself: with a length of 1, an age
            // of 1.1 leaves 1 - 0.1 / 0.2 = 0.5.
            Draw(canvas, piece, age, new EffectShade(alpha * piece.Strength(age), tint));
            pixels = around;
        }
        else if (layer.Fills is "@figure" or "@copy" or "@text")
            Guest(canvas, layer, timeline.Foot ?? default, at, alpha, tint, wash);
        else if (layer.Fills is not null)
            Sprite(canvas, layer, effect.PictureOf(layer.Fills) ?? layer.Usual, alpha, tint, wash);
        else
            Sprite(canvas, layer, layer.Sprite[(int)(age / layer.Frame) % layer.Sprite.Length], alpha, tint, wash);
        canvas.Restore();
    }

    /// <summary>
    /// Each particle's state follows from its age alone. With a repeat of 1, a life of 2.5 and 3.2
    /// seconds since its first birth, it is drawn at the ages 0.2, 1.2 and 2.2. The age never
    /// exceeds the time since that birth, so no earlier rounds are made up at the start.
    /// </summary>
    private void Particles(SKCanvas canvas, EffectLayer layer, EffectParticles particles, float age, EffectShade shade)
    {
        var tint = Multiply(shade.Tint, layer.Tint);
        var at = layer.At ?? default;
        for (var i = 0; i < particles.All.Length; i++)
        {
            ref readonly var one = ref particles.All[i];
            var lived = age - one.Birth;
            if (lived < 0)
                continue;
            // of those that are born again and again, the last one may not be gone yet
            if (particles.Repeat > 0)
                for (var before = lived % particles.Repeat; before <= Math.Min(one.Life, lived); before += particles.Repeat)
                    One(in one, before);
            else if (lived <= one.Life)
                One(in one, lived);

            void One(in EffectParticles.Particle particle, float seconds)
            {
                // Keys of a particle layer run over the share of its life, from 0 to 1, not over
                // seconds: half a second of a life of 2 reads them at 0.25.
                var share = seconds / particle.Life;
                var alpha = shade.Alpha * Math.Clamp(layer.Keys.Alpha?.At(share, Ease.Linear) ?? 1, 0, 1);
                if (alpha <= 0)
                    return;
                var place = particles.Place(in particle, seconds);
                canvas.Save();
                canvas.Translate(place.X, place.Y);
                Place(canvas, layer, share, at, particle.Turn + particle.Spin * seconds);
                canvas.Scale(particle.Size);
                // Dealt out by number, so a particle keeps its picture as long as it lives.
                Sprite(canvas, layer, layer.Sprite[i % layer.Sprite.Length], alpha, tint, default);
                canvas.Restore();
            }
        }
    }

    // moves, turns and scales, in this order
    private static void Place(SKCanvas canvas, EffectLayer layer, float age, SKPoint at, float turn = 0)
    {
        var keys = layer.Keys;
        // A missing track adds 0 to place and turn, and multiplies the scales by 1.
        canvas.Translate(at.X + (keys.X?.At(age, layer.Ease) ?? 0), at.Y + (keys.Y?.At(age, layer.Ease) ?? 0));
        turn += layer.Rotation + (keys.Rotation?.At(age, layer.Ease) ?? 0);
        if (turn != 0)
            canvas.RotateDegrees(turn);
        var scale = layer.Scale * (keys.Scale?.At(age, layer.Ease) ?? 1);
        // A negative width mirrors the layer about the point it was just moved to.
        canvas.Scale(scale * (keys.ScaleX?.At(age, layer.Ease) ?? 1) * (layer.Flip ? -1 : 1), scale * (keys.ScaleY?.At(age, layer.Ease) ?? 1));
    }

    private void Sprite(SKCanvas canvas, EffectLayer layer, string? name, float alpha, SKColor tint, SKColor wash)
    {
        // Without a name, a known size or a picture nothing is drawn, and no spot is noted.
        if (name is null || Content.Current.Sprites.Size(name) is not { } size || Content.Current.Art.Near(name, pixels * layer.Largest) is not { } picture)
            return;
        if (layer.Cover)
            size = whole.Size;
        Prepare(alpha, tint, wash);
        ink.BlendMode = layer.Blend == EffectBlend.Add ? SKBlendMode.Plus : SKBlendMode.SrcOver;
        // The pivot is a share of the size and lands on the origin: 0.5 and 0.5 put a sprite of
        // 100 by 40 at -50, -20.
        var place = SKRect.Create(-size.Width * layer.Pivot.X, -size.Height * layer.Pivot.Y, size.Width, size.Height);
        // The upright box round the sprite after all moves and turns, in the canvas's own pixels.
        effect.Recording.Spots?.Add(canvas.TotalMatrix.MapRect(place));
        canvas.DrawImage(picture, place, new SKSamplingOptions(SKFilterMode.Linear), ink);
    }

    // the figure, a picture of it, or a text: they are elements of the screen
    private void Guest(SKCanvas canvas, EffectLayer layer, SKPoint foot, SKPoint at, float alpha, SKColor tint, SKColor wash)
    {
        // With no list there, Sprite notes no spots for the layers that follow, either.
        effect.Recording.Spots = null;
        // An element may consist of many drawings. In a layer of its own it is faded and coloured
        // once as a whole, so overlapping parts don't show through each other.
        var layered = alpha < 1 || tint != SKColors.White || wash.Alpha > 0;
        if (layered)
        {
            Prepare(alpha, tint, wash);
            ink.BlendMode = SKBlendMode.SrcOver;
            canvas.SaveLayer(ink);
        }

        if (layer.Fills == "@text")
        {
            // its size is that of the element
            canvas.Scale(1 / layer.Scale);
            canvas.Translate(-at.X, -at.Y);
            effect.DrawTexts(canvas, layer.Usual);
        }
        else
        {
            // Place has moved the origin to the layer's point; this puts the foot of the figure
            // there.
            canvas.Translate(-foot.X, -foot.Y);
            effect.DrawFigure(canvas);
        }

        if (layered)
            canvas.Restore();
    }

    private void Prepare(float alpha, SKColor tint, SKColor wash)
    {
        // The alpha has to lie between 0 and 1 to fit the byte; for an image the ink's colour
        // counts only by its alpha.
        ink.Color = SKColors.White.WithAlpha((byte)MathF.Round(255 * alpha));
        ink.ColorFilter = Filter(tint, wash);
    }

    // few steps of each colour will do, and then they can be kept
    private static SKColorFilter? Filter(SKColor tint, SKColor wash)
    {
        // Drops the lowest three bits, which leaves 32 steps: 255 becomes 248, and anything below
        // 8 is no wash at all.
        wash = wash.WithAlpha((byte)(wash.Alpha & 0xF8));
        if (tint == SKColors.White && wash.Alpha == 0)
            return null;
        if (filters.TryGetValue((tint, wash), out var known))
            return known;
        var multiply = SKColorFilter.CreateBlendMode(tint, SKBlendMode.Modulate);
        var mix = SKColorFilter.CreateBlendMode(wash, SKBlendMode.SrcATop);
        // The composed filter multiplies first and washes the result, so the tint doesn't darken
        // the wash.
        return filters[(tint, wash)] = wash.Alpha == 0 ? multiply : tint == SKColors.White ? mix : SKColorFilter.CreateCompose(mix, multiply);
    }

    /// <summary>
    /// White leaves the other colour exactly as it is; otherwise the channels are rounded down, as
    /// 128 * 128 / 255 = 64.
    /// </summary>
    private static SKColor Multiply(SKColor a, SKColor b) =>
        a == SKColors.White ? b
        : b == SKColors.White ? a
        : new SKColor((byte)(a.Red * b.Red / 255), (byte)(a.Green * b.Green / 255), (byte)(a.Blue * b.Blue / 255), (byte)(a.Alpha * b.Alpha / 255));
}
