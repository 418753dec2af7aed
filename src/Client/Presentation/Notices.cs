namespace Duskhollow;

/// <summary>Tells the player something in passing.</summary>
public static class Notices
{
    /// <summary>Shows a text, or the text of a key, for a moment over everything else.</summary>
    public static void Show(string text, float seconds = 2) =>
        Popups.ShowNotice(UtilityUI.canvasOverlayTf, Utilities.GetLocalize(text), seconds);

    /// <summary>Takes back what is no longer true.</summary>
    public static void Hide(string text) => Popups.HideNotice(Utilities.GetLocalize(text));
}
