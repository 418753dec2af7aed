using Duskhollow.Client.Tests.Session;
using Duskhollow.LocalService;

namespace Duskhollow.Client.Tests.Home;

public sealed class ReturnTests : IDisposable
{
    private readonly SessionBed session = new(MatchPace.Quick);

    private TestBed Bed => session.Bed;

    public void Dispose() => session.Dispose();

    [Fact]
    public void A_match_that_still_runs_is_offered_after_a_restart()
    {
        session.Settle();
        Rest();
        Bed.Tap("_btnGameMode");
        session.See("btnStart");
        Bed.Tap("btnStart");
        session.See("Game");

        // the third start has a greeting of its own
        DataManager.SetInt(SaveTag.COUNT_OPEN_GAME, 4);
        session.Begin();
        session.See("Menu");
        SessionBed.SkipFirstSteps();
        session.See("okBtn");
        Assert.Equal(Utilities.GetLocalize("RECONNECTING_POPUP"), Bed.TextOf("_txtMessage"));

        // nothing greets the player until that is answered
        Bed.Game.Root.Find<HomeQueue>()!.Queue(Constant.PATH_JOIN_GROUP_POPUP, UtilityUI.canvasOverlayTf!);
        Rest();
        Assert.False(Bed.Game.Shows("JoinGroupPopup") || Bed.Game.Shows("NoticePlayGamePopup"));
        Bed.Tap("okBtn");
        session.See("Game");
        Assert.Empty(Bed.Failures);

        // whoever has left it isn't asked again, and the service hears of it now at the latest
        var search = GameInstaller.Instance.GetManager<VlmMatchmaking>();
        search.NoteLeft(Ask(search.GetMatchmaking())!.match.matchInstance!.Id);
        Assert.False(Ask(search.CheckReconnectMatch(null)));
        Assert.Null(Ask(search.GetMatchmaking()));
    }

    private T Ask<T>(Task<T> answer)
    {
        Bed.Until(() => answer.IsCompleted, "the service answers");
        return answer.Result;
    }

    // what still fades can't be tapped
    private void Rest() => Bed.Until(() => Bed.Game.AtRest, "the screen is at rest");
}
