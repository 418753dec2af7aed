namespace Duskhollow;

/// <summary>Lets players hear one another.</summary>
public sealed class VoiceServiceManager : Component
{
    /// <summary>Makes everything ready for the first match.</summary>
    public Task Initialize() => Task.CompletedTask;

    /// <summary>Whether the player is connected to the voices.</summary>
    public LoginStatus GetServiceStatus() => LoginStatus.LoggedOut;
}

public enum LoginStatus
{
    LoggingIn = 0,
    LoggedIn = 1,
    LoggingOut = 2,
    LoggedOut = 3,
}
