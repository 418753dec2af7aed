namespace Duskhollow;

public sealed partial class LoginSystem
{
    /// <summary>How the player logs in, and whether they are.</summary>
    public sealed class Data
    {
        private const string methodKey = "kLoginMethodKey";

        private LoginStatus status = LoginStatus.LoggedOut;

        /// <summary>Only guests and mail addresses can log in here; the others are remembered from elsewhere.</summary>
        public enum LoginMethod
        {
            Unknown = 0,
            Facebook = 1,
            Guest = 2,
            GameCenter = 3,
            GooglePlayGames = 4,
            GoogleSignIn = 5,
            DurorovuDA = 6,
            AppleSignIn = 7,
            Steam = 8,
            Email = 9,
        }

        public enum LoginStatus
        {
            LoggedIn = 0,
            LoggedOut = 1,
        }

        /// <summary>Why somebody who was here before wasn't let in.</summary>
        public enum LoginFailure
        {
            None,

            /// <summary>The service doesn't take the ticket of the log-in by mail any more.</summary>
            Refused,

            /// <summary>Nobody has answered.</summary>
            Unreachable,
        }

        /// <summary>What became of the last try.</summary>
        public LoginFailure LastFailure { get; set; }

        /// <summary>The player is logging out, or has done so: the service refuses what is still under way, and that is no news.</summary>
        public bool IsLeaving { get; set; }

        /// <summary>The player has linked an address, which restarts the session; home tells them that it worked.</summary>
        public bool HasNewEmail { get; set; }

        /// <summary>Told each time the status is set.</summary>
        public event Action? eventLoginStatusChanged;

        /// <summary>Outlives the program, so that the next start can log in by itself.</summary>
        public LoginMethod loginMethod
        {
            get => (LoginMethod)DataManager.GetInt(methodKey);
            set => DataManager.SetInt(methodKey, (int)value);
        }

        /// <summary>What the last log-in has told.</summary>
        public PlayfabAuthFunction.LoginData loginData { get; set; } = new();

        public LoginStatus loginStatus
        {
            get => status;
            set
            {
                status = value;
                eventLoginStatusChanged?.Invoke();
            }
        }
    }
}
