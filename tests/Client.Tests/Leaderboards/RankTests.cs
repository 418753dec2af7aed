/*
 * Checks how points become a rank, how the emblem moves between ranks and how the season's
 * countdown reports. The constructor starts a game on a TestBed and puts a small rank table and a
 * list of places into GlobalData, which the rank lookups and the emblem rely on. The emblem tests
 * then run the bed until the animation has passed.
 */
using SkiaSharp;

namespace Duskhollow.Client.Tests.Leaderboards;

public sealed class RankTests : IDisposable
{
    private readonly TestBed bed = new();
    private readonly DataAdmin admin;
    private readonly PlayfabManager backend;

    public RankTests()
    {
        var game = bed.StartGame();
        admin = game.GetManager<DataAdmin>();
        backend = game.GetManager<PlayfabManager>();
        admin.playerData.playerId = "me";
        GlobalData.Set(new Rank.RankSettingData
        {
            ranking = new()
            {
                eternal_legend_top = 2.9,
                other_rank =
                [
                    Row(0, RankType.bronze, 1, 3), Row(1, RankType.bronze, 1, 4), Row(2, RankType.silver, 3, 1),
                    Row(90, RankType.master, 0, 0), Row(100, RankType.master, 0, 5), Row(120, RankType.veteran, 1, 2),
                ],
            },
        });
        // Positions count from 0, so "other" is second and "me" third. With a top of 2.9 only the
        // first two places are legends. The empty entry makes sure that a gap in the list is
        // endured.
        GlobalData.Set(new List<PlayerLb?> { null, Place("other", 1), Place("me", 2) });
    }

    public void Dispose() => bed.Dispose();

    /// <summary>
    /// A master's stars are counted from the row at 100 points, which has 5: 50 points give 5 + (50
    /// - 100) = -45, and 130 give 5 + 30 = 35.
    /// </summary>
    [Theory]
    [InlineData(2, "", RankType.silver, 1)]
    [InlineData(120, "", RankType.veteran, 2)] // stands behind the master in the table
    [InlineData(50, "", RankType.master, -45)] // between the rows
    [InlineData(100, "", RankType.master, 5)]
    [InlineData(130, "", RankType.master, 35)] // the player is third, and only two are legends
    [InlineData(130, "other", RankType.eternal_legend, 35)]
    public async Task Points_mean_a_rank(int points, string player, RankType rank, double stars)
    {
        var found = await LeaderboardUtil.GetRankData(backend, admin, points, player, false);
        Assert.Equal((rank, stars), (found.rank, found.sub_rank_point));
    }

    [Fact]
    public void The_emblem_goes_from_the_old_rank_to_the_new_one()
    {
        var emblem = Content.Current.Templates.Make("PeopleRank", UtilityUI.canvasOverlayTf!.Object)!.Get<RankGroup>()!;
        // From 0 points to 2: the emblem begins at bronze 1 with 3 stars and ends at silver 3 with
        // 1.
        emblem.UpdateRankUI(2, 0, "", false, true);
        bed.Run(0.5);
        Assert.Equal((Name(RankType.bronze) + " 1", 3), (bed.TextOf("_rankTxt"), Shining("_groupNormalStar4")));

        bed.Until(() => bed.TextOf("_rankTxt") == Name(RankType.silver) + " 3", "the tier changes");
        bed.Run(6);
        Assert.Equal(1, Shining("_groupNormalStar4"));
        Assert.Equal(RankType.silver, DataAdmin.LoadRank().other_rank.rank);
        Assert.Empty(bed.Failures);
    }

    [Fact]
    public void A_star_that_was_won_comes_to_rest_in_its_socket()
    {
        // One point more takes bronze 1 from 3 stars to 4, so the star that flies in is the
        // fourth, Children[3] below.
        Content.Current.Templates.Make("PeopleRank", UtilityUI.canvasOverlayTf!.Object)!.Get<RankGroup>()!.UpdateRankUI(1, 0, "", false, true);
        bed.Until(() => Shining("_groupNormalStar4") == 4, "the star comes");
        bed.Run(6);
        var (socket, star) = (bed.Game.Shown("_groupNormalStar4")!.Children[3].Children[0].Box!, bed.Game.Shown("_groupNormalStar4")!.Children[3].Children[1].Box!);
        Assert.InRange(SKPoint.Distance(socket.WorldPosition, star.WorldPosition), 0, 1);
    }

    [Fact]
    public void The_season_counts_down_at_every_home_of_a_long_evening()
    {
        var reports = 0;
        // Added once, before the loop, so StopRankTime must not drop the listener.
        admin.AddListenOnRankTimeChange((_, _) => reports++);
        for (var home = 0; home < 6; home++)
        {
            reports = 0;
            admin.StartRankTime(End, End.AddDays(1), static _ => { });
            // Started twice in a row on purpose: the second call must leave the countdown running.
            // The count is reset in each round, so that earlier reports can't hide a silent one.
            admin.StartRankTime(End, End.AddDays(1), static _ => { });
            bed.Run(1.5);
            Assert.NotEqual(0, reports);
            admin.StopRankTime();
        }
    }

    private static readonly DateTime End = DateTime.UtcNow.Date.AddDays(30);

    private static string Name(RankType rank) => Utilities.GetLocalize(rank.ToString());

    private static Rank.OtherRank Row(double points, RankType rank, double division, double stars) =>
        new() { rank_point = points, rank = rank, sub_rank = division, sub_rank_point = stars };

    private static PlayerLb Place(string player, int position) => new() { OriginalData = new() { PlayFabId = player, Position = position } };

    /// <summary>
    /// In each place of the group, child 0 is the socket and child 1 the star; a star counts when
    /// its own object is active.
    /// </summary>
    private int Shining(string group) => bed.Game.Shown(group)!.Children.Count(static star => star.Children[1].ActiveSelf);
}
