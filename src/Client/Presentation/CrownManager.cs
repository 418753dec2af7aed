namespace Duskhollow;

/// <summary>Shows crowns: those that players have earned, and those of the few whom the village honours.</summary>
public static class CrownManager
{
    private const string Honour = "crown";

    /// <summary>Shows the crown of a player, or none.</summary>
    /// <param name="earned">The item that the player wears; it goes before the honour.</param>
    public static void CheckShowCrown(string userId, Image crown, string? earned)
    {
        var isEarned = !string.IsNullOrEmpty(earned);
        crown.Object.SetActive(isEarned || Admin.clientSettingSystemData.setting.arrayCrowPlayerId.Contains(userId));
        if (crown.Object.ActiveSelf)
            crown.Sprite = isEarned ? Assets.GetIcon(earned!) : Honour;
    }
}
