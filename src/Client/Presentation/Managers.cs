namespace Duskhollow;

// Who shows things, and lets them be heard.
internal static partial class Managers
{
    public static PopupManager Popups => GameInstaller.Instance.GetManager<PopupManager>();

    public static SoundManager Sounds => GameInstaller.Instance.GetManager<SoundManager>();
}
