/*
 * Holds couple notifications in a queue and works them off one at a time, oldest first. The
 * message listener appends to _lsData, and the loop started on the first frame takes the head,
 * waits until it has been handled and then drops it. ShowNotificationPopup chooses by code what
 * happens: cached couple state is renewed or forgotten, a popup may open, and a signal tells open
 * views such as CouplePopup to load again or close. Logging out empties both the queue and the
 * cached state.
 */
namespace Duskhollow;

// what the partner and those who propose do, told one after the other
public sealed partial class CoupleController
{
    private const float SecondsBeforeFirst = 5;
    private const float SecondsBetween = 2;

    private readonly List<PushNotification> _lsData = [];

    protected override void OnCreate()
    {
        this.RegisterListener<PushNotification>(OnMesseageListener);
        this.RegisterListener<LogoutSignal>(OnLogout);
    }

    protected override void OnFirstFrame() => Start(HandleNotificationLoop);

    private void OnMesseageListener(PushNotification notification)
    {
        // The comparison is ordinal, so case counts. With no data or no code the chain gives null,
        // which is not true, and the notification is passed over. The loop's dictData! and the
        // lookup of the code in ShowNotificationPopup rely on this check.
        if (notification.dictData?.GetValueOrDefault(NotificationKey.Code)?.StartsWith("couple_", StringComparison.Ordinal) == true)
            _lsData.Add(notification);
    }

    // the next player has a life of their own
    private void OnLogout(LogoutSignal signal)
    {
        _lsData.Clear();
        lsCoupleRequest = [];
        ForgetCouple();
    }

    /// <summary>
    /// Shared by logout and a finished divorce. An empty CoupleId is what the views test for "no
    /// couple", and the two times are unset together with the data they belong to.
    /// </summary>
    private void ForgetCouple()
    {
        CoupleId = "";
        (coupleProfileData, playerCoupleDailyData, coupleGiftCollectionData) = (null, null, null);
        _lastGetMyCoupleDataTime = _lastGetCoupleGiftCollection = null;
        ForgetBoards();
    }

    private async Task HandleNotificationLoop(Routine routine)
    {
        await routine.Seconds(SecondsBeforeFirst);
        while (true)
        {
            // While there is no time for it, the notice stays at the head and is looked at again
            // after SecondsBetween. The same pause follows each handled notice, so the third of
            // three waiting ones comes at least 4 seconds after the first.
            if (_lsData.Count > 0 && HasTime())
            {
                var notice = _lsData[0];
                try
                {
                    await routine.For(ShowNotificationPopup(notice.dictData!));
                }
                catch (Exception error) when (error is not OperationCanceledException)
                {
                    // A notice that fails is logged and still removed below, so it can't block
                    // those behind it. Cancellation is not caught and ends the loop.
                    Log.Exception(TAG, error);
                }

                // Removed by object, not by index: a logout during the wait may have emptied the
                // list, and then this finds nothing, where RemoveAt(0) would throw or drop a newer
                // notice.
                _lsData.Remove(notice);
            }

            await routine.Seconds(SecondsBetween);
        }
    }

    // who plays has no eyes for it, and at home it comes after what greets the player
    private static bool HasTime()
    {
        return Screens.IsCurrentScreen(ScreenGame.Home) ? LateRewards.HasTime : !Screens.IsSceneGame();
    }

    private async Task ShowNotificationPopup(Dictionary<string, string> data)
    {
        var code = data[NotificationKey.Code];
        switch (code)
        {
            // When the server call gives false, the proposal counts as open and is shown. When it
            // gives true, the sender must still be found in lsCoupleRequest.
            case CoupleNotificationCode.ProposalReceived:
                // it may have been answered or taken back before there was time to tell of it
                var isOpen = !await GetCoupleRequestsFromServer(CoupleRequestType.PROPOSAL) || lsCoupleRequest.Exists(request => request.senderId == data.GetValueOrDefault(NotificationKey.From));
                this.PostEvent(new CoupleDataUpdateSignal());
                if (isOpen)
                    ShowReceivedCoupleProposalPopup(data);
                break;
            case CoupleNotificationCode.ProposalAccepted:
                ShowCoupleCongratulationOnAccepted(data);
                break;
            case CoupleNotificationCode.ProposalRejected or CoupleNotificationCode.ProposalCanceled:
                // the ring of a declined proposal is back in the bag
                await Playfab.PlayerService.GetInventoryData();
                this.PostEvent(new CoupleDataUpdateSignal());
                break;
            case CoupleNotificationCode.Changed:
                // Unset before the signal, so that a view which loads again because of it already
                // finds no time here.
                _lastGetMyCoupleDataTime = null;
                this.PostEvent(new CoupleDataUpdateSignal());
                break;
            // The guard both reads the data and decides: if Read gives null, the switch goes on to
            // the shared case further down, which logs the error.
            case CoupleNotificationCode.DivorceRequested when Read<ReceivedDivorceRequestAdditionalData>(data, nameof(CoupleNotificationCode.DivorceRequested)) is { } divorce:
                var end = Utilities.GetDateTimeFromTimeStamp(divorce.tsMediationDeadline).ToLocalTime();
                Tell(Utilities.GetLocalize("COUPLE_DIVORCE_REQUEST_NOTIFICATION")
                    .Replace("{ts_mediation_deadline}", $"{Utilities.PlainDate(end)} {end:HH:mm}"));
                break;
            // It is enough that AdditionalData is there; its content is not read for this message.
            case CoupleNotificationCode.MediationRequested when data.GetValueOrDefault(NotificationKey.AdditionalData) is { Length: > 0 }:
                Tell(Utilities.GetLocalize("COUPLE_MEDIATION_REQUEST_NOTIFICATION"));
                break;
            case CoupleNotificationCode.MediationAccepted:
                Tell(Utilities.GetLocalize("COUPLE_MEDIATION_ACCEPTED_NOTIFICATION"));
                break;
            case CoupleNotificationCode.DivorceFinalized:
                // The state is cleared before the signal and the popup, so whatever reacts to them
                // already sees a player without a couple.
                ForgetCouple();
                this.PostEvent(new CoupleDivorceFinalizedSignal());
                Popups.GetPopupGenericConfirm(Utilities.GetLocalize("COUPLE_DIVORCE_FINALIZED"), null, "NOTICE").ComeUnasked();
                break;
            // Reached when the guards of the two cases above have failed, so it has to stay below
            // them.
            case CoupleNotificationCode.DivorceRequested or CoupleNotificationCode.MediationRequested:
                Log.Error(TAG, $"{code}: AdditionalData=null");
                break;
            default:
                Log.Error(TAG, $"ShowNotificationPopup: Unknown couple code={code}");
                break;
        }
    }

    // the couple's page reads everything anew
    private void Tell(string text)
    {
        _lastGetMyCoupleDataTime = null;
        Popups.GetPopupGenericConfirm(text, null, "NOTICE").ComeUnasked();
        this.PostEvent(new CoupleDataUpdateSignal());
    }

    /// <summary>
    /// Here the player is the one asked and takes the eve side, while the sender of the
    /// notification becomes adam. Without readable ring data no popup opens.
    /// </summary>
    private void ShowReceivedCoupleProposalPopup(Dictionary<string, string> data)
    {
        if (Read<ReceivedCoupleProposalAdditionalData>(data, nameof(ShowReceivedCoupleProposalPopup)) is not { } proposal)
            return;
        var me = Admin.playerData;
        var popup = Popups.ShowPopup<CoupleReceivedProposalPopup>(UtilityUI.LowPopupContainerTf!);
        popup.ComeUnasked();
        popup.SetData(new CoupleProposalData
        {
            evePlayerId = me.playerId,
            eveAvatar = me.avatar.currentAvatar,
            adamPlayerId = data.GetValueOrDefault(NotificationKey.From, ""),
            adamAvatar = data.GetValueOrDefault(NotificationKey.ImageUrl, ""),
            adamDisplayName = data.GetValueOrDefault(NotificationKey.DisplayName, ""),
            weddingRingId = proposal.ringId,
        });
    }

    /// <summary>
    /// The other way round from a received proposal: the player proposed and is adam, and the
    /// partner who accepted is eve, known from the notification and its additional data.
    /// </summary>
    private void ShowCoupleCongratulationOnAccepted(Dictionary<string, string> data)
    {
        if (Read<CoupleProposalAcceptedAddtionalData>(data, nameof(ShowCoupleCongratulationOnAccepted)) is not { } accepted)
            return;
        // The new id is set and the open requests are emptied before the signal, because
        // CouplePopup chooses between the couple and the proposals by CoupleId.
        SetCoupleId(accepted.coupleId);
        lsCoupleRequest.Clear();
        this.PostEvent(new CoupleDataUpdateSignal());
        var me = Admin.playerData;
        var popup = Popups.ShowPopup<CoupleCongratulationPopup>(UtilityUI.LowPopupContainerTf!);
        popup.ComeUnasked();
        popup.SetData(new CoupleCongratulationData
        {
            adamPlayerId = me.playerId,
            adamDisplayName = me.displayName,
            adamAvatar = me.avatar.currentAvatar,
            lsAdamSkin = Utilities.ConvertSkinsCharacterToList(_inventoryManager.GetSkinCharacter(_inventoryManager.gender)),
            evePlayerId = data.GetValueOrDefault(NotificationKey.From, ""),
            eveDisplayName = data.GetValueOrDefault(NotificationKey.DisplayName, ""),
            eveAvatar = data.GetValueOrDefault(NotificationKey.ImageUrl, ""),
            lsEveSkin = [.. accepted.dictEveSkin.Keys],
            weddingRingId = accepted.ringId,
        });
    }

    /// <summary>
    /// Gives null, after logging with the name in asked, when AdditionalData is missing or empty.
    /// The text itself may also deserialize to null, so callers have to test the result in both
    /// cases.
    /// </summary>
    private static T? Read<T>(Dictionary<string, string> data, string asked)
        where T : class
    {
        if (data.GetValueOrDefault(NotificationKey.AdditionalData) is { Length: > 0 } text)
            return Utilities.DeserializeObject<T>(text);
        Log.Error(TAG, $"{asked}: partner={data.GetValueOrDefault(NotificationKey.From)} AdditionalData=null");
        return null;
    }
}
