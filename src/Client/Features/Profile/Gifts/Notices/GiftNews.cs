namespace Duskhollow;

/// <summary>Keeps the news of gifts until a screen can tell them: at the log-in they come before home is there.</summary>
public sealed class GiftNews : Component
{
    public List<PushNotification> Waiting { get; } = [];

    public static string GiverOf(PushNotification notification) => notification.dictData!.GetValueOrDefault(NotificationKey.From, "");

    public static AttractiveGiftInNotificationData? ReadGift(PushNotification notification) =>
        notification.dictData!.GetValueOrDefault(NotificationKey.AdditionalData) is { Length: > 0 } text ? Utilities.DeserializeObject<AttractiveGiftInNotificationData>(text) : null;

    /// <summary>For developers: news of a gift that nobody has sent.</summary>
    public void TestNotice(string giftId, int quantity) => Waiting.Add(new()
    {
        dictData = new()
        {
            [NotificationKey.Code] = NotificationKey.ReceiveAttractiveGift,
            [NotificationKey.From] = "TestUser",
            [NotificationKey.ImageUrl] = "avatar_3",
            [NotificationKey.AdditionalData] = Utilities.SerializeObject(new AttractiveGiftInNotificationData { giftId = giftId, quantity = quantity }),
        },
    });

    protected override void OnCreate()
    {
        this.RegisterListener<PushNotification>(OnMesseageListener);
        this.RegisterListener<LogoutSignal>(_ => Waiting.Clear());
    }

    private void OnMesseageListener(PushNotification notification)
    {
        if (notification.dictData?.GetValueOrDefault(NotificationKey.Code) == NotificationKey.ReceiveAttractiveGift)
            Waiting.Add(notification);
    }
}
