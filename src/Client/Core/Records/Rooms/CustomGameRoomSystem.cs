namespace Duskhollow;

/// <summary>The room in which friends meet.</summary>
public static partial class CustomGameRoomSystem
{
    /// <summary>Who is in the room.</summary>
    public sealed partial class Data;
}
