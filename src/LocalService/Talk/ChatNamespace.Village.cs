using System.Collections.Concurrent;

namespace Duskhollow.LocalService;

// Villagers talk on a server's chat among themselves, as long as somebody listens.
internal sealed partial class ChatNamespace
{
    /// <summary>So much is heard of the last hour by somebody who comes into a quiet room.</summary>
    private const int LinesOfTheHour = 7;

    /// <summary>No line comes again within so many.</summary>
    private const int LongMemory = 30;

    /// <summary>So many of his last lines there a villager can be asked about, and go on with.</summary>
    private const int ShortMemory = 4;

    /// <summary>For so long whoever has answered feels spoken to by the next line.</summary>
    private static readonly TimeSpan LongestTalk = TimeSpan.FromMinutes(2);

    private static readonly TimeSpan Quiet = TimeSpan.FromMinutes(20);

    /// <summary>The servers on which they talk just now.</summary>
    private readonly ConcurrentDictionary<string, bool> lively = new();

    /// <summary>Lets the last hour have had some talk when somebody comes in. Whoever sat in a match with him then has said nothing.</summary>
    private void Liven(Room room, string playerId)
    {
        // a quick village has no time for that
        if (options.Pace == MatchPace.Quick)
            return;
        var free = Free();
        store.Run(() =>
        {
            var log = store.Of<ChatLog>(room.Id);
            var last = log.Lines.LastOrDefault()?.Time ?? default;
            if (last > calendar.Now - Quiet)
                return;
            var from = last > calendar.Now.AddHours(-1) ? last : calendar.Now.AddHours(-1);
            for (var line = 0; line < LinesOfTheHour; line++)
            {
                // spread over the whole time, or the room would seem quiet again
                var share = (line + Random.Shared.NextDouble()) / LinesOfTheHour;
                var time = from + ((calendar.Now - from) * share);
                var (speaker, text) = Shout(room, log, [.. free.Except(matches.Shared.With(playerId, time))]);
                log.Lines.Add(new ChatLine(Guid.NewGuid().ToString("N"), time, speaker, text, ""));
            }
        });
        if (lively.TryAdd(room.Server, true))
            options.Follow(Chatter(room));
    }

    private async Task Chatter(Room room)
    {
        await options.Pause(20, 60);
        while (servers.Values.Contains(room.Server))
        {
            if (Free() is { Length: > 1 } free)
            {
                var (speaker, text) = store.Run(() => Shout(room, store.Of<ChatLog>(room.Id), free));
                Say(room, speaker, text, "");
            }

            await options.Pause(45, 240);
        }

        lively.TryRemove(room.Server, out _);
    }

    /// <summary>Whoever sits in a match has no time for the village's chat.</summary>
    private string[] Free() => [.. villagers.Cards.Select(static card => card.PlayerId).Where(id => !matches.IsAlive(id))];

    /// <summary>The villager who is called by name, and what is said to him; else whoever has just answered the same player. Null when anybody may answer.</summary>
    private (Regular Villager, string Said)? Hearer(Room room, string playerId, string text)
    {
        Regular[] here = [.. (room.Members ?? villagers.Cards.Select(static card => card.PlayerId)).Select(villagers.Get).OfType<Regular>()];
        if (matches.Ear.Named(text, [.. here.Select(NameOf)]) is var (called, isCalled, said))
            return isCalled ? (here[called], said) : null;
        return store.Run(() => store.Of<ChatLog>(room.Id).Lines) is [.., var before, var answer, _] && before.Sender == playerId && answer.Time > calendar.Now - LongestTalk && here.FirstOrDefault(villager => villager.Card.PlayerId == answer.Sender) is { } partner
            ? (partner, text) : null;
    }

    /// <summary>Which other villager somebody asks about, as in "do you know Nell?", or <paramref name="judges">judges</paramref>, as in "Nell is so clever"; null for none.</summary>
    private string? Neighbour(Regular asked, string text, bool judges)
    {
        string[] others = [.. villagers.Cards.Where(card => card.PlayerId != asked.Card.PlayerId).Select(static card => Conversation.Plain(card.DisplayName))];
        return (judges || text.Contains('?') || SoundsLikeQuestion().IsMatch(text)) && matches.Ear.Named(text, others) is (var index, false, _) ? others[index] : null;
    }

    /// <summary>Whom a villager likes best among the others of a room.</summary>
    private string? Favourite(Regular asked, Room room)
    {
        var here = room.Kind == "clan" ? room.Members : null;
        PlayerCard[] others = [.. villagers.Cards.Where(card => card.PlayerId != asked.Card.PlayerId && here?.Contains(card.PlayerId) != false)];
        return others.Length > 0 ? Conversation.Plain(others[Random.Shared.Next(others.Length)].DisplayName) : null;
    }

    private static string NameOf(Regular villager) => Conversation.Plain(villager.Card.DisplayName);

    private (string Speaker, string Text) Shout(Room room, ChatLog log, string[] free)
    {
        var recent = log.Lines.TakeLast(LongMemory).ToList();
        var here = free.Where(id => recent.Count == 0 || recent[^1].Sender != id).ToArray();
        var speaker = villagers.Get(here[Random.Shared.Next(here.Length)])!;
        var lines = matches.PhrasesFor(room.Server).For(Occasion.Shouts, speaker).Where(line => !recent.Exists(said => said.Text == line)).ToArray();
        return (speaker.Card.PlayerId, lines[Random.Shared.Next(lines.Length)]);
    }
}
