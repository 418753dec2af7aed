using System.Globalization;

namespace Duskhollow;

/// <summary>A short advert of the village's own, in place of those that others would pay for. It can be left at any time, but only its end counts as seen.</summary>
public sealed class TestAdvert : Component
{
    private const int VideoSeconds = 5;
    private const int BreakSeconds = 3;

    private static int shown;

    [FromTemplate] private List<SceneObject> _goPictures = [];
    [FromTemplate] private Text _txtLeft = null!;
    [FromTemplate] private Bar _barLeft = null!;
    [FromTemplate] private Button _btnClose = null!;
    [FromTemplate] private Button _btnFinish = null!;

    private readonly TaskCompletionSource<bool> seen = new();
    private bool isOver;

    /// <summary>Lets the machine's adverts show these.</summary>
    public static void Install(IAdverts adverts)
    {
        if (adverts is LocalAdverts { Stage: null } local)
            local.Stage = Play;
    }

    /// <summary>Shows one, and tells whether it was seen to its end.</summary>
    private static Task<bool> Play(AdvertKind kind)
    {
        if (kind == AdvertKind.Banner || UtilityUI.canvasOutsideTf is not { } outside || Content.Current.Templates.Make(nameof(TestAdvert), outside.Object)?.Get<TestAdvert>() is not { } advert)
            return Task.FromResult(false);
        advert.Begin(kind == AdvertKind.RewardedVideo ? VideoSeconds : BreakSeconds);
        return advert.seen.Task;
    }

    protected override void OnCreate()
    {
        _btnClose.Clicked += Leave;
        _btnFinish.Clicked += Leave;
        Game.Current.Keyboard.Listen(Key.Escape, this, () =>
        {
            Leave();
            return true;
        });

        // a popup below would take it
        Game.Current.Keyboard.Listen(Key.Return, this, () =>
        {
            if (isOver)
                Leave();
            return true;
        });
    }

    protected override void OnDestroyed() => seen.TrySetResult(isOver);

    private void Begin(int seconds)
    {
        for (var i = 0; i < _goPictures.Count; i++)
            _goPictures[i].SetActive(i == shown % _goPictures.Count);
        shown++;
        _btnFinish.Object.SetActive(false);
        Start(async routine =>
        {
            for (var left = seconds; left > 0; left--)
            {
                _txtLeft.Value = left.ToString(CultureInfo.InvariantCulture);
                _barLeft.Amount = (float)left / seconds;
                await routine.Seconds(1);
            }

            isOver = true;
            _txtLeft.Object.SetActive(false);
            _barLeft.Object.SetActive(false);
            _btnClose.Object.SetActive(false);
            _btnFinish.Object.SetActive(true);
        });
    }

    private void Leave() => Object.Destroy();
}
