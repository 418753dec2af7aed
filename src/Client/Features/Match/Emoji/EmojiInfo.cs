namespace Duskhollow;

/// <summary>An emoji of the match, by its id.</summary>
public sealed record EmojiInfo(string emojiId, string emojiGroup)
{
    public bool Equals(EmojiInfo? other) => other?.emojiId == emojiId;

    public override int GetHashCode() => emojiId.GetHashCode();
}

/// <summary>The player has picked an emoji.</summary>
public sealed record SendEmojiSignal(EmojiInfo emojiInfo)
{
    public SendEmojiSignal(string emojiGroup, string emojiId)
        : this(new EmojiInfo(emojiId, emojiGroup))
    {
    }
}
