using System.Collections.Concurrent;

namespace Duskhollow.LocalService;

// Villagers talk on a server's chat among themselves, as long as somebody listens.
internal sealed partial class ChatNamespace
{
    /// <summary>So much is heard of the last hour by somebody who comes into a quiet room.</summary>
    private const int LinesOfTheHour = 7;

    /// <summary>No line comes again within so many.</summary>
    private const int LongMemory = 30;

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

    /// <summary>
    /// Which villager answers a line, and whether it is for him: the friend, the one who is called by name or has just answered
    /// the same player, or else anybody who is there, now and then.
    /// </summary>
    private (string Villager, bool IsMeant)? Hearer(Room room, string playerId, string text)
    {
        string[] all = [.. (room.Members ?? villagers.Cards.Select(static card => card.PlayerId)).Where(id => villagers.Find(id) is not null)];
        string[] here = [.. all.Where(IsHere)];
        var partner = room.Kind == "friend" ? all.FirstOrDefault()
            : villagers.Called(text, all)
                ?? (store.Run(() => store.Of<ChatLog>(room.Id).Lines.TakeLast(3).ToArray()) is [var before, var answer, _]
                    && before.Sender == playerId
                    && answer.Time > calendar.Now - LongestTalk
                    && all.Contains(answer.Sender) ? answer.Sender : null);
        return partner is not null ? (partner, true)
            : here.Length > 0 && (room.Members is not null || Random.Shared.Next(3) > 0) ? (here[Random.Shared.Next(here.Length)], false) : null;
    }

    private (string Speaker, string Text) Shout(Room room, ChatLog log, string[] free)
    {
        var recent = log.Lines.TakeLast(LongMemory).ToList();
        var here = free.Where(id => recent.Count == 0 || recent[^1].Sender != id).ToArray();
        var speaker = here[Random.Shared.Next(here.Length)];
        return (speaker, matches.Village.Say(speaker, room.Server, "Shouts", [.. recent.Select(static line => line.Text)])!);
    }
}
