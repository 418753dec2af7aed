namespace Duskhollow.LocalService;

// Villagers sit at the tables, bet what they have, and talk about their luck.
internal sealed partial class BetTable
{
    private const int Seats = 6;
    private const int BetsOfRound = 8;

    /// <summary>How many of a hundred rounds somebody has a word for.</summary>
    private const int Talkative = 60;

    private static readonly string[] Happy = ["EmojiCool", "EmojiLaughSmile", "EmojiZazovuda3", "EmojiZazovuda1"];
    private static readonly string[] Sad = ["EmojiAngry", "EmojiZazovuda5", "EmojiZazovuda8", "EmojiLaughCry"];

    /// <summary>Who has nothing left goes home, now and then somebody else does, and others sit down.</summary>
    private void Gather(BetGame game)
    {
        foreach (var (villager, budget) in game.Villagers.ToArray())
            if (budget < Options(game)[0] || Random.Shared.Next(20) == 0)
                game.Villagers.Remove(villager);
        foreach (var newcomer in villagers.Invite(Seats * 2, Random.Shared))
            if (game.Villagers.Count < Seats)
                game.Villagers.TryAdd(newcomer.Card, Options(game)[0] * Random.Shared.Next(20, 90));
    }

    private int[] Options(BetGame game) => [.. rules["client"]!["betSetting"]![game.Currency == "GL" ? "lsGoldBet" : "lsGemBet"]!.AsArray().Select(option => option!.GetValue<int>()).Order()];

    /// <summary>Takes as long as bets are taken.</summary>
    private async Task LetVillagersBet(Table table)
    {
        var last = 0.0;
        foreach (var share in Enumerable.Range(0, BetsOfRound).Select(_ => Random.Shared.NextDouble() * 0.85).Order().ToArray())
        {
            await Wait((share - last) * Rule("betDuration"));
            last = share;
            lock (gate)
            {
                var game = table.Game;
                var options = Options(game);
                // most bets are small
                var amount = options[Math.Min(Random.Shared.Next(options.Length), Random.Shared.Next(options.Length))];
                game.Bet(game.Villagers.Keys.ElementAt(Random.Shared.Next(game.Villagers.Count)), BetGame.Targets[Random.Shared.Next(BetGame.Targets.Count)], amount);
                Show(table);
            }
        }

        await Wait((1 - last) * Rule("betDuration"));
    }

    /// <summary>Somebody who has bet says how it went, once the dice have been seen.</summary>
    private async Task TalkOver(Table table, BetRound round)
    {
        await Wait(Rule("delayAfterOpen") - 1);
        lock (gate)
        {
            var speakers = table.Game.Villagers.Keys.Where(villager => round.Stakes.ContainsKey(villager.PlayerId)).ToArray();
            if (speakers.Length == 0 || Random.Shared.Next(100) >= Talkative)
                return;
            var id = speakers[Random.Shared.Next(speakers.Length)].PlayerId;
            var hasWon = round.Stakes[id].Keys.Any(round.Result.ContainsKey);
            var faces = hasWon ? Happy : Sad;
            Say(
                table,
                id,
                Random.Shared.Next(4) > 0
                    && matches.Village.Say(id, LanguageAt(table), hasWon ? "WinsBet" : "LosesBet", []) is { } line
                    ? line : faces[Random.Shared.Next(faces.Length)]);
        }
    }

    /// <summary>They speak as those who listen, if these agree.</summary>
    private string? LanguageAt(Table table) => PeopleAt(table).Select(id => players.Find(id)?.Server).Distinct().ToArray() is [var only] ? only : null;
}
