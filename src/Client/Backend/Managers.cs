namespace Duskhollow;

// Who knows the ways to the service.
internal static partial class Managers
{
    public static PlayfabManager Playfab => GameInstaller.Instance.GetManager<PlayfabManager>();
}
