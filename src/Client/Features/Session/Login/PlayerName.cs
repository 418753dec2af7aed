namespace Duskhollow;

/// <summary>What a player may be called.</summary>
internal static class PlayerName
{
    private const int Shortest = 4;
    private const int Longest = 60;
    private const int MostDraws = 5;

    /// <summary>The name to send: without blanks around it, and a made-up one in place of nothing. Null, and the player is told why, when it can't be taken.</summary>
    public static async Task<string?> Check(PopupManager popupManager, string written)
    {
        var name = written.Trim();
        if (name == "")
            name = await Free(Utilities.RandomName());
        if (name.Length is < Shortest or > Longest)
        {
            popupManager.ShowPopupGenericError(Utilities.GetLocalize("MSG_INPUT_NAME"));
            return null;
        }

        if (!BadWordFilterManager.CheckBadWords(name))
            return name;
        Notices.Show("bad_word_alert");
        return null;
    }

    /// <summary>A made-up name as it is, or another one if somebody is called that already.</summary>
    public static async Task<string> Free(string name)
    {
        var service = Playfab.ApiService;
        for (var draws = 1; draws < MostDraws && await service.IsNameTaken(name); draws++)
            name = Utilities.RandomName();
        return name;
    }
}
