namespace Duskhollow;

/// <summary>What the player said when the system asked.</summary>
public enum PermissionAnswer
{
    Granted,
    Denied,
    DeniedForGood,
}

/// <summary>Asks the player whether the game may do something, such as listen.</summary>
public interface IPermissions
{
    bool IsGranted(string permission);

    Task<PermissionAnswer> Request(string permission);
}

/// <summary>Programs on a desktop may listen and speak without asking.</summary>
public sealed class EverythingGranted : IPermissions
{
    public bool IsGranted(string permission) => true;

    public Task<PermissionAnswer> Request(string permission) => Task.FromResult(PermissionAnswer.Granted);
}

/// <summary>Programs on a desktop needn't ask, but nobody can allow a microphone that isn't there.</summary>
public sealed class DesktopPermissions : IPermissions
{
    public bool IsGranted(string permission) => permission != PermissionManager.MicrophonePermission || Microphone.Any;

    public Task<PermissionAnswer> Request(string permission) => Task.FromResult(IsGranted(permission) ? PermissionAnswer.Granted : PermissionAnswer.Denied);
}
