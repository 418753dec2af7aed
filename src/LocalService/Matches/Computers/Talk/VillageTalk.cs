namespace Duskhollow.LocalService;

/// <summary>What villagers say where no match goes on: in chats, while they wait for a match, in rooms and at the betting table.</summary>
internal sealed class VillageTalk(ServiceOptions options, Regulars regulars)
{
    private readonly Phrasebook phrases = new(options.DataFolder, "en");

    public Ear Ear { get; } = Ear.Of(options.DataFolder);

    /// <summary>The language that computer players speak on a server.</summary>
    public Phrasebook PhrasesFor(string? server) => phrases.In(Phrasebook.LanguageOn(server));

    /// <summary>
    /// What a villager says, or null for nothing: an answer to what he has <paramref name="heard"/>, or, where nothing is
    /// asked or it isn't clear, what belongs to a <paramref name="moment"/>, such as "Shouts" or "WinsBet" ("" for none). He
    /// repeats nothing that was <paramref name="said"/> lately, and comes back to his own last words there when somebody takes them up.
    /// </summary>
    public string? Say(string villager, string? server, string moment, IReadOnlyList<string> said, string heard = "")
    {
        var speaker = regulars.Get(villager)!;
        var words = heard.Length > 0 && Ear.LanguageOf(heard) is { } language ? phrases.In(language) : PhrasesFor(server);
        var remark = heard.Length > 0
            ? Ear.Hear(heard, [Conversation.Plain(speaker.Card.DisplayName)], -1).LastOrDefault(static remark => remark.PoliteAnswer is not null)
            : null;
        var section = remark?.PoliteAnswer ?? moment;
        if (remark is null or { Topic: Topic.AsksWhy } or { Chat: "AnswersMeant" }
            && heard.Length > 0
            && said.TakeLast(2).LastOrDefault(words.GoesOn) is { } tale)
            section = tale;
        string[] fresh = [.. Sayable(words.For(section, speaker))];
        fresh = fresh.Length > 0 ? fresh : [.. Sayable(words.ForAnybody(section))];

        // whoever is asked repeats himself rather than keep silent
        if (fresh.Length == 0 && heard.Length > 0)
        {
            fresh =
            [
                .. words.For(section, speaker)
                    .Where(static line => !line.Contains('{'))
                    .OrderBy(line => said.Index().LastOrDefault(earlier => earlier.Item == line).Index)
                    .Take(1),
            ];
        }

        return fresh.Length > 0 ? words.Fill(fresh[Random.Shared.Next(fresh.Length)], "", remark?.Role ?? RoleCode.Unknown) : null;

        IEnumerable<string> Sayable(IEnumerable<string> lines) => lines.Where(line =>
            !said.Contains(line)
            && (!line.Contains('{') || remark?.Role is not (null or RoleCode.Unknown)));
    }
}
