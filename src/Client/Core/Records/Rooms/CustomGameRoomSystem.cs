namespace Duskhollow;

/// <summary>The older way of friends to a match together. A search shows whoever stands in its record; today's parties keep their own.</summary>
public static class CustomGameRoomSystem
{
    public enum RoomRole
    {
        Host = 0,
        Guest = 1,

        /// <summary>Invited, and not there yet.</summary>
        Candidate = 2,
    }

    public enum DownloadResourceStatus
    {
        NotDownloaded = 0,
        Downloading = 1,
        DownloadCompleted = 2,
    }

    /// <summary>The room, and who wants to hear what happens in it.</summary>
    public sealed class Data
    {
        public string? roomId { get; set; }
        public PlayerInfo? hostPlayerInfo { get; set; }
        public List<PlayerInfo> playersInRoom { get; } = [];
        public bool isPrivateGame { get; set; }
        public List<Action<PlayerInfo>> onPlayerJoin { get; } = [];
        public List<Action<PlayerInfo>> onPlayerLeaved { get; } = [];

        /// <summary>Who says something, and what.</summary>
        public List<Action<PlayerInfo, string>> onPlayerChat { get; } = [];

        /// <summary>Who invites, and whom.</summary>
        public List<Action<PlayerInfo, PlayerInfo>> onPlayerInvitePlayer { get; } = [];

        public List<Action<PlayInvitation>> onPlayInvitaion { get; } = [];
        public List<Action<PlayerInfo>> onPlayerRejectedInvitation { get; } = [];
        public List<Action> onStartFindingMatch { get; } = [];
    }

    public sealed class PlayerInfo(string playerId, string displayName, RoomRole roomRole, Dictionary<string, string> externalIds)
    {
        public string playerId { get; set; } = playerId;
        public string displayName { get; set; } = displayName;
        public RoomRole roomRole { get; set; } = roomRole;
        public Dictionary<string, string> externalIds { get; set; } = externalIds;
        public DownloadResourceStatus downloadAvatarStatus { get; set; }

        /// <summary>The picture's key.</summary>
        public string? avatarSprite { get; set; }
    }

    public sealed class PlayInvitation
    {
        public string roomId { get; set; } = "";
        public string displayName { get; set; } = "";
        public string avatarUrl { get; set; } = "";
        public string title { get; set; } = "";
        public string message { get; set; } = "";
    }

    /// <summary>A friend asks the player into their room.</summary>
    /// <param name="MessageData">What is asked: "Title" is a key of the text table, "Message" stands as it is.</param>
    public sealed record LobbyInvitation(Dictionary<string, string> MessageData);
}
