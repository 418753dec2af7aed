namespace Duskhollow;

/// <summary>Tells at home what matches have brought that ended after the player had died and left.</summary>
public sealed class LateRewards : Component
{
    private const float SecondsBetween = 2;

    private readonly Queue<MatchResult> waiting = [];
    private LateRewardPopup? popup;
    private bool isOpening;

    // what greets the player at home comes first, or both would lie over each other
    private static bool IsGreeted => Game.Current.Root.Find<HomeQueue>() is { IsEmpty: false };

    protected override void OnCreate()
    {
        this.RegisterListener<PushNotification>(Note);
        this.RegisterListener<LogoutSignal>(Forget);
        Repeat(ShowNext, SecondsBetween, SecondsBetween);
    }

    private void Note(PushNotification notification)
    {
        if (notification.dictData is { } data && data.GetValueOrDefault(NotificationKey.Code) == NotificationKey.LateReward
            && Utilities.DeserializeObject<MatchResult>(data.GetValueOrDefault(NotificationKey.AdditionalData) ?? "") is { } result)
            waiting.Enqueue(result);
    }

    private void Forget(LogoutSignal signal) => waiting.Clear();

    private async void ShowNext()
    {
        var installer = GameInstaller.Instance;
        if (waiting.Count == 0 || isOpening || popup.Exists() || IsGreeted || !installer.GetManager<GameManager>().IsCurrentScreen(ScreenGame.Home))
            return;
        isOpening = true;
        try
        {
            // the service has booked everything already
            var players = installer.GetManager<PlayfabManager>().PlayerService;
            players.GetDailyData();
            await players.LoadDataAdmin();
            if (IsGreeted || !waiting.TryDequeue(out var result))
                return;
            popup = installer.GetManager<PopupManager>().ShowPopup<LateRewardPopup>(UtilityUI.canvasOverlayTf!);
            popup.SetData(result);
        }
        finally
        {
            isOpening = false;
        }
    }
}
