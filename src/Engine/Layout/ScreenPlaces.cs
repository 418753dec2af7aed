using SkiaSharp;

namespace Duskhollow.Engine;

/// <summary>Where on the screen an element stands, and where in it a point of the screen lies.</summary>
public static class ScreenPlaces
{
    private static float ScreenHeight => Game.Current.Root.Box!.Frame.Height;

    extension(Box box)
    {
        /// <summary>From this element's own points to those of the one around it.</summary>
        internal SKMatrix Matrix() => box.Within(SKMatrix.Identity);

        /// <summary>From this element's own points to where those of the one around it lead.</summary>
        internal SKMatrix Within(in SKMatrix around)
        {
            var at = box.Frame.Location;
            if (box.Outer is { } outer && !box.Pinned)
                at += outer.ContentOffset;
            if (box.Follow != 0)
                at.X += Game.Current.Parallax.Shift(box.Follow);
            var place = Shifted(around, at);
            if (box.Moving is { } moving)
                place = place.PreConcat(moving.Matrix);
            var (scale, turn) = (box.Stance.VisibleScale, box.Stance.VisibleTurn);
            float across = scale.X * box.Zoom, down = scale.Y * box.Zoom;
            if (across == 1 && down == 1 && turn == 0)
                return place;
            var middle = box.Middle;
            place = Shifted(place, middle);
            if (turn != 0)
            {
                var (sin, cos) = MathF.SinCos(turn * MathF.PI / 180);
                (place.ScaleX, place.SkewX) = (place.ScaleX * cos + place.SkewX * sin, place.SkewX * cos - place.ScaleX * sin);
                (place.SkewY, place.ScaleY) = (place.SkewY * cos + place.ScaleY * sin, place.ScaleY * cos - place.SkewY * sin);
            }

            place.ScaleX *= across;
            place.SkewY *= across;
            place.SkewX *= down;
            place.ScaleY *= down;
            return Shifted(place, new SKPoint(-middle.X, -middle.Y));
        }

        /// <summary>A point of this element on the screen, both from the upper left.</summary>
        public SKPoint ToScreen(SKPoint point)
        {
            Game.Current.LayoutNow();
            for (var at = box; at is not null; at = at.Outer)
                point = at.Matrix().MapPoint(point);
            return point;
        }

        /// <summary>A point of the screen within this element, both from the upper left.</summary>
        public SKPoint FromScreen(SKPoint point)
        {
            Game.Current.LayoutNow();
            if (box.Outer is { } outer)
                point = outer.FromScreen(point);
            return box.Matrix().TryInvert(out var back) ? back.MapPoint(point) : point;
        }

        /// <summary>Whether a point of the screen, from the upper left, lies on the element.</summary>
        public bool Contains(SKPoint screen)
        {
            var at = box.FromScreen(screen);
            return at.X >= 0 && at.Y >= 0 && at.X < box.Frame.Width && at.Y < box.Frame.Height;
        }

        /// <summary>Brings the upper left corner to a point of the screen.</summary>
        public void MoveTo(SKPoint screen)
        {
            var now = box.ToScreen(default);
            box.Shift += box.Outer is { } outer ? outer.FromScreen(screen) - outer.FromScreen(now) : screen - now;
        }

        /// <summary>The pivot on the screen, from the lower left.</summary>
        public SKPoint WorldPosition
        {
            get
            {
                // what has just appeared has no middle yet
                Game.Current.LayoutNow();
                return ToWorld(box.ToScreen(box.Middle));
            }

            set
            {
                var to = ToWorld(value);
                if (box.Outer is { } outer)
                    to = outer.FromScreen(to) - (box.Pinned ? default : outer.ContentOffset);
                box.Shift += to - box.Frame.Location - box.Middle;
            }
        }

        /// <summary>The corners on the screen, from the lower left, clockwise.</summary>
        public SKPoint[] WorldCorners()
        {
            return [Corner(0, 1), Corner(0, 0), Corner(1, 0), Corner(1, 1)];

            SKPoint Corner(int right, int down) => ToWorld(box.ToScreen(new SKPoint(right * box.Size.Width, down * box.Size.Height)));
        }
    }

    private static SKMatrix Shifted(SKMatrix matrix, SKPoint way)
    {
        matrix.TransX += matrix.ScaleX * way.X + matrix.SkewX * way.Y;
        matrix.TransY += matrix.SkewY * way.X + matrix.ScaleY * way.Y;
        return matrix;
    }

    extension(Box)
    {
        /// <summary>A point of the screen, given from the upper left, as code of the game counts: from the lower left; or the other way round.</summary>
        public static SKPoint ToWorld(SKPoint screen) => new(screen.X, ScreenHeight - screen.Y);
    }
}
