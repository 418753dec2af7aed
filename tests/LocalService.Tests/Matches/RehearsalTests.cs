namespace Duskhollow.LocalService.Tests;

/// <summary>Computer players among themselves.</summary>
public sealed class RehearsalTests
{
    [Fact]
    public void Hundreds_of_matches_with_all_roles_end_with_a_rightful_winner()
    {
        var rehearsal = new Rehearsal(new ServiceOptions());
        var games = Enumerable.Range(0, 440).AsParallel().Select(seed =>
        {
            var kind = (DeckKind)(seed % 4);
            var deck = Decks.Deal(kind == DeckKind.Classic ? DeckKind.Wild : kind, 5 + (seed % 11), new Random(seed));
            return (Deck: deck, Result: rehearsal.Play(deck, seed));
        }).ToArray();

        Assert.Equal(47, games.SelectMany(game => game.Deck).Distinct().Count());
        Assert.All(games, game =>
        {
            Assert.False(game.Result.Stuck);
            Assert.Empty(game.Result.Complaints);
            Assert.True(game.Result.Winner == GangCode.None ? game.Result.Winners == 0 : game.Result.Winners > 0);
        });
    }
}
