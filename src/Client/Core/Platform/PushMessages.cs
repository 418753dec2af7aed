namespace Duskhollow;

/// <summary>Messages that reach a machine while the game is closed.</summary>
public interface IPushMessages
{
    /// <summary>The address of this machine; null while it has none.</summary>
    string? Token { get; }

    event Action<IReadOnlyDictionary<string, string>>? Received;
}

/// <summary>A desktop gets none: everything comes through the game's own sockets.</summary>
public sealed class NoPushMessages : IPushMessages
{
    public string? Token => null;

    public event Action<IReadOnlyDictionary<string, string>>? Received
    {
        add { }
        remove { }
    }
}
