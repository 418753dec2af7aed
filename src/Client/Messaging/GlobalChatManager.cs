namespace Duskhollow;

/// <summary>The chat that a whole server shares.</summary>
public sealed class GlobalChatManager : Component;
