namespace Duskhollow;

/// <summary>Changes the screen behind a cover. A screen is a template; one of them is there at a time.</summary>
public class SceneLoaderAsync : Component
{
    private const string TAG = nameof(SceneLoaderAsync);

    /// <summary>After so long the screen before isn't missed any more, and after so long again what popups have left.</summary>
    private const float RestSeconds = 1;
    private const float RestEvery = 20;

    /// <summary>Who hasn't touched anything for so long doesn't notice when the game stands still for a moment.</summary>
    private const double StillSeconds = 2;

    /// <summary>So long a screen may take to draw its pictures, before it shows without them.</summary>
    private const float PaintSeconds = 1.5f;

    /// <summary>The very first start has to draw everything, perhaps on a busy machine, and shows meanwhile that it is at work.</summary>
    private const float FirstPaintSeconds = 8;

    // hides the screen from the eye, but not from the painter
    private const float AlmostClosed = 0.99f;

    [FromTemplate(Optional = true)] private float showLoadingAnimDuration = 0.05f;
    [FromTemplate(Optional = true)] private float hideLoadingAnimDuration = 0.3f;

    private readonly Queue<Func<Routine, Task>> changes = [];
    private SceneObject? oldScene;
    private bool changing;
    private int rests;
    private bool tidy;

    /// <summary>Hides everything while a screen changes.</summary>
    public Box? loadingCG { get; set; }

    /// <summary>The picture of the start, which hides the screens until the player is in.</summary>
    public SceneObject? SplashScreen { get; set; }

    /// <summary>Goes to another screen.</summary>
    /// <param name="nameScene">Its template.</param>
    /// <param name="cbLoadSceneComplete">When it is there; the cover is still fading then.</param>
    /// <param name="cbInLoadingBlack">While nothing can be seen.</param>
    public void LoadScene(string nameScene, Action? cbLoadSceneComplete = null, Action? cbInLoadingBlack = null) =>
        Change(routine => LoadScenesInOrder(routine, nameScene, cbLoadSceneComplete, cbInLoadingBlack));

    /// <summary>Shows the first screen, which needs no cover: the picture of the start is there.</summary>
    public virtual void LoadNormalScene(string nameScene) => Change(routine => LoadSceneProgress(routine, nameScene, SplashScreen?.Box, null));

    // one after the other: of two screens that load at once, one would stay for good
    private void Change(Func<Routine, Task> change)
    {
        changes.Enqueue(change);
        if (!changing)
            Start(WorkOff);
    }

    private async Task WorkOff(Routine routine)
    {
        changing = true;
        try
        {
            while (changes.TryDequeue(out var change))
                await change(routine);
        }
        finally
        {
            changing = false;
        }
    }

    private async Task LoadScenesInOrder(Routine routine, string nameScene, Action? cbLoadSceneComplete, Action? cbInLoadingBlack)
    {
        // tidying up after the last screen would slow the next one down
        Cancel(Rest);
        // the loading screen comes behind the picture of the start, as the log-in before it has
        var cover = nameScene == Constant.SCENE_LOADING ? SplashScreen?.Box : loadingCG;
        if (cover is not null)
        {
            cover.Object.SetActive(true);
            // it may still be fading out
            cover.StopTweens();
            // opaque from the start: the old screen is destroyed below, and a cover that fades in would show the empty window
            cover.Alpha = 1;
            cover.FadeTo(1, showLoadingAnimDuration).Then(() => cbInLoadingBlack?.Invoke());
        }

        if (oldScene.Exists())
            oldScene.DestroyNow();
        Popups.ForgetClosed();
        // while the cover comes, there is time for what the screen needs first
        Content.Current.Templates.ReadAhead(nameScene);
        await routine.Seconds(showLoadingAnimDuration);
        await LoadSceneProgress(routine, nameScene, cover, cbLoadSceneComplete);
    }

    private async Task LoadSceneProgress(Routine routine, string sceneName, Box? cover, Action? cbComplete)
    {
        Log.Info(TAG, "Loading " + sceneName);
        try
        {
            // a popup pops in; a screen that grew behind the cover would only be drawn in two sizes
            oldScene = Assets.LoadSceneObject(sceneName, UtilityUI.canvasMainTf!, isAnimationScale: false);
        }
        catch (Exception error)
        {
            // a cover that stays black would be the end of the game
            Log.Error(TAG, $"{sceneName} can't be shown: {error.Message}");
            Reveal();
            Popups.ShowPopupTryAgain(Utilities.GetLocalize("TRY_AGAIN"), () => LoadScene(sceneName, cbComplete));
            return;
        }

        if (cover is not null)
            await Paint(routine, cover, sceneName == Constant.SCENE_LOGIN ? FirstPaintSeconds : PaintSeconds);
        Reveal();
        rests = 0;
        tidy = false;
        Cancel(Rest);
        Repeat(Rest, RestSeconds, RestEvery);
        try
        {
            cbComplete?.Invoke();
        }
        catch (Exception error)
        {
            // the screen is there, and the next one may be waiting
            Log.Exception(TAG, error);
        }
    }

    // keeps the cover until the screen's pictures are there: the first time they have to be drawn, and later to be read from the disk
    private static async Task Paint(Routine routine, Box cover, float patience)
    {
        var art = Content.Current.Art;
        var start = Game.Current.Real.Time;
        // behind a closed cover nothing is drawn, so it opens a little; a frame later, as its own fade may just set its last value
        await routine.NextFrame();
        cover.Alpha = AlmostClosed;
        // in its first frame a screen takes on the looks of the season, and in the second it asks for all its pictures
        await routine.NextFrame();
        await routine.NextFrame();
        while (art.Busy && Game.Current.Real.Time - start < patience)
            await routine.NextFrame();
    }

    // the screen before has left much behind that nobody needs
    private void Rest()
    {
        var inMatch = Screens.IsSceneGame();
        // by the second time all that the change of screens has left is gone, and a match needs the machine for itself
        if (++rests > 1 && inMatch)
            Cancel(Rest);
        Popups.ForgetClosed();
        Content.Current.Art.ForgetUnseen();
        var thorough = rests > 1 && !inMatch && !tidy && Game.Current.Idle > StillSeconds;
        if (thorough)
        {
            tidy = true;
            Typesetter.Forget();
            Content.Current.Templates.Forget();
        }

        Memory.GiveBack(thorough);
    }

    private void Reveal()
    {
        foreach (var cover in new[] { loadingCG, SplashScreen?.Box })
            if (cover is { Object.Active: true })
                cover.FadeTo(0, hideLoadingAnimDuration).Then(() => cover.Object.SetActive(false));
    }
}
