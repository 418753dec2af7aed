namespace Duskhollow;

/// <summary>Lets players hear one another.</summary>
public sealed class VoiceServiceManager : Component
{
    /// <summary>Makes everything ready for the first match.</summary>
    public Task Initialize() => Task.CompletedTask;
}
