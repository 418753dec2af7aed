namespace Duskhollow;

/// <summary>Finds the pictures of emoji.</summary>
public sealed class ChatEmojiManager : Component;
