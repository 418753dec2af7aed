using SkiaSharp;

namespace Duskhollow.Engine;

/// <summary>Whether the player can see an element and use it.</summary>
public static class Sight
{
    extension(Box box)
    {
        /// <summary>Whether this and everything around it can be used.</summary>
        public bool Usable
        {
            get
            {
                for (var at = box; at is not null; at = at.Outer)
                    if (!at.Interactable || at.DeafUntil > Game.Current.Real.Time)
                        return false;
                return true;
            }
        }

        /// <summary>Whether something else lies over it, such as a popup. It may have to be scrolled into sight.</summary>
        public bool Overlaid
        {
            get
            {
                var at = box.ToScreen(new SKPoint(box.Frame.Width / 2, box.Frame.Height / 2));
                var around = box;
                for (var outer = box.Outer; outer is not null; outer = outer.Outer)
                    if (outer is Scroll { TooLong: true })
                    {
                        var inside = outer.FromScreen(at);
                        at = outer.ToScreen(new SKPoint(Math.Clamp(inside.X, 1, outer.Frame.Width - 1), Math.Clamp(inside.Y, 1, outer.Frame.Height - 1)));
                        around = outer;
                    }

                // what has been moved out of the window can't be seen either
                return !Game.Current.Root.Box!.Contains(at) || (Game.Current.Pointer.ElementAt(at) is { } top && HitTest.IsAbove(top, around));
            }
        }

        /// <summary>Whether neither it nor anything around it has faded out or lets the pointer through.</summary>
        internal bool InSight
        {
            get
            {
                for (var at = box; at is not null; at = at.Outer)
                    if (at is { Stance.VisibleAlpha: <= 0 } or { BlocksPointer: false })
                        return false;
                return true;
            }
        }

        /// <summary>Everything around it that scrolls brings it into sight.</summary>
        internal void Reveal()
        {
            for (var outer = box.Outer; outer is not null; outer = outer.Outer)
                (outer as Scroll)?.Reveal(box);
        }
    }
}
