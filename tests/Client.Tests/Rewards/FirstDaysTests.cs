/*
 * Plays a new player's first steps against the village's service: the quest filled by a match, the
 * end of the newcomer days and the chat lesson. Matches and the account's age are changed directly
 * at the service, and the tests then wait until the game has taken the change over. The lesson is
 * played by pressing whatever button is usable, once a second.
 */
using System.Reflection;
using Duskhollow.Client.Tests.Session;
using Duskhollow.LocalService;
using Microsoft.Extensions.DependencyInjection;

namespace Duskhollow.Client.Tests.Rewards;

/// <summary>A new player's quests, and the lesson in the chat.</summary>
public sealed class FirstDaysTests : IDisposable
{
    private readonly SessionBed session = new();

    private TestBed Bed => session.Bed;

    public void Dispose() => session.Dispose();

    [Fact]
    public void A_first_match_fills_the_first_quest_whose_reward_is_taken_once()
    {
        session.Settle();
        session.See("_newcomerBtn");
        Bed.Until(() => Bed.Game.AtRest, "home is at rest");
        var me = SessionBed.Admin.playerData.playerId;
        // Books a won match at the service without playing one, which is enough to fill the quest.
        Task.Run(() => session.Village.GetRequiredService<IPlayers>().Pay(me, new MatchOutcome("m1", "TextMatch", Won: true, Drawn: false, Alive: true, Alone: false, Role: 16, Gang: 3, DateTimeOffset.UtcNow))).Wait();
        // Starts a read of the quests. The popup is opened after it has ended, so that it shows
        // the match.
        var read = Bed.Game.Root.Find<NewcomerEventController>()!.GetNewComerEventData();
        Bed.Until(() => read.IsCompleted, "the quests are read");
        Bed.Tap("_newcomerBtn");
        session.See("NewbieQuestPopup");
        Bed.Run(1);
        Save("quests");
        Bed.Tap("_btnPreview");
        session.See("SmallEventRewardPopup");
        Bed.Run(1);
        Assert.Equal("Gems", Bed.TextOf("_txtName"));
        Bed.Press(Key.Escape);
        Bed.Until(() => !Bed.Game.Shows("SmallEventRewardPopup"), "the closer look is over");
        // The match's gold must have arrived before the balance is noted, or the exact sum with
        // the quest's 300 would not come out.
        Bed.Until(static () => CurrencyManager.Instance.Quantity(Currency.GOLD) > 700, "the match's gold is counted");
        var gold = CurrencyManager.Instance.Quantity(Currency.GOLD);
        Bed.Tap("_claimBtn");
        session.See("SmallEventRewardPopup");
        Bed.Until(() => CurrencyManager.Instance.Quantity(Currency.GOLD) == gold + 300, "the gold has come");
        Bed.Run(1.5);
        Bed.Press(Key.Escape);
        Bed.Until(() => !Bed.Game.Shows("SmallEventRewardPopup"), "the reward is put away");
        Save("quests-taken");
        Assert.False(Bed.Game.Shows("_claimBtn"));
        Assert.Empty(Bed.Failures);
    }

    [Fact]
    public void The_way_to_the_first_days_goes_when_they_are_over()
    {
        session.Settle();
        session.See("_newcomerBtn");
        var (store, me) = (session.Village.GetRequiredService<Store>(), SessionBed.Admin.playerData.playerId);
        // Moves the account's birth 30 days back at the service. The game is asked to look
        // afterwards, so its answer already holds the change.
        Task.Run(() => store.Run(() => store.Find<Player>(me)!.Created -= TimeSpan.FromDays(30))).Wait();
        GameInstaller.Instance.GetManager<PlayerState>().Look("Day");
        Bed.Until(() => !Bed.Game.Shows("_newcomerBtn"), "the button goes");
    }

    [Fact]
    public void The_lesson_leads_through_a_short_match_into_a_real_one()
    {
        session.Settle();
        Bed.Until(() => Bed.Game.AtRest, "home is at rest");
        GameInstaller.Instance.GetManager<AssetsManager>().LoadSceneObject("AskForTutorial", UtilityUI.canvasOverlayTf!);
        Bed.Tap("playTutorial");
        session.See("HowToPlay");
        var answers = 0;
        // Gives up after 240 seconds, so a lesson that gets stuck fails at the check below the
        // loop.
        for (var seconds = 0; seconds < 240 && !Bed.Game.Shows("TutorialFirstGamePopup"); seconds++)
        {
            Bed.Run(1);
            if (seconds % 10 == 9)
                Save($"lesson-{seconds:000}");
            // At most one press a second, with answers before votes and votes before role buttons.
            // Only answers are counted.
            if (Press("objButton"))
                answers++;
            else if (!Press("btnVote"))
                Press("lsButtonShowRole[]");
        }

        session.See("TutorialFirstGamePopup");
        Assert.Equal(6, answers);
        Assert.Empty(Bed.Failures);

        bool Press(string name)
        {
            // A button that is hidden or can't be used yet gives false, and the caller tries the
            // next kind.
            if (Bed.Game.Shown(name) is not { } shown || shown.Find<Button>() is not { Usable: true } button)
                return false;
            button.Click();
            return true;
        }
    }

    private void Save(string name)
    {
        // Pictures are written when the variable names a folder; otherwise nothing happens.
        if (Environment.GetEnvironmentVariable("DUSKHOLLOW_PICTURES") is { } folder)
            Bed.Save(Path.Combine(folder, name + ".png"));
    }
}
