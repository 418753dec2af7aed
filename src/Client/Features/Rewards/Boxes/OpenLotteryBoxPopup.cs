/*
 * Plays the rewards list back one by one. OpenNext triggers the box's animation, the animation
 * calls GetReward and ShowQuantityCardExist through PlayAnimationOpenBox, and EnableCanTap then
 * lets the next tap start the round again. Once revealed has reached the end of the list, or on a
 * skip, PlayAnimShowAll makes the missing cards and shows the grid with the buttons. A Setup has
 * to fill rewards and choose currentBoxObj before any of this. Choosing what to wear is left to
 * the LotteryRewardItem on each card.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>Opens a box in front of the player: each tap brings the next thing out of it, and at the end everything lies there to be put on.</summary>
public sealed partial class OpenLotteryBoxPopup : BasePopup
{
    private const string TAG = nameof(OpenLotteryBoxPopup);
    private const float ClosedSeconds = 0.6f;
    private const float OpenSeconds = 1.5f;
    private const float OpenLastSeconds = 2.2f;

    [FromTemplate] private SceneObject txtNewbieTitle = null!;
    [FromTemplate] private PlayAnimationOpenBox goCommonBox = null!;
    [FromTemplate] private PlayAnimationOpenBox goRareBox = null!;
    [FromTemplate] private PlayAnimationOpenBox goLegendaryBox = null!;
    [FromTemplate] private PlayAnimationOpenBox goNoelBox = null!;
    [FromTemplate] private PlayAnimationOpenBox goAdminBox = null!;
    [FromTemplate] private Text txtCount = null!;
    [FromTemplate] private SceneObject goCount = null!;
    [FromTemplate] private SceneObject txtTapHint = null!;
    [FromTemplate] private SceneObject txtCloseHint = null!;
    [FromTemplate] private Pattern<LotteryItemWhenOpen> cardObj = null!;
    [FromTemplate] private SceneObject confetti = null!;
    [FromTemplate] private Box characterContainer = null!;
    [FromTemplate] private Button btnOk = null!;
    [FromTemplate] private Button btnEquip = null!;
    [FromTemplate] private Button btnTapToContinue = null!;
    [FromTemplate] private Button btnSkip = null!;
    [FromTemplate] private Image[] imgFx = null!;

    private readonly List<Reward> rewards = [];
    private readonly List<LotteryRewardItem> lsItemSkinReward = [];
    private PlayAnimationOpenBox? currentBoxObj;
    [Manager] private InventoryManager _inventoryManager = null!;
    private Rarity rarity;
    /// <summary>
    /// Index of the next reward and at the same time the number of cards made. Only GetReward moves
    /// it on.
    /// </summary>
    private int revealed;
    /// <summary>
    /// Only for the counter on screen. The animation lowers it at its own moment, apart from
    /// revealed.
    /// </summary>
    private int nbRemainingRewardToReceived;
    /// <summary>
    /// Set while a box waits for a tap; isCanTapClose is set only when an outfit is shown, so one
    /// tap never does both.
    /// </summary>
    private bool isCanTapOpen;
    private bool isCanTapClose;
    private HashSet<string> worn = [];

    /// <summary>Whoever goes elsewhere, such as into a friend's room, first sees what else is in it.</summary>
    public override bool Holds => revealed < rewards.Count;

    /// <summary>Runs when the player has seen everything.</summary>
    public Action? closeCb { get; set; }

    /// <summary>The next thing comes out of the box and gets its card.</summary>
    /// <param name="isSkipAnimation">Whether it only gets the card.</param>
    public void GetReward(bool isSkipAnimation)
    {
        // An animation call that arrives after a skip finds everything revealed and does nothing.
        if (revealed >= rewards.Count || currentBoxObj is null)
            return;
        if (tapOutCloseBtn is not null)
            tapOutCloseBtn.Object.SetActive(false);
        var reward = rewards[revealed++];
        if (!isSkipAnimation)
            Show(reward, currentBoxObj.lotteryItem);
        var card = cardObj.Copy(currentBoxObj.cardContainer);
        Show(reward, card);
        var equip = card.Object.Get<LotteryRewardItem>()!;
        // Null hides the toggle, both for counted things and for what the newcomer already wears.
        equip.SetData(Playfab, reward.Rarity is null || worn.Contains(reward.Id) ? null : reward.Id, _inventoryManager);
        if (reward.Rarity is not { } shine)
            return;
        if (worn.Contains(reward.Id))
            equip.ShowWorn();
        else
            lsItemSkinReward.Add(equip);
        // The latest skin wins: if two of the same type and gender come out and both are chosen,
        // the earlier one is switched off. The new card is in the list too, but GiveWayTo ignores
        // itself.
        lsItemSkinReward.ForEach(other => other.GiveWayTo(equip));
        equip.Changed += () =>
        {
            lsItemSkinReward.ForEach(other => other.GiveWayTo(equip));
            ShowChoice();
        };
        // The glow only ever rises, so a common skin after a better one leaves it alone.
        if (shine > rarity)
            SetFxRarity(shine);
    }

    /// <summary>One thing fewer is still in the box.</summary>
    public void ShowQuantityCardExist()
    {
        nbRemainingRewardToReceived--;
        SetRewardQuantityText();
    }

    /// <summary>Escape goes on like a tap.</summary>
    protected override bool GoBack()
    {
        // OK comes before the tap button in the array, so it wins when both can be pressed.
        // Without a button to press, or while closing, the base class decides.
        if (IsClosing || rewards.Count == 0 || Array.Find([btnOk, btnTapToContinue], static button => button is { Usable: true, Object.Active: true }) is not { } next)
            return base.GoBack();
        next.Click();
        return true;
    }

    public override void Hide(Action? onComplete = null)
    {
        base.Hide(onComplete);
        if (worn.Count > 0)
            LotteryRewardItem.TellWorn([]);
        // Taken out and cleared before the call, so closing twice, or from within the callback,
        // runs it only once.
        var callback = closeCb;
        closeCb = null;
        callback?.Invoke();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        _gameInstaller.GetManager<Possessions>().Hold(this);
        btnSkip.Clicked += BtnSkipAnimation_OnClicked;
        btnTapToContinue.Clicked += BtnTapToContinue_OnClicked;
        btnOk.Clicked += () => Hide();
        btnEquip.Clicked += EquipClick;
        SetFxRarity(Rarity.Common);
    }

    private void Show(Reward reward, LotteryItemWhenOpen view)
    {
        view.ShowName(RewardCellView.NameOf(reward.Id, reward.Quantity));
        if (reward.Rarity is { } shine)
            view.SetData(reward.Id, shine.ToString(), Assets);
        else
            view.SetData(reward.Id, reward.Quantity, Assets);
    }

    private void SetFxRarity(Rarity to)
    {
        rarity = to;
        // The sprite's name is built from the rarity: Common gives "Common_Fx".
        foreach (var image in imgFx)
            image.Sprite = Assets.GetIcon(to + "_Fx");
    }

    /// <summary>
    /// An animation call after a skip can take the count from 0 to -1; the player still sees 0.
    /// </summary>
    private void SetRewardQuantityText() => txtCount.Value = Math.Max(0, nbRemainingRewardToReceived).ToString(CultureInfo.CurrentCulture);

    // the next tap does what comes next: something jumps out, or everything is shown
    private void OpenNext()
    {
        isCanTapOpen = false;
        txtTapHint.SetActive(false);
        // Ends the round once every card is out. An empty box comes here on the first call and
        // goes straight to the buttons.
        if (revealed >= rewards.Count)
        {
            PlayAnimShowAll();
            return;
        }

        // With three rewards, revealed is 0, 1 and 2 on the three openings, and 2 == 3 - 1 picks
        // the longer last one. This method doesn't advance revealed; the animation does, through
        // GetReward.
        var last = revealed == rewards.Count - 1;
        currentBoxObj!.animator.Trigger(last ? "OpenLast" : "Open");
        Later(EnableCanTap, last ? OpenLastSeconds : OpenSeconds);
    }

    private void EnableCanTap()
    {
        isCanTapOpen = true;
        (revealed < rewards.Count ? txtTapHint : txtCloseHint).SetActive(true);
    }

    private void CanClosePanel()
    {
        isCanTapClose = true;
        txtTapHint.SetActive(false);
        txtCloseHint.SetActive(true);
    }

    // whatever hasn't jumped out is there all the same
    private void PlayAnimShowAll()
    {
        Cancel();
        isCanTapOpen = false;
        // Needs a drawn box: without one GetReward returns before it advances revealed, and the
        // loop wouldn't end. ShowOutfit hides the skip button for its showing.
        while (revealed < rewards.Count)
            GetReward(true);
        nbRemainingRewardToReceived = 0;
        SetRewardQuantityText();
        currentBoxObj!.animator.Object.SetActive(false);
        currentBoxObj.cardContainer.Object.SetActive(true);
        SetActiveButton(true);
    }

    private void SetActiveButton(bool isActive)
    {
        txtCloseHint.SetActive(false);
        btnSkip.Object.SetActive(!isActive);
        goCount.SetActive(!isActive);
        txtTapHint.SetActive(!isActive);
        btnOk.Object.SetActive(isActive);
        // Counts only skins that can still be chosen; currency and clothes already worn leave a
        // plain OK button.
        var isWearable = lsItemSkinReward.Count > 0;
        btnEquip.Object.SetActive(isActive && isWearable);
        btnOk.Write("text", isWearable ? "Not now" : "OK");
        btnOk.Write("style", isWearable ? "large" : "primary large");
        // With a single skin the equip button is enough, so its toggle goes if it is chosen
        // already. If it isn't, the toggle stays, or the button could never be enabled.
        if (isActive && lsItemSkinReward is [var only])
            only.StandAlone();
        ShowChoice();
    }

    private void ShowChoice() => btnEquip.Interactable = lsItemSkinReward.Exists(static item => item.IsChosen);

    private void BtnTapToContinue_OnClicked()
    {
        if (isCanTapOpen)
        {
            Sounds.PlaySound(AUDIOLIST.btn_tap);
            OpenNext();
        }

        if (isCanTapClose)
        {
            Sounds.PlaySound(AUDIOLIST.btn_tap);
            Hide();
        }
    }

    private void BtnSkipAnimation_OnClicked()
    {
        Sounds.PlaySound("show_all_reward");
        PlayAnimShowAll();
    }

    private void EquipClick()
    {
        btnEquip.Interactable = false;
        // Runs over all cards, since EquipItemReward passes over those not chosen. Hide comes last
        // because it runs closeCb, which should find the clothes put on.
        foreach (var item in lsItemSkinReward)
            item.EquipItemReward();
        _inventoryManager.EquipSetSkin();
        _inventoryManager.ReloadEquippedSkin();
        _inventoryManager.ReloadDataInventory();
        LotteryRewardItem.TellWorn(lsItemSkinReward);
        Hide();
    }

    /// <param name="Rarity">Of a skin; null for what is counted.</param>
    private sealed record Reward(string Id, int Quantity, Rarity? Rarity);
}
