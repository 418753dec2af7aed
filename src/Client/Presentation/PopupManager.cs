namespace Duskhollow;

/// <summary>Opens dialogs and notices.</summary>
public class PopupManager : Component
{
    /// <summary>Asks the player something; the title is a key of the text table.</summary>
    public virtual void ShowPopupGenericConfirm(string description, Action? cbOK, string titleKey, Action? cbCancel = null) => Tell(description);

    /// <summary>Tells the player what went wrong, with a smaller line for the makers.</summary>
    public virtual void ShowPopupGenericError(string errorDescription, string detailError = "", Action? cbOK = null, bool isAlignCenter = false) => Tell(errorDescription);

    /// <summary>Tells the player why they can't go on. OK opens the address, if there is one.</summary>
    public virtual void ShowLocalPopupGenericError(string errorDescription, string redirectUrl = "", Action? cbOK = null, bool isAlignCenter = false) => Tell(errorDescription);

    /// <summary>Tells a player for how long and why they are banned.</summary>
    public virtual void ShowPopupBanInfo(IReadOnlyDictionary<string, string> dictLocalized) => Tell(Utilities.GetLocalize(HttpSpecialErrorString.BANNED));

    /// <summary>Shows a text that goes away by itself.</summary>
    public virtual void ShowNotice(Box? parentTransform, string des, float seconds) => Tell(des);

    private static void Tell(string text) => Log.Warning(nameof(PopupManager), text);
}
