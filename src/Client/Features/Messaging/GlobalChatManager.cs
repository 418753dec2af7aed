namespace Duskhollow;

/// <summary>The chat that a whole server shares.</summary>
public sealed class GlobalChatManager : Component
{
    /// <summary>Makes everything ready for a newly logged in player.</summary>
    public void Initialize()
    {
    }

    /// <summary>Moves to the chat of the server that the player has chosen.</summary>
    public Task ReConnectChatWhenUpdateClientSetting() => Task.CompletedTask;

    /// <summary>Counts what was written while the player was away.</summary>
    public void GetNumberNewMessageInGlobalChatFirstTime()
    {
    }
}
