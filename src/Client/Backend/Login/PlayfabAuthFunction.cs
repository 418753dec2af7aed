namespace Duskhollow;

public static class PlayfabAuthFunction
{
    /// <summary>What the log-in has told about the player and the account.</summary>
    public sealed class LoginData
    {
        /// <summary>Name, gender and outfit were chosen.</summary>
        public bool isCompleteProfile { get; set; }

        public bool isHasConfirmServerOnAppThai { get; set; }

        /// <summary>This log-in has made the account.</summary>
        public bool isNewPlayer { get; set; }

        public string playerId { get; set; } = "";
        public string displayName { get; set; } = "";

        /// <summary>The address that is linked to the account; empty without one.</summary>
        public string email { get; set; } = "";

        public bool isErrorSwitch { get; set; }
        public bool isUnlockedVoiceMode { get; set; }
    }
}
