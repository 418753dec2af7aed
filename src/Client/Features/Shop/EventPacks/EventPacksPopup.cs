/*
 * Holds the common flow of the offer popups and the two plain ones, for a single pack and for a
 * fixed set of views. SetData stores the offer and the player's record, fills the head, lets the
 * subclass draw its packs through ShowPacks and starts the countdown. The pack views call Claim,
 * which asks the service for a free pack or opens the purchase for a priced one. Both ways end in
 * Take, which shows the reward, changes the shared record, opens the next pack and has the
 * subclass redraw through OnTaken.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>What the popups of all offers share: their head, their end, and how a pack is taken or bought.</summary>
public abstract class EventPacksPopup : BasePopup
{
    [FromTemplate] private Text _txtEventName = null!;
    [FromTemplate] private Text _txtEventType = null!;
    [FromTemplate] private Text _txtTimeRemain = null!;
    [FromTemplate] private Image _imgPopupBackground = null!;

    [Manager] private EventIAPController _eventIAPController = null!;

    protected EventIAPData _eventIAPData { get; private set; } = new();

    /// <summary>The very record that the home screen asks about: what is taken here is taken there.</summary>
    protected PlayerEventIAPData _playerEventData { get; private set; } = new();

    public void SetData(EventIAPData? eventData, PlayerEventIAPData playerEventData)
    {
        if (eventData is null)
        {
            Hide();
            return;
        }

        (_eventIAPData, _playerEventData) = (eventData, playerEventData);
        _txtEventName.Value = Utilities.GetLocalize(eventData.eventNameLocalizedKey);
        _txtEventType.Value = Utilities.GetLocalize(eventData.eventType.ToString());
        _imgPopupBackground.Sprite = Picture("_popup");
        ShowPacks();
        Cancel(CountDown);
        Repeat(CountDown, 0, 1);
    }

    /// <summary>
    /// Runs after both records are stored, and by default again after each pack taken, so it must
    /// be fit to run repeatedly.
    /// </summary>
    protected abstract void ShowPacks();

    /// <summary>A pack is the player's, and the next one is open.</summary>
    /// <param name="next">Null after the last one.</param>
    protected virtual void OnTaken(EventIAPPackData pack, PlayerEventIAPPackData? next) => ShowPacks();

    /// <summary>
    /// A pack without a record gets a locked or unlocked state by the record's defaults, and it is
    /// stored so that later calls return the same object and changes to it last.
    /// </summary>
    protected PlayerEventIAPPackData StateOf(EventIAPPackData pack)
    {
        if (!_playerEventData.dictPackStatus.TryGetValue(pack.packId, out var state))
            _playerEventData.dictPackStatus[pack.packId] = state = new PlayerEventIAPPackData { packId = pack.packId };
        return state;
    }

    protected string Picture(string part) => Assets.GetIcon(_eventIAPData.eventTheme + part);

    /// <summary>Takes a free pack, or lets the player buy another one.</summary>
    protected async void Claim(EventIAPPackData pack)
    {
        if (pack.price != EventIAPController.Free)
        {
            Buy(pack);
            return;
        }

        // The controller keeps what was granted in LatestGrant, which is read right after an "OK";
        // on any other answer the pack stays unclaimed.
        var answer = await Waiting.For(_eventIAPController.ClaimFreePack(_eventIAPData.eventName, pack.packId));

        if (answer == "OK")
            Take(pack, _eventIAPController.LatestGrant);
    }

    /// <summary>
    /// Closing the popup is the moment when the controller hears that all packs are taken, not the
    /// last claim itself.
    /// </summary>
    protected override void OnDeactivated()
    {
        if (_eventIAPData.eventName != "")
            _eventIAPController.SendClaimedPacksIfNeeded(_eventIAPData.eventName, _playerEventData);
    }

    private void Buy(EventIAPPackData pack)
    {
        // The price of a pack is the uid of a shop product; without such a product there is
        // nothing to buy.
        if (GlobalData.Get<ShopIAP>()?.lsShopPack?.Find(product => product.uid == pack.price) is not { } product)
        {
            Notices.Show("BUY_FAILED");
            return;
        }

        // Goes along with the purchase to name the offer and the pack it is for.
        var offer = new Dictionary<string, object> { ["event_id"] = _eventIAPData.eventName, ["pack_id"] = pack.packId };
        BuyIAPPackPopup.Open(product, () =>
        {
            Notices.Show("BUY_SUCCESS");
            TrackingService.LogEvent("zRemoveAdsSuccess");
            Take(pack, IAPManager.Instance.Service?.LatestGrant);
        }, extraParam: offer, dictOverrideReward: EventIAPController.ConvertRewardToDict(pack));
    }

    private void Take(EventIAPPackData pack, GrantedItemsResult? granted)
    {
        _eventIAPController.GrantReward(pack, granted);
        StateOf(pack).isClaimed = true;
        // Pack ids are numbers written as text: taking "3" opens "4". An id with a sign, a space
        // or letters has no next pack, nor has one whose follower is missing from the record.
        var next = int.TryParse(pack.packId, NumberStyles.None, CultureInfo.InvariantCulture, out var number)
            ? _playerEventData.dictPackStatus.GetValueOrDefault((number + 1).ToString(CultureInfo.InvariantCulture)) : null;
        if (next is not null)
            (next.isUnlocked, next.isClaimed) = (true, false);
        // A purchase can end after the popup is gone. Then there is nothing to redraw, and
        // OnDeactivated can't report this pack any more, so it is reported here.
        if (this.Exists())
            OnTaken(pack, next);
        else
            _eventIAPController.SendClaimedPacksIfNeeded(_eventIAPData.eventName, _playerEventData);
    }

    private void CountDown()
    {
        var left = _eventIAPData.tsEnd - Utilities.GetServerEstimateDateTimeAsTimestamp();
        if (left > 0)
        {
            _txtTimeRemain.Value = Utilities.EndsIn(left);
            return;
        }

        _txtTimeRemain.Value = "00:00:00";
        // Stops the repeat first, so the notice comes once.
        Cancel(CountDown);
        Hide();
        Notices.Show("event_expired");
    }
}

/// <summary>One pack.</summary>
public sealed class EventIAPSinglePopup : EventPacksPopup
{
    [FromTemplate] private Image _imgIcon = null!;
    [FromTemplate] private EventIAPPackView _packView = null!;

    protected override void ShowPacks()
    {
        _imgIcon.Sprite = Picture("_big_icon");
        if (_eventIAPData.lsPack is [var pack, ..])
            _packView.SetData(pack, StateOf(pack), Claim);
    }
}

/// <summary>Whoever buys the first pack gets the others.</summary>
public sealed class EventIAPBuyOnePopup : EventPacksPopup
{
    [FromTemplate] private List<EventIAPPackView> _lsPackView = [];

    protected override void ShowPacks()
    {
        // Zip ends with the shorter list, so surplus packs are not shown and surplus views are
        // left as they are.
        foreach (var (view, pack) in _lsPackView.Zip(_eventIAPData.lsPack))
            view.SetData(pack, StateOf(pack), Claim);
    }
}
