namespace Duskhollow;

/// <summary>Looks for a match.</summary>
public sealed class VlmMatchmaking : Component
{
    /// <summary>Whether the player still has a running match, which home will offer.</summary>
    public Task<bool> CheckReconnectMatch(Action? cancel) => Task.FromResult(false);
}
