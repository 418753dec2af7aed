namespace Duskhollow;

/// <summary>Logs the player in and out.</summary>
public sealed partial class LoginSystem : Component
{
    public void Setup(DataAdmin dataAdmin, PlayfabManager playfabManager)
    {
    }

    public Task LoginAsGuest(Action? cbSuccess, Action? loadAction, Action? cbError) => Task.CompletedTask;

    public Task LoginWithEmail(Action? cbSuccess, Action? loadAction, Action? cbError) => Task.CompletedTask;

    /// <summary>Whether the service has let the player go.</summary>
    public Task<bool> Logout() => Task.FromResult(false);

    public void SetStatusLogout()
    {
    }
}
