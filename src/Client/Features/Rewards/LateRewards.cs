namespace Duskhollow;

/// <summary>
/// Tells at home, or in a party's room, what matches have brought to a player who hasn't seen it: he had died and left before the end, his window was closed,
/// or his party has gone on into the next match.
/// </summary>
public sealed class LateRewards : Component
{
    private const float SecondsBetween = 2;

    private readonly List<MatchResult> waiting = [];
    private readonly List<GrantedItemsResult> prizes = [];
    private BasePopup? popup;
    private bool isOpening;
    [Manager] private Possessions _possessions = null!;

    /// <summary>Whether a result waits or shows. What else greets the player at home waits for it.</summary>
    public bool IsTelling => waiting.Count > 0 || prizes.Count > 0 || isOpening || popup.Exists();

    /// <summary>Whether the player has time for what came late: what greets him at home comes first, or both would lie over each other.</summary>
    public static bool HasTime => IsThere(static greetings => greetings.IsEmpty);

    // whoever is asked back into his match reads it there
    private static bool IsThere(Predicate<HomeQueue> isFree) => !GameInstaller.Instance.GetManager<VlmMatchmaking>().AsksBack && Screens.screen switch
    {
        ScreenGame.Home => Game.Current.Root.Find<HomeQueue>() is not { } greetings || isFree(greetings),
        ScreenGame.PlayWithFriends => true,
        _ => false,
    };

    // a wheel that still turns tells its prize itself, and whoever is on the way into the next match has no time to read
    private bool CanTell => !_possessions.IsHeld && !UtilityUI.IsWaiting && IsThere(static greetings => !greetings.IsShowing);

    protected override void OnCreate()
    {
        this.RegisterListener<PushNotification>(Note);
        this.RegisterListener<LogoutSignal>(Forget);
        this.RegisterListener<MatchResult>(Hear);
        waiting.AddRange(Utilities.DeserializeObject<List<MatchResult>>(DataManager.GetString(SaveTag.UnseenResults)) ?? []);
        prizes.AddRange(Utilities.DeserializeObject<List<GrantedItemsResult>>(DataManager.GetString(SaveTag.UnseenPrizes)) ?? []);
        Repeat(ShowNext, SecondsBetween, SecondsBetween);
    }

    private void Note(PushNotification notification)
    {
        if (notification.dictData is { } data && data.GetValueOrDefault(NotificationKey.Code) == NotificationKey.LateReward
            && Utilities.DeserializeObject<MatchResult>(data.GetValueOrDefault(NotificationKey.AdditionalData) ?? "") is { } result
            && Screens.GetMatchResult(result.matchId) is null)
            Keep(result);
    }

    // a match shows it by itself, unless its player is gone before; whoever watches a friend hears what the friend gets
    private void Hear(MatchResult result)
    {
        if (!GameInstaller.Instance.GetManager<PWFManager>().IsFriend())
            Keep(result);
    }

    /// <summary>Keeps what a match has brought until the player has seen it.</summary>
    public void Keep(MatchResult result)
    {
        waiting.RemoveAll(other => other.matchId == result.matchId);
        waiting.Add(result);
        Save(waiting);
    }

    /// <summary>Keeps a prize that was drawn until its wheel has shown it, and what is in a box until it is unpacked.</summary>
    public void Keep(GrantedItemsResult prize)
    {
        if (!prizes.Contains(prize))
            prizes.Add(prize);
        SavePrizes();
    }

    /// <summary>The player has seen what a match has brought.</summary>
    public void Seen(MatchResult result)
    {
        waiting.RemoveAll(other => other.matchId == result.matchId);
        Save(waiting);
    }

    /// <summary>The player has seen a prize.</summary>
    public void Seen(GrantedItemsResult prize)
    {
        prizes.Remove(prize);
        SavePrizes();
    }

    private static void Save(IEnumerable<MatchResult> unseen) => DataManager.SetString(SaveTag.UnseenResults, Utilities.SerializeObject(unseen));

    private void SavePrizes() => DataManager.SetString(SaveTag.UnseenPrizes, Utilities.SerializeObject(prizes));

    private void Forget(LogoutSignal signal)
    {
        waiting.Clear();
        prizes.Clear();
        Save([]);
        SavePrizes();
    }

    private async void ShowNext()
    {
        if (waiting.Count + prizes.Count == 0 || isOpening || popup.Exists() || !CanTell)
            return;
        isOpening = true;
        try
        {
            // the service has booked everything already
            await ApiCaller.Unasked(static () => Task.WhenAll(Playfab.PlayerService.ReadDay(), Playfab.PlayerService.LoadDataAdmin()));
            if (!CanTell)
                return;

            // the next match may close it unread, and then it is told again
            if (waiting is [var result, ..])
            {
                Save(waiting.Skip(1));
                RoomPopup.StopAskingBack();
                if (result.isRead)
                {
                    OpenGift(result);
                    return;
                }

                var reward = Popups.ShowPopup<LateRewardPopup>(UtilityUI.LowPopupContainerTf!);
                reward.SetData(result);
                reward.CallbackClosePopup += () => OpenGift(result);
                popup = reward;
            }
            else if (prizes is [var prize, ..])
            {
                Popups.ShowGrantedReward(prize, () => Seen(prize), UtilityUI.canvasOverlayTf);
                popup = UtilityUI.canvasOverlayTf!.Object.FindAll<BasePopup>().LastOrDefault();
            }

            popup?.ComeUnasked();
        }
        catch (InvalidOperationException)
        {
            // without a line it is told later
        }
        finally
        {
            isOpening = false;
        }
    }

    private void OpenGift(MatchResult result)
    {
        MatchRewards.GiftNewbie(result);
        popup = UtilityUI.canvasOverlayTf!.Object.Find<OpenLotteryBoxPopup>();
    }
}
