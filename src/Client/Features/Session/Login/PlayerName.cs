namespace Duskhollow;

/// <summary>What a player may be called.</summary>
internal static class PlayerName
{
    private const int Shortest = 4;
    private const int Longest = 60;

    /// <summary>The name to send: without blanks around it, and a made-up one in place of nothing. Null, and the player is told why, when it can't be taken.</summary>
    public static string? Check(PopupManager popupManager, string written)
    {
        var name = written.Trim();
        if (name == "")
            name = Utilities.RandomName();
        if (name.Length is < Shortest or > Longest)
        {
            popupManager.ShowPopupGenericError(Utilities.GetLocalize("MSG_INPUT_NAME"));
            return null;
        }

        if (!BadWordFilterManager.CheckBadWords(name))
            return name;
        popupManager.ShowNotice(UtilityUI.canvasOverlayTf, Utilities.GetLocalize("bad_word_alert"), 2);
        return null;
    }
}
