/*
 * Books two ranked matches for the player in the local service and checks how the history panel
 * lists them. Book has to come before SetData, which makes the panel read its matches. The rows
 * are then compared by text and icon, and the details of the second match are asked for.
 */
using Duskhollow.Client.Tests.Session;
using Duskhollow.LocalService;
using Microsoft.Extensions.DependencyInjection;

namespace Duskhollow.Client.Tests.Leaderboards;

public sealed class MatchHistoryTests : IDisposable
{
    private readonly SessionBed session = new();

    public void Dispose() => session.Dispose();

    [Fact]
    public void A_ranked_match_tells_role_result_and_points()
    {
        session.Settle();
        Book("won", won: true, left: false);
        Book("left", won: false, left: true);
        var panel = Content.Current.Templates.Make("PeopleMatchHistory", UtilityUI.canvasOverlayTf!.Object)!.Get<HistoryRankMatchPanel>()!;
        panel.Object.SetActive(true);
        panel.SetData(MatchMakingCode.RankMatch, false);
        session.Bed.Until(() => panel.Object.FindAll<HistoryRankMatchItem>().Count == 2, "both matches are listed");
        // The newest match stands first: "left" was booked last and is row 0.
        var (left, won) = (panel.Object.FindAll<HistoryRankMatchItem>()[0].Object, panel.Object.FindAll<HistoryRankMatchItem>()[1].Object);
        Assert.Equal((Utilities.GetLocalize("win"), "SEER"), (TextOf(won, "_statusTxt"), IconOf(won)));
        Assert.Equal((Utilities.GetLocalize("suicidal"), "SEER"), (TextOf(left, "_statusTxt"), IconOf(left)));
        // Only the sign of the points matters here: a win starts with a digit from 1 to 9, so
        // neither 0 nor a minus passes.
        Assert.Matches("^[1-9]", TextOf(won, "_starTxt"));
        Assert.StartsWith("-", TextOf(left, "_starTxt"));

        // the others haven't finished it yet
        left.Named("_btnDetailMatchHistory")!.Get<Engine.Button>()!.Click();
        session.Bed.Until(() => session.Messages.Contains(Utilities.GetLocalize("MATCH_GOES_ON")), "the player is told to wait");
        Assert.False(session.Game.Shows(nameof(HistoryInGamePopup)));
        Assert.Empty(session.Bed.Failures);
    }

    private static string TextOf(SceneObject row, string name) => row.Named(name)!.Get<Engine.Text>()!.Value;

    private static string IconOf(SceneObject row) => row.Named("_rollIcon")!.Get<Engine.Image>()!.Sprite;

    /// <summary>
    /// Waits until the match is paid, so the bookings keep their order and are stored before the
    /// panel reads them.
    /// </summary>
    private void Book(string id, bool won, bool left) => Task.Run(() => session.Village.GetRequiredService<IPlayers>().Pay(
        SessionBed.Admin.playerData.playerId,
        new MatchOutcome(id, "RankMatch", won, Drawn: false, Alive: true, Alone: false, (int)RoleCode.Seer, (int)GangCode.Villager, DateTimeOffset.UtcNow) { Left = left })).Wait();
}
