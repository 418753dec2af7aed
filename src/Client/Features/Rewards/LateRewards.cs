namespace Duskhollow;

/// <summary>Tells at home what matches have brought that ended after the player had died and left.</summary>
public sealed class LateRewards : Component
{
    private const float SecondsBetween = 2;

    private readonly List<MatchResult> waiting = [];
    private LateRewardPopup? popup;
    private bool isOpening;

    // what greets the player at home comes first, or both would lie over each other; and whoever is asked back into his match reads it there
    private static bool IsBusy => Game.Current.Root.Find<HomeQueue>() is { IsEmpty: false }
        || GameInstaller.Instance.GetManager<VlmMatchmaking>().AsksBack || !GameInstaller.Instance.GetManager<GameManager>().IsCurrentScreen(ScreenGame.Home);

    protected override void OnCreate()
    {
        this.RegisterListener<PushNotification>(Note);
        this.RegisterListener<LogoutSignal>(Forget);
        this.RegisterListener<MatchResult>(shown => waiting.RemoveAll(result => result.matchId == shown.matchId));
        Repeat(ShowNext, SecondsBetween, SecondsBetween);
    }

    private void Note(PushNotification notification)
    {
        if (notification.dictData is { } data && data.GetValueOrDefault(NotificationKey.Code) == NotificationKey.LateReward
            && Utilities.DeserializeObject<MatchResult>(data.GetValueOrDefault(NotificationKey.AdditionalData) ?? "") is { } result)
            waiting.Add(result);
    }

    private void Forget(LogoutSignal signal) => waiting.Clear();

    private async void ShowNext()
    {
        var installer = GameInstaller.Instance;
        if (waiting.Count == 0 || isOpening || popup.Exists() || IsBusy)
            return;
        isOpening = true;
        try
        {
            // the service has booked everything already
            var players = installer.GetManager<PlayfabManager>().PlayerService;
            players.GetDailyData();
            await players.LoadDataAdmin();
            if (IsBusy || waiting is not [var result, ..])
                return;
            waiting.RemoveAt(0);
            popup = installer.GetManager<PopupManager>().ShowPopup<LateRewardPopup>(UtilityUI.canvasOverlayTf!);
            popup.SetData(result);
        }
        finally
        {
            isOpening = false;
        }
    }
}
