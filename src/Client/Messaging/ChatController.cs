namespace Duskhollow;

/// <summary>Holds the connection to the chats.</summary>
public sealed class ChatController : Component
{
    /// <summary>Connects to the chats' server.</summary>
    public Task Connect() => Task.CompletedTask;

    /// <summary>How many players are online, by server; empty when that can't be told.</summary>
    public Task<Dictionary<string, int>> GetCCU() => Task.FromResult(new Dictionary<string, int>());
}
