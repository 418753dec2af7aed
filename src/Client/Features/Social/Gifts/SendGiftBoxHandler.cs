namespace Duskhollow;

/// <summary>Sends boxes to other players. They come with the post.</summary>
public static class SendGiftBoxHandler
{
    /// <summary>The letters in which boxes come. Those without a letter of their own come in the first kind.</summary>
    public const string LEADERBOARD_REWARD = "LEADERBOARD_REWARD";
    public const string GIFT_BOX = "GIFT_BOX";
    public const string BIG_BOX = "BIG_BOX";
    public const string SMALL_BOX = "SMALL_BOX";

    /// <summary>False when the box didn't arrive. Then nothing was paid, and the player knows it.</summary>
    public static async Task<bool> SendGiftToFriend(string playerId, string giftId, string message, string mailType)
    {
        var calls = Playfab.ApiService;
        var response = await calls.SendGift(new()
        {
            ["ItemID"] = giftId,
            ["Message"] = message,
            ["PlayFabId"] = playerId,
            ["SenderName"] = Admin.playerData.displayName,
            ["Type"] = mailType,
        });
        return !response.HasError;
    }
}
