namespace Duskhollow;

/// <summary>Tells the player something in passing.</summary>
public static class Notices
{
    /// <summary>Shows a text, or the text of a key, for a moment over everything else.</summary>
    public static void Show(string text, float seconds = 2) =>
        GameInstaller.Instance.GetManager<PopupManager>().ShowNotice(UtilityUI.canvasOverlayTf, Utilities.GetLocalize(text), seconds);
}
