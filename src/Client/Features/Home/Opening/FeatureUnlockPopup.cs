/*
 * Presents newly opened features page by page. SetData stores the list and resets the index, Show
 * brings the first page, and each tap flies the picture to the feature's button, if there is one,
 * before the next page comes or the popup hides. SetData has to come before Show, with at least
 * one entry, since ShowFeature reads the list at the index straight away. _currentIndex and the
 * tap button's Interactable carry the state between taps: the button is off while a page is being
 * turned.
 */
namespace Duskhollow;

/// <summary>One feature to announce.</summary>
public sealed class FeatureUnlockData
{
    public Feature feature { get; init; }

    /// <summary>Its button, to which the picture flies.</summary>
    public Box? rtfFlyToAnimDest { get; init; }

    /// <summary>Empty for none.</summary>
    public string icon { get; init; } = "";
}

/// <summary>Announces what has opened with the player's level, one thing after the other.</summary>
public sealed class FeatureUnlockPopup : BasePopup
{
    /// <summary>
    /// These times stay below the one second that PlayMoveToDestination waits. A longer flight
    /// would end after the next page has come and hide that page's picture, as its last step
    /// switches the picture off.
    /// </summary>
    private const float FlySeconds = 0.6f;
    private const float ShrinkSeconds = 0.4f;
    private const float FadeSeconds = 0.2f;

    /// <summary>
    /// Keys for Utilities.GetLocalize. A feature that is missing here, such as GlobalChat, gets an
    /// empty description.
    /// </summary>
    private static readonly Dictionary<Feature, string> names = new()
    {
        [Feature.Event] = "EVENT",
        [Feature.EventSmall] = "event_small",
        [Feature.EventBig] = "event_big",
        [Feature.LuckySpin] = "Lucky Wheel",
        [Feature.RemoveAds] = "remove_ads",
        [Feature.FreeGemAds] = "watch_ads_feature",
        [Feature.Bag] = "bag",
        [Feature.Clan] = "Clan",
        [Feature.QBT] = "QBT_Txt",
        [Feature.Leaderboard] = "LEADERBOARD",
        [Feature.Rank] = "rank_match",
    };

    [FromTemplate] private Text _txtDesc = null!;
    [FromTemplate] private Box _boxRing = null!;
    [FromTemplate] private Box _boxWords = null!;
    [FromTemplate] private Image _imgFeatureIcon = null!;
    [FromTemplate] private Button _btnTapToContinue = null!;
    [FromTemplate] private Box _rectFxFlyEnd = null!;

    private List<FeatureUnlockData> _lsNewUnlockedFeature = [];
    private int _currentIndex;
    private Action<Feature>? _cbUnlock;

    /// <param name="cbUnlock">Called for each feature as soon as it shows.</param>
    public void SetData(List<FeatureUnlockData> features, Action<Feature>? cbUnlock)
    {
        _lsNewUnlockedFeature = features;
        _cbUnlock = cbUnlock;
        _currentIndex = 0;
    }

    public override void Show()
    {
        base.Show();
        ShowFeature();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        _btnTapToContinue.Clicked += BtnTapToContinue_OnClicked;
    }

    /// <summary>Escape turns the page, too: each piece of news is told, and shows where it is.</summary>
    protected override bool GoBack()
    {
        // With nothing to tell, or already closing, the base class decides. Otherwise Escape acts
        // as a tap, and while a page is being turned it has no effect.
        if (IsClosing || _lsNewUnlockedFeature.Count == 0)
            return base.GoBack();
        if (_btnTapToContinue.Interactable)
            _btnTapToContinue.Click();
        return true;
    }

    private static string GetLocalized(Feature feature) => names.TryGetValue(feature, out var key) ? Utilities.GetLocalize(key) : "";

    private void ShowFeature()
    {
        var page = _lsNewUnlockedFeature[_currentIndex];
        // Switched on as well as off, because the flight of the page before has left the picture
        // hidden.
        _imgFeatureIcon.Object.SetActive(page.icon != "");
        if (page.icon != "")
            _imgFeatureIcon.Sprite = Assets.GetIcon(page.icon);
        _txtDesc.Value = GetLocalized(page.feature);
        FadeAround(1);
        _cbUnlock?.Invoke(page.feature);
    }

    private void FadeAround(float alpha)
    {
        _boxRing.FadeTo(alpha, FadeSeconds);
        _boxWords.FadeTo(alpha, FadeSeconds);
    }

    private void BtnTapToContinue_OnClicked()
    {
        // Off before the routine starts, so that a second tap during the flight can't raise the
        // index twice. It comes on again just when another page follows.
        _btnTapToContinue.Interactable = false;
        Start(async routine =>
        {
            if (_lsNewUnlockedFeature[_currentIndex].rtfFlyToAnimDest is { } target && target.Exists())
                await PlayMoveToDestination(routine, target);
            // With 2 entries the first tap raises the index from 0 to 1 and shows the second page;
            // the next tap makes it 2, and the popup hides.
            if (++_currentIndex < _lsNewUnlockedFeature.Count)
            {
                ShowFeature();
                _btnTapToContinue.Interactable = true;
            }
            else
            {
                Hide();
            }
        });
    }

    private async Task PlayMoveToDestination(Routine routine, Box end)
    {
        FadeAround(0);
        // Shrinking and flying start together: the effect at the target appears after 0.4 seconds,
        // while the picture is still on its way until 0.6.
        _imgFeatureIcon.ScaleTo(0.4f, ShrinkSeconds).Then(() =>
        {
            _rectFxFlyEnd.WorldPosition = end.WorldPosition;
            _rectFxFlyEnd.Object.SetActive(true);
        });
        _imgFeatureIcon.WorldTo(end.WorldPosition, FlySeconds).Then(() =>
        {
            _imgFeatureIcon.Object.SetActive(false);
            // Undoes flight and shrinking while the picture is hidden, so the next page shows it
            // in its own place and at full size.
            _imgFeatureIcon.Shift = default;
            _imgFeatureIcon.Scale = new(1, 1);
        });
        await routine.Seconds(1);
        _rectFxFlyEnd.Object.SetActive(false);
    }
}
