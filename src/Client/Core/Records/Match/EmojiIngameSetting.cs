namespace Duskhollow;

/// <summary>The emoji of a match, in groups.</summary>
public sealed class EmojiIngameSetting
{
    public const string wolfMemeGroupName = "WolfMeme";

    // the numbered ones have names by which players know them
    private static readonly string[] _lsWolfMemeNumberName = [.. Enumerable.Range(1, 9).Select(number => $"EmojiZazovuda{number}")];

    private static readonly string[] _lsWolfMemeName =
    [
        "EmojiVoteTao", "EmojiThoiThoi", "EmojiThaEm", "EmojiLapNao", "EmojiSuyNghi", "EmojiMacCuoi", "EmojiNgheTui", "EmojiHonXuoc", "EmojiBoTayRa",
    ];

    /// <summary>How many used ones are remembered.</summary>
    public int maxRecentEmoji { get; set; } = 6;

    public Dictionary<string, List<string>> dictEmoji { get; set; } = new()
    {
        ["old_emoji"] = ["EmojiAngry", "EmojiCool", "EmojiDrool", "EmojiKiss", "EmojiLaughCry", "EmojiLaughSmile", "EmojiPoop"],
        ["new_emoji_1"] = [.. _lsWolfMemeNumberName],
    };

    /// <summary>The name under which an emoji is counted.</summary>
    public string GetEmojiWolfMemeName(string id)
    {
        var number = Array.IndexOf(_lsWolfMemeNumberName, id);
        return number < 0 ? id : _lsWolfMemeName[number];
    }
}
