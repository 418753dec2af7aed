namespace Duskhollow;

/// <summary>Opens dialogs and notices.</summary>
public sealed class PopupManager : Component
{
    /// <summary>Asks the player something; the title is a key of the text table.</summary>
    public void ShowPopupGenericConfirm(string description, Action? cbOK, string titleKey, Action? cbCancel = null)
    {
    }
}
