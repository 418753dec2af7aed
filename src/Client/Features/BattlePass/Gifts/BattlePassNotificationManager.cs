/*
 * Queues gift notifications as they arrive and lets a repeating timer turn the oldest into a
 * BattlePassSuccessPopup. Entries wait in _lsData while the last popup is still open or another
 * screen than home is shown. Logging out empties the queue, so that gifts for one account aren't
 * told to the next.
 */
namespace Duskhollow;

/// <summary>Tells at home, one after the other, which friends have given the player a pass.</summary>
public sealed class BattlePassNotificationManager : Component
{
    private const float SecondsBetween = 5;

    private readonly List<PushNotification> _lsData = [];
    private BattlePassSuccessPopup? _popup;

    protected override void OnCreate()
    {
        this.RegisterListener<PushNotification>(OnMesseageListener);
        this.RegisterListener<LogoutSignal>(OnLogout);
        Repeat(ShowNext, SecondsBetween, SecondsBetween);
    }

    private void OnMesseageListener(PushNotification notification)
    {
        // Nothing without dictData gets into the queue, which is why ShowNext can read it without
        // a null check.
        if (notification.dictData is { } data && data.GetValueOrDefault(NotificationKey.Code) == NotificationKey.ReceiveBattlePass && data.ContainsKey(NotificationKey.From))
            _lsData.Add(notification);
    }

    private void OnLogout(LogoutSignal signal) => _lsData.Clear();

    private void ShowNext()
    {
        if (_lsData.Count == 0 || _popup.Exists() || !Screens.IsCurrentScreen(ScreenGame.Home))
            return;
        var data = _lsData[0].dictData!;
        _lsData.RemoveAt(0);
        var giver = data.GetValueOrDefault(NotificationKey.From) ?? "";
        _popup = BattlePassSuccessPopup.Open(new FriendInfo { TitleDisplayName = giver, FriendPlayFabId = giver, Avatar = data.GetValueOrDefault(NotificationKey.ImageUrl) ?? "" }, false);
        _popup.ComeUnasked();
    }
}
