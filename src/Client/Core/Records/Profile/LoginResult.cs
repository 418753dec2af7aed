namespace Duskhollow;

/// <summary>What a player gets when logging in.</summary>
public sealed class LoginResult
{
    public GetPlayerCombinedInfoResultPayload? InfoResultPayload { get; set; }
    public DateTime? LastLoginTime { get; set; }

    /// <summary>This very log-in has made the account.</summary>
    public bool NewlyCreated { get; set; }

    public string PlayFabId { get; set; } = "";
    public string SessionTicket { get; set; } = "";
    public int DayActive { get; set; }
    public int DaySinceRegister { get; set; }

    /// <summary>The access token of all further calls.</summary>
    public string VlmToken { get; set; } = "";

    /// <summary>The address that is linked to the account; empty without one.</summary>
    public string Email { get; set; } = "";

    public string CountryCode { get; set; } = "";
    public HostSetting Host { get; set; } = new();
    public string ClanId { get; set; } = "";
    public string CoupleId { get; set; } = "";

    /// <summary>What the player has opened by merit; "voice_mode" is the voice chat.</summary>
    public Dictionary<string, bool>? DictUnlocked { get; set; }

    public bool IsCompleteInitData { get; set; }
    public bool IsHasConfirmServerOnAppThai { get; set; }
}

/// <summary>Where the realtime servers of a session are, each with its scheme.</summary>
public sealed class HostSetting
{
    public string Realtime { get; set; } = "";
    public string Chat { get; set; } = "";
    public string QBT { get; set; } = "";
    public string PWF { get; set; } = "";
    public string Push { get; set; } = "";
}

/// <summary>A fresh access token.</summary>
public sealed class VlmAuthData
{
    public string VlmToken { get; set; } = "";
}

/// <summary>Whether somebody plays with the same account on another device.</summary>
public sealed class CheckLogInMulDeviceResponse
{
    public bool LoggedInAnotherDevice { get; set; }
}

/// <summary>The short answer of older calls.</summary>
public class ApiResponse
{
    public string msg { get; set; } = "";
    public string status { get; set; } = "";
    public int code { get; set; }
}

/// <summary>The answer to the wish for a log-in code by e-mail.</summary>
public sealed class SendMailResponseData : ApiResponse;
