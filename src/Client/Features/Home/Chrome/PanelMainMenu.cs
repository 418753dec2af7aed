/*
 * Folds and unfolds the two side columns and slides the shelf in and out. Each column belongs to a
 * Fold, which animates the height, turns the arrow and saves its state under its own key; the
 * shelf's state is kept in _isExtentMax and isn't saved. OnCreate builds the folds, and the first
 * frame restores them and decides which arrows and dots are needed. Code that adds or removes
 * buttons has to call UpdateContentSize afterwards.
 */
using SkiaSharp;

namespace Duskhollow;

/// <summary>The columns of buttons at both sides of home, which fold up, and the shelf under the three dots.</summary>
public sealed class PanelMainMenu : Component
{
    private const float ShelfWidth = 163;
    private const float FoldSeconds = 0.4f;
    private const float FadeSeconds = 0.2f;
    /// <summary>
    /// The limit is still without an arrow: an open column with three visible buttons hides it, one
    /// with four shows it.
    /// </summary>
    private const int Few = 3;

    [FromTemplate] private Button _leftBtn = null!;
    [FromTemplate] private Button _rightBtn = null!;
    [FromTemplate] private Button _extentBtn = null!;
    [FromTemplate] private Button _closeExtentBtn = null!;
    [FromTemplate] private Box _extentRect = null!;
    [FromTemplate] private Box _extentCg = null!;
    [FromTemplate] private Box _tfLeftPanel = null!;
    [FromTemplate] private Box _tfRightPanel = null!;
    [FromTemplate(Optional = true)] private float _leftHeightMin = 192;
    [FromTemplate(Optional = true)] private float _rightHeightMin = 192;

    private Fold left = null!;
    private Fold right = null!;
    private bool _isExtentMax;

    public void LeftClicked() => left.Switch();

    public void RightClicked() => right.Switch();

    /// <summary>Lets the shelf slide out, or back in.</summary>
    public void ExtentClicked()
    {
        // buttons may come or go while it slides
        var open = _isExtentMax = !_isExtentMax;
        _extentRect.SizeTo(new SKSize(ShelfWidth, open ? _extentCg.Height : 0), FoldSeconds).Ease(open ? Ease.InOutQuint : Ease.OutQuint);
        // Sets the value the fade starts from, so a tap in the middle of an earlier fade begins
        // from a known end.
        _extentCg.Alpha = open ? 0 : 1;
        _extentCg.FadeTo(open ? 1 : 0, FadeSeconds).After(open ? 0 : 0.05f);
        _extentBtn.Object.SetActive(!open);
        _closeExtentBtn.Object.SetActive(open);
    }

    public void OpenShelf()
    {
        if (!_isExtentMax)
            ExtentClicked();
    }

    /// <summary>Tells whether it was open.</summary>
    public bool CloseShelf()
    {
        if (!_isExtentMax)
            return false;
        ExtentClicked();
        return true;
    }

    /// <summary>Buttons have come or gone.</summary>
    public void UpdateContentSize()
    {
        left.Measure();
        right.Measure();
        // While the shelf is out, the closing button stands in for the dots, so they must stay
        // hidden. Otherwise they show only if the shelf holds a visible button.
        if (!_isExtentMax)
            _extentBtn.Object.SetActive(_extentCg.Object.Children.Any(static child => child.ActiveSelf));
    }

    /// <summary>Unfolds both columns, so that every button can be seen.</summary>
    public void ExpandAllPanels()
    {
        right.Open();
        left.Open();
    }

    protected override void OnCreate()
    {
        left = new Fold(_tfLeftPanel, _leftBtn, _leftHeightMin, SaveTag.extentLeft);
        right = new Fold(_tfRightPanel, _rightBtn, _rightHeightMin, SaveTag.extentRight);
        _leftBtn.Clicked += LeftClicked;
        _rightBtn.Clicked += RightClicked;
        // Escape gets the returned bool, which is false when there was no open shelf to close.
        Game.Current.Keyboard.Listen(Key.Escape, this, CloseShelf);
    }

    protected override void OnFirstFrame()
    {
        left.Restore();
        right.Restore();
        UpdateContentSize();
    }

    /// <summary>One column, with the arrow that folds it. Folded, it shows its first button and nothing else.</summary>
    private sealed class Fold
    {
        private readonly Box column;
        private readonly Button arrow;
        private readonly float small;
        private readonly string key;
        /// <summary>
        /// Changes only when a slide has ended. A second tap during the 0.4 seconds still reads the
        /// old value and so aims for the same end, not back again.
        /// </summary>
        private bool open = true;

        public Fold(Box column, Button arrow, float small, string key)
        {
            (this.column, this.arrow, this.small, this.key) = (column, arrow, small, key);
            if (column is Scroll scroll)
                scroll.Scrolled += () =>
                {
                    // The folded height has room for the top only, so scrolling is undone at once.
                    // While folding, open is still true, which lets the animated scroll in Turn
                    // run undisturbed.
                    if (!open && scroll.ScrollPosition != 0)
                        scroll.ScrollPosition = 0;
                };
        }

        public void Restore()
        {
            // Without a saved value the column stays unfolded, as it was built. A restored fold
            // isn't saved again, since it came from there.
            if (!DataManager.GetBool(key, true))
                Turn(false, 0.1f, save: false);
        }

        // a few buttons need no folding, but a folded column needs its arrow
        public void Measure() => arrow.Object.SetActive(!open || column.Object.Children.Count(static child => child.ActiveSelf) > Few);

        public void Switch() => Turn(!open, FoldSeconds, save: true);

        public void Open()
        {
            if (!open)
                Switch();
        }

        private void Turn(bool wide, float seconds, bool save)
        {
            column.SetState("folded", !wide);
            if (!wide)
                (column as Scroll)?.ScrollTo(0, seconds);
            // The target height is worked out before the slide starts; everything in Then waits
            // until it has ended.
            column.SizeTo(new SKSize(column.Width, wide ? Unfolded() : small), seconds).Ease(Ease.OutBack).Then(() =>
            {
                open = wide;
                // Fits once more, because buttons may have come or gone since the target was
                // measured.
                if (wide)
                    column.FitContent();
                if (arrow.Object.Children.FirstOrDefault()?.Box is { } picture)
                    picture.Scale = new SKPoint(1, wide ? 1 : -1);
                // Has to follow the change of open, which it reads: a folded column keeps its
                // arrow even with a single button.
                Measure();
                if (save)
                    DataManager.SetBool(key, wide);
            });
        }

        /// <summary>
        /// Finds the full height by fitting the column for a moment, then puts the old size back so
        /// that the slide starts from where the column stands.
        /// </summary>
        private float Unfolded()
        {
            var now = column.Size;
            column.FitContent();
            var all = column.Height;
            column.Size = now;
            return all;
        }
    }
}
