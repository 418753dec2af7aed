namespace Duskhollow;

/// <summary>The room in which friends meet.</summary>
public static partial class CustomGameRoomSystem
{
    /// <summary>Who is in the room.</summary>
    public sealed partial class Data;

    /// <summary>A friend asks the player into their room.</summary>
    /// <param name="MessageData">What is asked: "Title" is a key of the text table, "Message" stands as it is.</param>
    public sealed record LobbyInvitation(Dictionary<string, string> MessageData);
}
