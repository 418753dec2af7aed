using System.Text.Json.Nodes;

namespace Duskhollow.LocalService;

/// <summary>A player's post: letters with gifts, and notes about reports.</summary>
internal sealed class Mailbox : Entity, IPassing
{
    public List<Letter> Letters { get; set; } = [];

    public List<ReportNote> Notes { get; set; } = [];

    /// <summary>How many of the notes the player's game has fetched.</summary>
    public int NotesSeen { get; set; }

    // prizes for seasons that haven't ended after all
    Entity IPassing.Return(Entity before)
    {
        var known = ((Mailbox)before).Letters.Select(static letter => letter.Id).ToHashSet();
        Letters.RemoveAll(letter => letter.SenderId.Length == 0 && letter.Contents.Count > 0 && !known.Contains(letter.Id));
        return this;
    }
}

/// <summary>The kinds of letters, as numbers on the wire.</summary>
internal enum LetterKind
{
    BoardReward = 0,
    GiftBox = 1,
    BigBox = 2,
    SmallBox = 3,
    BattlePass = 6,
    SeasonReward = 7,
    SeasonTopReward = 8,
    SeasonBox = 9,
    AutomaticGift = 10,
    Notice = 11,
    ClanChest = 12,
    AttractiveGift = 13,
}

/// <summary>A letter. <paramref name="Gift"/> is how its gifts are shown, <see cref="Contents"/> what opening it gives.</summary>
internal sealed record Letter(string Id, LetterKind Kind, DateTimeOffset Sent, string Title, string Message, JsonArray Gift)
{
    /// <summary>When its reader was there for the first time after it was sent; from then on it waits for so many days.</summary>
    public DateTimeOffset? Arrived { get; init; }

    public string SenderId { get; init; } = "";

    public string SenderName { get; init; } = "";

    public List<Reward> Contents { get; init; } = [];
}

/// <summary>Something to be given. 0 days last for good.</summary>
internal sealed record Reward(string Id, int Quantity, int Days = 0);

/// <summary>A line about a report; title and message are keys of texts, with values for their gaps.</summary>
internal sealed record ReportNote(string Title, string Message, DateTimeOffset Made, JsonObject Values);

/// <summary>Brings letters and notes to players.</summary>
internal sealed class Post(Store store, Calendar calendar, Villagers villagers)
{
    /// <summary>Letters beyond this number push out the oldest ones.</summary>
    private const int MostLetters = 100;

    private const int MostOfOneSender = 10;

    public void Send(string playerId, LetterKind kind, string title, string message, JsonArray gift, IEnumerable<Reward> contents, Player? sender = null)
    {
        var letters = store.Of<Mailbox>(playerId).Letters;
        letters.Insert(0, new Letter(Guid.NewGuid().ToString("N"), kind, calendar.Now, title, message, gift)
        {
            SenderId = sender?.Id ?? "",
            SenderName = sender?.DisplayName ?? "Duskhollow",
            Contents = [.. contents],
        });
        while (letters.Count > MostLetters)
        {
            // what the game owes somebody stays, whatever others send him
            letters.Remove(letters.FindLast(letter => letter.Contents.Count == 0) ?? letters.FindLast(letter => letter.SenderId.Length > 0) ?? letters[^1]);
        }
    }

    /// <summary>Sends what somebody has earned in something that is over, and not taken.</summary>
    /// <param name="text">Beginning of the keys of the letter's title and message.</param>
    public void SendLeft(string playerId, string text, IEnumerable<Reward> left)
    {
        var rewards = left.GroupBy(reward => reward.Id, reward => reward.Quantity).Select(parts => new Reward(parts.Key, parts.Sum())).ToList();
        if (rewards.Count > 0)
            Send(
                playerId,
                LetterKind.AutomaticGift,
                text + "_TITLE",
                text + "_MESSAGE",
                [.. rewards.Select(reward => new JsonObject { ["itemID"] = reward.Id, ["quantity"] = reward.Quantity })],
                rewards);
    }

    /// <summary>The reader is there. What has come since he was last begins to wait for him now.</summary>
    public void Arrive(string playerId, int lastVisit)
    {
        var letters = store.Of<Mailbox>(playerId).Letters;
        for (var i = 0; i < letters.Count; i++)
            letters[i] = letters[i].Arrived is not null ? letters[i]
                : letters[i] with { Arrived = Calendar.DayOf(letters[i].Sent) < lastVisit ? letters[i].Sent : calendar.Now };
    }

    /// <summary>Whether the receiver has opened enough of this sender's letters to get another one. Villagers open theirs at once.</summary>
    public bool MaySend(string senderId, string receiverId) =>
        villagers.Knows(receiverId)
        || store.Of<Mailbox>(receiverId).Letters.Count(letter => letter.SenderId == senderId) < MostOfOneSender;

    public void Note(string playerId, string title, string message, JsonObject values) =>
        store.Of<Mailbox>(playerId).Notes.Add(new ReportNote(title, message, calendar.Now, values));
}
