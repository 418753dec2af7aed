using Duskhollow.Client.Tests.Session;
using Duskhollow.Engine;

namespace Duskhollow.Client.Tests.Home;

public sealed class HomeTests : IDisposable
{
    private readonly SessionBed session = new();

    private TestBed Bed => session.Bed;

    public void Dispose() => session.Dispose();

    [Fact]
    public void A_new_player_looks_for_a_match_stops_and_is_home_again()
    {
        ComeHome();
        Assert.Equal("Rowan", Bed.TextOf("_txtName"));
        Assert.Equal("700", Bed.TextOf("_txtGold"));

        Bed.Tap("_btnGameMode");
        session.See("btnStart");
        Bed.Tap("btnStart");
        session.See("btnStopMatching");
        Bed.Tap("btnStopMatching");
        session.See("okBtn");
        Bed.Tap("okBtn");

        // the choice is open again, and behind it everything is as before
        session.See("btnStart");
        Bed.Press(Key.Escape);
        Bed.Until(() => !Bed.Game.Shows("btnStart") && !Bed.Game.Shows("_goMatching"), "home shows again");
        Assert.True(GameInstaller.Instance.GetManager<GameManager>().IsCurrentScreen(ScreenGame.Home));
        Assert.Empty(Bed.Failures);
    }

    private void ComeHome()
    {
        session.Begin();
        Bed.Tap("btnLoginGuest");
        session.See("ipUserName").Get<Field>()!.Value = "Rowan";
        Bed.Tap("btnCompleted");
        session.See("Menu");
        SessionBed.SkipFirstSteps();
        Bed.Until(() => Bed.Game.AtRest, "home is at rest");
    }
}
