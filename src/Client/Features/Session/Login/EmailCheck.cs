namespace Duskhollow;

/// <summary>Looks at a written mail address before a code is sent there. Only the player knows whether an unusual address is a slip of the pen.</summary>
internal static class EmailCheck
{
    /// <param name="accepted">Gets the address to use; isn't called for one that is none.</param>
    public static void Run(PopupManager popupManager, string email, Action<string> accepted)
    {
        email = email.Trim();
        if (!Utilities.IsEmailValid(email))
        {
            Notices.Show("EMAIL_EMPTY");
            return;
        }

        var corrected = EmailCorrection.CorrectEmailIfNeeded(email);
        if (corrected.Equals(email, StringComparison.OrdinalIgnoreCase))
        {
            accepted(corrected);
            return;
        }

        // a stranger may have the misspelt one: the buttons say what they do, and the cross does nothing
        var popup = popupManager.GetPopupGenericConfirm(
            Utilities.GetLocalizeParameter(Utilities.GetLocalize("EMAIL_CORRECTION"), corrected),
            () => accepted(corrected),
            "NOTICE",
            () => accepted(email));
        popup.SetOkButtonText(Utilities.GetLocalize("EMAIL_CORRECTION_YES"));
        popup.SetCancelButtonText(Utilities.GetLocalize("EMAIL_CORRECTION_NO"));
    }
}
