namespace Duskhollow;

/// <summary>Holds the connection to the chats.</summary>
public sealed class ChatController : Component
{
    /// <summary>Connects to the chats' server.</summary>
    public Task Connect() => Task.CompletedTask;
}
