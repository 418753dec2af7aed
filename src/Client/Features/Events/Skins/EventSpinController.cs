/*
 * Reveals the results of a spin and offers to equip the skins among them. Setup fills the cells,
 * credits what is not a skin and starts SpinWheel, which uncovers the cells one after the other.
 * The reveal ends by itself or through the skip button, and both ways meet in UpdateAfterSpin,
 * which lets go of the hold from Setup and brings up the buttons. From there the player equips,
 * spins again through the callbacks given to Setup, or closes.
 */
namespace Duskhollow;

/// <summary>Shows what turns of an event's wheel have given, one thing after the other.</summary>
public sealed class EventSpinController : Component
{
    [FromTemplate] private WheelResultCell[] _lsResultCell = null!;
    [FromTemplate] private SceneObject _goLoading = null!;
    [FromTemplate] private SceneObject _goButtons = null!;
    [FromTemplate] private Button _btnSkip = null!;
    [FromTemplate] private Button _btnClose = null!;
    [FromTemplate] private Button _btnSpinAgain = null!;
    [FromTemplate] private Button _btnSpin10Again = null!;
    [FromTemplate] private Button _btnEquip = null!;
    [FromTemplate] private Image _imgAgain = null!;
    [FromTemplate] private Text _txtAgain = null!;
    [FromTemplate] private Image _imgTenAgain = null!;
    [FromTemplate] private Text _txtTenAgain = null!;

    /// <summary>
    /// Only the cards of skins from the latest Setup. The equip button and the ticking work on this
    /// list.
    /// </summary>
    private readonly List<LotteryRewardItem> won = [];
    private IReadOnlyList<SpinResult> results = [];
    private Routine? reveal;
    private Action? again;
    private Action? tenAgain;

    /// <param name="spinMore">Turns again.</param>
    /// <param name="spin10More">Turns ten times again, where that has a button of its own.</param>
    public void Setup(IReadOnlyList<SpinResult> lsResult, Action spinMore, Action? spin10More = null)
    {
        (results, again, tenAgain) = ([.. lsResult.Take(_lsResultCell.Length)], spinMore, spin10More);
        // The cells are reused, so cards of an earlier spin must leave the list before new ones
        // are added.
        won.Clear();
        // Held through the whole reveal; UpdateAfterSpin lets go, whether the reveal ran out or
        // was skipped.
        EventScreens.Manager<Possessions>().Hold(this);
        var (player, wardrobe) = (Playfab, EventScreens.Manager<InventoryManager>());
        for (var i = 0; i < _lsResultCell.Length; i++)
        {
            // All cells start hidden and the reveal uncovers them. Those beyond the number of
            // results stay hidden.
            _lsResultCell[i].Object.SetActive(false);
            if (i >= results.Count)
                continue;
            var id = results[i].reward;
            var isSkin = IsSkin(id);
            // Credited at once and not when its cell appears, so skipping the reveal loses
            // nothing.
            if (!isSkin)
                CurrencyManager.Instance.Earn(id, results[i].quantity);
            var card = _lsResultCell[i].Object.Get<LotteryRewardItem>()!;
            card.SetData(player, isSkin ? id : null, wardrobe);
            if (isSkin)
                won.Add(card);
            _lsResultCell[i].SetData(id, results[i].quantity, isSkin);
        }

        // nobody wears two hats: the best one is ticked
        foreach (var card in won.OrderBy(static card => card.Item?.rarity))
            won.ForEach(other => other.GiveWayTo(card));
        _btnEquip.Object.SetActive(won.Count > 0);
        _goButtons.SetActive(false);
        // A single result has nothing to skip to.
        _btnSkip.Object.SetActive(results.Count > 1);
        _goLoading.SetActive(false);
        Sounds.PlaySound("spin_result");
        Object.SetActive(true);
        Game.Current.Keyboard.Listen(Key.Escape, this, GoBack);
        Box.Alpha = 0;
        Box.FadeTo(1, 0.2f);
        // Kept so that the skip button can stop it.
        reveal = Start(SpinWheel);
    }

    /// <summary>What turning again costs, and ten times again.</summary>
    public void SetPrices((string Icon, string Price) more, (string Icon, string Price) ten)
    {
        (_imgAgain.Sprite, _txtAgain.Value) = more;
        (_imgTenAgain.Sprite, _txtTenAgain.Value) = ten;
    }

    /// <summary>Puts the results away.</summary>
    public void CloseBtn_OnClicked()
    {
        Object.SetActive(false);
        EventScreens.Manager<InventoryManager>().ReloadDataInventory();
    }

    protected override void OnCreate()
    {
        _btnSkip.Clicked += SkipBtn_OnClicked;
        _btnClose.Clicked += CloseBtn_OnClicked;
        // The callback is looked up at the tap, so one subscription serves whatever the latest
        // Setup has passed.
        _btnSpinAgain.Clicked += () => again?.Invoke();
        _btnSpin10Again.Clicked += () => tenAgain?.Invoke();
        _btnEquip.Clicked += EquipSkin_OnClick;
        // Subscribed once for each cell, but won is read when a card changes, so the other skins
        // of the current spin give way to it.
        foreach (var card in _lsResultCell.Select(static cell => cell.Object.Get<LotteryRewardItem>()!))
            card.Changed += () => won.ForEach(other => other.GiveWayTo(card));
    }

    // the screen behind waits until the prizes are put away
    private bool GoBack()
    {
        if (_goButtons.ActiveSelf)
            CloseBtn_OnClicked();
        else if (_btnSkip.Object.ActiveSelf)
            SkipBtn_OnClicked();
        // Reports the key as handled in every case. During the reveal of a single result, with
        // neither buttons nor skip on show, it does nothing else.
        return true;
    }

    /// <summary>
    /// Tells skins from currencies by the underscore alone: wing_104 counts as a skin, while an id
    /// without one is credited as currency.
    /// </summary>
    private static bool IsSkin(string id) => id.Contains('_');

    private async Task SpinWheel(Routine routine)
    {
        // Each result takes a second, and 0.6 more follow at the end: ten results without a popup
        // last 10.6 seconds. A popup adds the time until it is closed.
        for (var i = 0; i < results.Count; i++)
        {
            _lsResultCell[i].Object.SetActive(true);
            Sounds.PlaySound(AUDIOLIST.spin_choose);
            // of many turns only the best things are looked at one by one
            if (GlobalData.Get<List<ItemSkin>>()?.Find(skin => skin.item_id == results[i].reward) is { } skin && (results.Count == 1 || skin.rarity >= Rarity.Epic))
                await ShowRewardSkin(routine, skin);
            await routine.Seconds(1);
        }

        await routine.Seconds(0.6f);
        UpdateAfterSpin();
    }

    private static async Task ShowRewardSkin(Routine routine, ItemSkin skin)
    {
        var isSeen = false;
        var popup = Popups.ShowPopup<RewardsPopup>(UtilityUI.canvasOverlayTf!);
        popup.SetDataSkin([skin], "");
        // The popup reports its end through this callback, and the wait below holds back the next
        // cell until then.
        popup.SetCallbackDestroy(() => isSeen = true);
        await routine.Until(() => isSeen);
    }

    private void SkipBtn_OnClicked()
    {
        // Stopped first, or the routine would go on with its sounds and popups over the uncovered
        // cells.
        reveal?.Stop();
        for (var i = 0; i < results.Count; i++)
            _lsResultCell[i].Object.SetActive(true);
        UpdateAfterSpin();
    }

    private void UpdateAfterSpin()
    {
        EventScreens.Manager<Possessions>().LetGo(this);
        _btnSkip.Object.SetActive(false);
        // GoBack takes these buttons as the sign that the reveal is over and Escape may close the
        // results.
        _goButtons.SetActive(true);
    }

    private void EquipSkin_OnClick()
    {
        var isWorn = false;
        // The operator does not short-circuit, so each card gets its turn to equip even after one
        // has succeeded.
        foreach (var card in won)
            isWorn |= card.EquipItemReward();
        if (!isWorn)
        {
            Notices.Show("EQUIP_NOTHING");
            return;
        }

        // Reached only when at least one card was put on; otherwise the player gets the notice and
        // the outfit is not passed on.
        EventScreens.Manager<InventoryManager>().EquipSetSkin();
        LotteryRewardItem.TellWorn(won);
    }
}
