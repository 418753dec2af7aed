/*
 * Lets the player pick a gift and a quantity, checks whether it may be sent, and sends it to the
 * service. OnCreate loads the gifts and settings that SetData relies on, so it must run first. A
 * click goes through Refusal, then the check of owned event gifts, then Send. Send takes gems
 * locally and reports to the caller's callback only after the service has accepted. Level,
 * selection, quantity and balance are read again at the click, whatever the button looked like
 * before.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>Lets the player choose a gift for somebody, and sends it.</summary>
public sealed class SendAttractiveGiftPopup : BasePopup
{
    private const float NoticeSeconds = 2;

    [FromTemplate] private Text _txtDescription = null!;
    [FromTemplate] private Text _txtPlayerGem = null!;
    [FromTemplate] private List _scroller = null!;
    [FromTemplate] private Pattern<SendGiftTripleCellViewController> _tripleCellViewPrefab = null!;
    [FromTemplate] private int _numberOfCellsPerRow = 3;
    [FromTemplate] private Toggle _toggleAnonymous = null!;
    [FromTemplate] private Dropdown _dropdownGiftQuantity = null!;
    [FromTemplate] private Button _btnSendGift = null!;

    private Dictionary<string, AttractiveGiftItem> gifts = [];
    private AttractiveGiftClientSetting setting = null!;
    private string _targetPlayerId = "";
    private string _targetType = "player";
    private string _selectedGiftId = "";
    private bool _isAllowAnonymous = true;
    /// <summary>
    /// True from the click until Send has ended, so that a second click can't send and pay twice.
    /// </summary>
    private bool isSending;
    private Action<string, string, int, int, PlayfabPlayerData?>? _onSendGiftSuccess;

    /// <summary>
    /// The dropdown holds a position, not a number: with options 1, 5, 10, position 1 means 5. A
    /// position outside the list gives 0, which Refusal turns down.
    /// </summary>
    private int Quantity => setting.lsSendGiftQuantityOption.ElementAtOrDefault(_dropdownGiftQuantity.Value);

    private static BagData Bag => GlobalData.Get<BagData>() ?? [];

    /// <param name="selectedGiftId">Chosen at first; empty for none.</param>
    /// <param name="targetType">"player" or "couple".</param>
    /// <param name="isAllowAnonymous">Whether the name of the giver may stay hidden.</param>
    /// <param name="onSendGiftSuccess">Target, gift, quantity and price in gems of what has arrived, and who has given it, if that may be known.</param>
    public void SetData(string targetId, string targetName, string selectedGiftId, string targetType, bool isAllowAnonymous, Action<string, string, int, int, PlayfabPlayerData?>? onSendGiftSuccess)
    {
        (_targetPlayerId, _selectedGiftId, _targetType, _isAllowAnonymous, _onSendGiftSuccess) = (targetId, selectedGiftId, targetType, isAllowAnonymous, onSendGiftSuccess);
        _txtDescription.Value = PlayerText.AsWritten(Utilities.GetLocalize("ATTRACTIVE_SEND_GIFT_DESC").Replace("{targetPlayer}", targetName));
        _toggleAnonymous.Choose(false);
        ShowGems(CurrencyManager.Instance.Quantity(Currency.GEM));
        LoadGifts();
        // This sets only the look for the first display. BtnSendGift_OnClicked checks everything
        // again and tells the reason.
        _btnSendGift.SetState("silent", LevelRefusal() is not null || !gifts.ContainsKey(selectedGiftId));

        // before somebody spends time on choosing
        if (LevelRefusal() is not { } refusal)
            return;
        Notice(refusal);
        // The notice passes after two seconds, while the caption keeps the reason readable.
        _btnSendGift.Caption = refusal;
    }

    /// <summary>How many of an event's gift the player has; null for one that costs gems.</summary>
    internal static int? Owned(AttractiveGiftItem gift) =>
        gift.eventId == "" ? null : Bag.GetItemQuantity(Token(gift), BagItemType.ATTRACTIVE_GIFT_BOX);

    /// <summary>The thing in the bag that is sent as an event's gift.</summary>
    internal static string Token(AttractiveGiftItem gift) => "gift_event_" + gift.eventId;

    protected override void OnCreate()
    {
        base.OnCreate();
        gifts = GlobalData.Get<Dictionary<string, AttractiveGiftItem>>() ?? [];
        setting = Admin.clientSettingSystemData.setting.technicalSetting.attractiveGiftClientSetting;
        // Made from the same list and in the same order as Quantity reads it; sorting or filtering
        // only one of them would send a wrong number.
        _dropdownGiftQuantity.Options = [.. setting.lsSendGiftQuantityOption.Select(static number => number.ToString(CultureInfo.InvariantCulture))];
        _toggleAnonymous.Changed += OnAnonymousChanged;
        _btnSendGift.Clicked += BtnSendGift_OnClicked;
        CurrencyManager.Instance.RegisterUpdateEvent(Currency.GEM, ShowGems);
    }

    protected override void OnDestroyed()
    {
        // The currency manager is shared and outlives the popup, so its handler must be taken off
        // here.
        CurrencyManager.Instance.UnregisterUpdateEvent(Currency.GEM, ShowGems);
        base.OnDestroyed();
    }

    /// <summary>
    /// The argument only signals a change; the text comes from the manager's Shown amount instead.
    /// </summary>
    private void ShowGems(int gems) => _txtPlayerGem.Value = CurrencyManager.Instance.Shown(Currency.GEM).ToString("N0", CultureInfo.CurrentCulture);

    /// <summary>
    /// Cheapest first, cut into rows: 7 gifts with three to a row give 3, 3 and 1. The row callback
    /// reads the selected id when it runs, not when the list is built.
    /// </summary>
    private void LoadGifts() => _scroller.Show(
        [.. gifts.Values.OrderBy(static gift => gift.price).Chunk(_numberOfCellsPerRow)],
        (row, three) => row.SetData(three, _selectedGiftId, OnGiftSelected),
        _tripleCellViewPrefab);

    private void OnGiftSelected(AttractiveGiftItem gift)
    {
        // Has to be stored before the refresh below, so that rows filled again mark the new
        // choice.
        _selectedGiftId = gift.giftId;
        _btnSendGift.SetState("silent", LevelRefusal() is not null);
        _scroller.RefreshActiveCellViews();
    }

    private void OnAnonymousChanged(bool isOn)
    {
        // Switching off is always accepted. Switching on where anonymity isn't allowed is undone,
        // and if that raises the event again, it ends here because the value is then false.
        if (!isOn || _isAllowAnonymous)
            return;
        _toggleAnonymous.Choose(false);
        Notice(Utilities.GetLocalize("ATTRACTIVE_SEND_GIFT_ANONYMOUS_NOT_ALLOW"));
    }

    private async void BtnSendGift_OnClicked()
    {
        if (isSending)
            return;
        if (Refusal() is { } refusal)
        {
            Notice(refusal);
            return;
        }

        // gifts of events can only be won, and the player hears where
        if (Owned(gifts[_selectedGiftId]) < Quantity)
        {
            // Wanting 5 with 2 owned ends here. A gift for gems has null as Owned, so the
            // comparison is false and it is sent.
            Popups.ShowPopup<AttractiveGiftEventInfoPopup>(UtilityUI.LowPopupContainerTf!).SetData(gifts[_selectedGiftId], Screens.IsSceneGame());
            return;
        }

        isSending = true;
        try
        {
            await Waiting.For(Send(gifts[_selectedGiftId], Quantity));
        }
        finally
        {
            // Runs after an exception too; otherwise the button would do nothing for as long as
            // the popup lives.
            isSending = false;
        }
    }

    // why the gift can't be sent, or null
    private string? Refusal()
    {
        // The order decides which reason the player hears: first no gift, then level, quantity and
        // gems. It also makes sure the id exists before the click handler looks it up directly.
        if (!gifts.TryGetValue(_selectedGiftId, out var gift))
            return Utilities.GetLocalize("ATTRACTIVE_SEND_GIFT_SELECT_GIFT");
        if (LevelRefusal() is { } refusal)
            return refusal;
        if (Quantity < 1)
            return Utilities.GetLocalize("ATTRACTIVE_SEND_GIFT_INVALID_QUANTITY");
        // The balance must cover all pieces, so 10 gifts at 50 need 500 gems. Event gifts skip
        // this, since they are paid from the bag.
        return Owned(gift) is not null || CurrencyManager.Instance.HasEnough(Currency.GEM, gift.price * Quantity) ? null : Utilities.GetLocalize("NOT_ENOUGH_GEM");
    }

    private string? LevelRefusal() => Admin.playerData.levelData.level >= setting.minLevelForSendGift ? null
        : Utilities.GetLocalize("ATTRACTIVE_SEND_GIFT_MIN_LEVEL").Replace("{minLevel}", setting.minLevelForSendGift.ToString(CultureInfo.InvariantCulture));

    private async Task Send(AttractiveGiftItem gift, int quantity)
    {
        // Read before the wait, so that the request and the callback agree even if the toggle
        // changes meanwhile.
        var isSecret = _toggleAnonymous.Chosen;
        // Null outside a match; the match id is then null and both flags for being alive are
        // false.
        var match = Screens.IsSceneGame() ? GameWorld.Instance?.inGameDataAdmin : null;
        var response = await Playfab.ApiService.SendAttractiveGift(
            _targetPlayerId, gift.giftId, quantity, isSecret, match?.matchingData.matchId, _targetType,
            match?.playerControllerMine is { isDead: false }, match?.GetPlayerControllerByPlayerId(_targetPlayerId) is { isDead: false });
        // On an error nothing is deducted, the popup stays open and the callback isn't called.
        if (response.HasError)
            return;
        if (response.result?.data is { randomCashback: > 0 } luck)
            Popups.ShowAttractiveGiftGemCashback(luck.randomCashback, luck.totalMultiplier, setting.delayTimeBeforeShowCashbackPopup);
        if (gift.eventId == "")
            CurrencyManager.Instance.Consume(Currency.GEM, gift.price * quantity, "");
        Notice(Utilities.GetLocalize("send_gift_success"));
        if (this.Exists())
            Hide();
        // Called even if the popup is already gone. An anonymous giver is passed as null, so the
        // receiver's view can't show the name.
        _onSendGiftSuccess?.Invoke(_targetPlayerId, gift.giftId, quantity, gift.price * quantity, isSecret ? null : Admin.playerData);
    }

    private void Notice(string text) => Popups.ShowNotice(UtilityUI.canvasOverlayTf, text, NoticeSeconds);
}
