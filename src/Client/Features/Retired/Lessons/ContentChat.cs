namespace Duskhollow;

/// <summary>What a line of the lesson is.</summary>
public enum ChatStep
{
    Text,
    Day,
    Speech,
    Reply,
    Button,
    Start,
    Night,
    Voting,
}

/// <summary>One line of the lesson.</summary>
/// <param name="Text">Key of its text.</param>
/// <param name="Seat">Who speaks, or whose role is looked at.</param>
public sealed record ChatLine(ChatStep Step, string Text = "", int Seat = 0);

/// <summary>The lesson as a chat, from the welcome to the way into a real match.</summary>
public static class ContentChat
{
    private const int Coach = 2;
    private const int Friend = 3;

    /// <summary>Names of the other players, by their seats. They are called the same in every language.</summary>
    public static readonly IReadOnlyDictionary<int, string> Names = new Dictionary<int, string> { [Coach] = "Coach", [Friend] = "Poppy" };

    public static readonly IReadOnlyList<ChatLine> lsContent =
    [
        new(ChatStep.Text, "LESSON_WELCOME"),
        new(ChatStep.Speech, "LESSON_GREETING", Coach),
        .. Ask("LESSON_READY"),
        new(ChatStep.Speech, "LESSON_TEAMS", Coach),
        new(ChatStep.Speech, "LESSON_NIGHT", Coach),
        new(ChatStep.Speech, "LESSON_DAY", Coach),
        new(ChatStep.Speech, "LESSON_END", Coach),
        .. Ask("LESSON_HOW_TO_FIND"),
        new(ChatStep.Speech, "LESSON_ROLES", Coach),
        new(ChatStep.Speech, "LESSON_ROLE_BOOK", Coach),
        .. Ask("LESSON_DONE"),
        new(ChatStep.Speech, "LESSON_TRY", Coach),
        new(ChatStep.Text, "LESSON_BEGINS"),
        new(ChatStep.Start),
        new(ChatStep.Night, Seat: 2),
        new(ChatStep.Day, "LESSON_DAY_1"),
        new(ChatStep.Speech, "LESSON_WHO_IS_SEER", Coach),
        new(ChatStep.Speech, "LESSON_WHAT_SEEN", Coach),
        .. Ask("LESSON_TWO_GUARDS"),
        new(ChatStep.Speech, "LESSON_TRUST", Coach),
        new(ChatStep.Speech, "LESSON_LOOK_AT_ME", Friend),
        new(ChatStep.Night, Seat: 3),
        new(ChatStep.Day, "LESSON_DAY_2"),
        new(ChatStep.Speech, "LESSON_NOBODY_DIED", Coach),
        new(ChatStep.Speech, "LESSON_AND_NOW", Coach),
        .. Ask("LESSON_THREE_VILLAGER"),
        new(ChatStep.Speech, "LESSON_SO_FOUR", Coach),
        new(ChatStep.Speech, "LESSON_VOTE_FOUR", Friend),
        new(ChatStep.Voting),
        new(ChatStep.Text, "LESSON_WON"),
        new(ChatStep.Button, "LESSON_REAL_MATCH"),
    ];

    // the player says what stood on his button
    private static ChatLine[] Ask(string text) => [new(ChatStep.Button, text), new(ChatStep.Reply, text)];
}
