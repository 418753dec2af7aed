/*
 * Leads through five slides, two of which want a choice. NextClick drives it all: it raises
 * stepTutorial, shows that slide alone, clears the figures' handlers and sets up what the slide
 * needs. On slides 2 and 3 it calls Ask, which hides the next button until a figure is tapped. The
 * villager bitten on slide 2 is kept in villagerDead, is buried on the way to slide 3 and cannot
 * be voted for there. Skipping, or going on from slide 5, unloads the popup.
 */
using SkiaSharp;

namespace Duskhollow;

/// <summary>The game in five slides: the player bites somebody by night and votes for somebody by day.</summary>
public sealed class TutorialPopup : Component
{
    private const float FadeSeconds = 1;
    private const float NoteSeconds = 1;

    [FromTemplate] private Button wolfBtn = null!;
    [FromTemplate] private Button villager1Btn = null!;
    [FromTemplate] private Button villager2Btn = null!;
    [FromTemplate] private Button villager3Btn = null!;
    [FromTemplate] private Button next1Btn = null!;
    [FromTemplate] private Button next2Btn = null!;
    [FromTemplate] private Button next3Btn = null!;
    [FromTemplate] private Button next4Btn = null!;
    [FromTemplate] private Button next5Btn = null!;
    [FromTemplate] private Button _btnSkip = null!;
    [FromTemplate] private SceneObject step1 = null!;
    [FromTemplate] private SceneObject step2 = null!;
    [FromTemplate] private SceneObject step3 = null!;
    [FromTemplate] private SceneObject step4 = null!;
    [FromTemplate] private SceneObject step5 = null!;
    [FromTemplate] private SceneObject des2 = null!;
    [FromTemplate] private SceneObject des3 = null!;
    [FromTemplate] private Box bgNight = null!;
    [FromTemplate] private Box bgDay = null!;
    [FromTemplate] private Image[] pages = null!;
    [FromTemplate] private SKColor pageViewColor;

    /// <summary>
    /// Number of the slide, counted from 1. It is 0 only until OnFirstFrame calls NextClick, which
    /// opens the first slide with the same steps as the others.
    /// </summary>
    private int stepTutorial;
    /// <summary>
    /// Set by the choice on slide 2. The button that buries him is hidden until then, so he is
    /// known when Bury needs him.
    /// </summary>
    private Button? villagerDead;

    /// <summary>What lies on a figure, by its place in it.</summary>
    private enum Mark
    {
        /// <summary>
        /// The values are indexes into the children of a figure, from 0 here to 4 for Figure. The
        /// order must match the figures' own, or Show switches the wrong part.
        /// </summary>
        TapHere,
        Vote,
        Bite,
        Grave,
        Figure,
    }

    private Button[] Villagers => [villager1Btn, villager2Btn, villager3Btn];

    private Button[] Everybody => [wolfBtn, .. Villagers];

    private SceneObject[] Steps => [step1, step2, step3, step4, step5];

    protected override void OnFirstFrame()
    {
        // The second next button is left out because it has more to do; in both loops it would go
        // on two slides at once.
        foreach (var next in (Button[])[next1Btn, next3Btn, next4Btn, next5Btn])
            next.Clicked += NextClick;
        next2Btn.Clicked += () =>
        {
            NextClick();
            Bury(villagerDead!);
        };
        _btnSkip.Clicked += SkipTutorialClicked;
        NextClick();
    }

    private static void Show(Button figure, Mark mark, bool shown) => figure.Object.Children[(int)mark].SetActive(shown);

    private static void Bury(Button villager)
    {
        Show(villager, Mark.Figure, false);
        Show(villager, Mark.Bite, false);
        Show(villager, Mark.Grave, true);
    }

    private void NextClick()
    {
        Sounds.PlaySound(AUDIOLIST.btn_tap);
        stepTutorial++;
        // Checked before the slides are touched: the step after 5 has no slide and ends the
        // lesson.
        if (stepTutorial > Steps.Length)
        {
            SkipTutorialClicked();
            return;
        }

        for (var i = 0; i < Steps.Length; i++)
        {
            // Slide 2 is entry 1. There must be a page mark for each slide, as pages is read with
            // the same index.
            Steps[i].SetActive(i == stepTutorial - 1);
            pages[i].Tint = i == stepTutorial - 1 ? SKColors.White : pageViewColor;
        }

        // Has to come before Ask adds its handlers. On slides without a question the figures thus
        // do nothing.
        RemoveAllListeners();
        switch (stepTutorial)
        {
            case 2:
                Ask(Villagers, des2, next2Btn, Mark.Bite);
                break;
            case 3:
                bgDay.FadeTo(1, FadeSeconds);
                bgNight.FadeTo(0, FadeSeconds);
                // Leaves the wolf and the two living villagers to choose from.
                Ask([.. Everybody.Where(figure => figure != villagerDead)], des3, next3Btn, Mark.Vote);
                break;
            case 4:
                // The votes are wiped before night falls again; the grave stays.
                foreach (var figure in Everybody)
                    Show(figure, Mark.Vote, false);
                bgDay.FadeTo(0, FadeSeconds);
                bgNight.FadeTo(1, FadeSeconds);
                break;
        }
    }

    /// <summary>Lets the player choose somebody; only then it goes on.</summary>
    private void Ask(Button[] figures, SceneObject note, Button next, Mark mark)
    {
        next.Object.SetActive(false);
        foreach (var figure in figures)
            figure.Clicked += () =>
            {
                Utilities.FxButtonPress(Sounds, figure);
                // Only one choice counts: the handlers go from all figures at once, so a second
                // tap does nothing.
                RemoveAllListeners();
                HideNoti();
                if (mark == Mark.Bite)
                    villagerDead = figure;
                Show(figure, mark, true);
                next.Object.SetActive(true);
            };
        // Kept because stepTutorial may have moved on when the second is over. A player who has
        // chosen but not gone on is known by the visible next button instead.
        var asked = stepTutorial;
        Later(() =>
        {
            // whoever was quicker needs no note
            if (stepTutorial != asked || next.Object.ActiveSelf)
                return;
            note.SetActive(true);
            foreach (var figure in figures)
                Show(figure, Mark.TapHere, true);
        }, NoteSeconds);
    }

    private void HideNoti()
    {
        des2.SetActive(false);
        des3.SetActive(false);
        foreach (var figure in Everybody)
            Show(figure, Mark.TapHere, false);
    }

    private void RemoveAllListeners()
    {
        foreach (var figure in Everybody)
            figure.ClearClicked();
    }

    private void SkipTutorialClicked() => Assets.UnloadSceneObject(Object);
}
