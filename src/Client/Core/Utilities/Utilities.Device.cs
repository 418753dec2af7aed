namespace Duskhollow;

public static partial class Utilities
{
    /// <summary>Whether an advert that pays the player can be shown.</summary>
    public static bool IsRewardedVideoAvailable() => Platform.Current.Adverts.IsAvailable(AdvertKind.RewardedVideo);

    /// <summary>Ends the program.</summary>
    public static void ExitGame() => Game.Current.Platform.Close();

    /// <summary>The page of the community on the player's server.</summary>
    public static string GetFanpageLink()
    {
        var pages = Platform.Current.Deployment.FanPages;
        return pages.GetValueOrDefault(DataManager.GetString(SaveTag.SERVER_CODE_MATCHING, "EN")) ?? pages.GetValueOrDefault("EN", "");
    }
}
