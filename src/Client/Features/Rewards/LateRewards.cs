namespace Duskhollow;

/// <summary>Tells at home, or in a party's room, what matches have brought that ended after the player had died and left, or whose window was closed before the result.</summary>
public sealed class LateRewards : Component
{
    private const float SecondsBetween = 2;

    private readonly List<MatchResult> waiting = [];
    private LateRewardPopup? popup;
    private bool isOpening;

    /// <summary>Whether a result waits or shows. What else greets the player at home waits for it.</summary>
    public bool IsTelling => waiting.Count > 0 || isOpening || popup.Exists();

    /// <summary>Whether the player has time for what came late: what greets him at home comes first, or both would lie over each other.</summary>
    public static bool HasTime => IsThere(static greetings => greetings.IsEmpty);

    // whoever is asked back into his match reads it there
    private static bool IsThere(Predicate<HomeQueue> isFree) => !GameInstaller.Instance.GetManager<VlmMatchmaking>().AsksBack && GameInstaller.Instance.GetManager<GameManager>().screen switch
    {
        ScreenGame.Home => Game.Current.Root.Find<HomeQueue>() is not { } greetings || isFree(greetings),
        ScreenGame.PlayWithFriends => true,
        _ => false,
    };

    private static bool CanTell => IsThere(static greetings => !greetings.IsShowing);

    protected override void OnCreate()
    {
        this.RegisterListener<PushNotification>(Note);
        this.RegisterListener<LogoutSignal>(Forget);
        this.RegisterListener<MatchResult>(Keep);
        if (Utilities.DeserializeObject<MatchResult>(DataManager.GetString(SaveTag.UnseenResult)) is { } unseen)
            waiting.Add(unseen);
        Repeat(ShowNext, SecondsBetween, SecondsBetween);
    }

    private void Note(PushNotification notification)
    {
        if (notification.dictData is { } data && data.GetValueOrDefault(NotificationKey.Code) == NotificationKey.LateReward
            && Utilities.DeserializeObject<MatchResult>(data.GetValueOrDefault(NotificationKey.AdditionalData) ?? "") is { } result
            && GameInstaller.Instance.GetManager<GameManager>().GetMatchResult(result.matchId) is null)
            waiting.Add(result);
    }

    // the match shows it by itself, unless its window is closed before
    private void Keep(MatchResult result)
    {
        waiting.RemoveAll(other => other.matchId == result.matchId);
        DataManager.SetString(SaveTag.UnseenResult, Utilities.SerializeObject(result));
    }

    /// <summary>The player has seen, or doesn't want to see, what his last match has brought.</summary>
    public static void Seen() => DataManager.SetString(SaveTag.UnseenResult, "");

    private void Forget(LogoutSignal signal)
    {
        waiting.Clear();
        Seen();
    }

    private async void ShowNext()
    {
        var installer = GameInstaller.Instance;
        if (waiting.Count == 0 || isOpening || popup.Exists() || !CanTell)
            return;
        isOpening = true;
        try
        {
            // the service has booked everything already
            var players = installer.GetManager<PlayfabManager>().PlayerService;
            players.GetDailyData();
            await players.LoadDataAdmin();
            if (!CanTell || waiting is not [var result, ..])
                return;
            waiting.RemoveAt(0);
            Seen();
            RoomPopup.StopAskingBack();
            popup = installer.GetManager<PopupManager>().ShowPopup<LateRewardPopup>(UtilityUI.LowPopupContainerTf!);
            popup.SetData(result);
        }
        finally
        {
            isOpening = false;
        }
    }
}
