/*
 * Runs a prize wheel from price to prize, with a row of cards to collect and a count down to their
 * reset. Spin awaits Draw, keeps the answer in won and lets RotateSpin turn the wheel to a slot
 * that is already settled; Claim then empties won and ShowPrize opens the fitting popup.
 * ReloadInfo fills prices, money, buttons and cards and starts CountDownTime, which at zero
 * fetches the settings again and calls ReloadInfo once more. Draw has to be set before the first
 * frame, when banner and buttons are first judged by it.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>The New Year wheel, and the cards that the outfits won on it turn over. Somebody has to say what a turn brings: without that it stands still.</summary>
public sealed class NewYearSpin : BasePopup
{
    private const int nbPartSpin = 8;
    private const float SlotAngle = 360f / nbPartSpin;
    /// <summary>
    /// Eight whole turns (8 × 360), so they add show to a spin without changing the slot it stops
    /// at.
    /// </summary>
    private const int FullTurns = 2880;
    private const float timeSpinMin = 3.4f;

    /// <summary>Slot of the outfits.</summary>
    private const int ItemSlot = 1;

    [FromTemplate] private Box spinTf = null!;
    [FromTemplate] private Button spinBtn = null!;
    [FromTemplate] private Button spinByGemBtn = null!;
    [FromTemplate] private Button claimBtn = null!;
    [FromTemplate] private SceneObject loadingObj = null!;
    [FromTemplate] private SceneObject endBannerObj = null!;
    [FromTemplate] private Button infoBtn = null!;
    [FromTemplate] private Image chooseImage_img = null!;
    [FromTemplate] private string normalSpinSource_spr = "";
    [FromTemplate] private Text newYearTicketTxt = null!;
    [FromTemplate] private Text goldTxt = null!;
    [FromTemplate] private Text gemTxt = null!;
    [FromTemplate] private Text spinCost_txt = null!;
    [FromTemplate] private Text spinGemCost_txt = null!;
    [FromTemplate] private Text gold1Txt = null!;
    [FromTemplate] private Text gold2Txt = null!;
    [FromTemplate] private Text gem1Txt = null!;
    [FromTemplate] private Text gem2Txt = null!;
    [FromTemplate] private Text _timeLeftSpinTxt = null!;
    [FromTemplate] private Box cardMainTrans = null!;
    [FromTemplate] private Pattern<CardReward> cardObj = null!;

    /// <summary>
    /// Set as soon as Draw has answered and emptied by Claim. While it holds a prize the money on
    /// show is frozen, and closing the popup still shows that prize.
    /// </summary>
    private SpinResult? won;
    private Routine? countDown;
    /// <summary>
    /// Clock reading taken after the last refresh in CountDownTime. It is 0 until then, so the
    /// first count subtracts the whole of Real.Time.
    /// </summary>
    private double readAt;
    private bool isSpining;
    private bool hasToldBingo;

    /// <summary>Takes the price of a turn, in tickets or in gems, and says what it has brought. Null when it was refused.</summary>
    public Func<bool, Task<SpinResult?>>? Draw { get; set; }

    private static ClientSetting Setting => Admin.clientSettingSystemData.setting;

    private static PlayfabPlayerData Player => Admin.playerData;

    /// <summary>Shows the cards anew.</summary>
    public void LoadBingoStatus()
    {
        cardMainTrans.Object.DestroyChildren();
        var cards = Setting.spinRewardItemList;
        for (var i = 0; i < cards.Count; i++)
            cardObj.Copy(cardMainTrans).SetData(Setting.bingoItemCollected.Contains(cards[i]), i, Assets.GetIcon(cards[i]));
        // A reward that can be fetched goes before the notice of a full set, so one call opens one
        // popup at most. An empty card list opens neither, though TrueForAll would be true for it.
        if (Setting.isCanGetSpinItem && cards.Count > 0)
            ShowRewards(popup => popup.SetRewardItem(cards));
        else if (cards.Count > 0 && cards.TrueForAll(Setting.bingoItemCollected.Contains) && !hasToldBingo)
            ShowBingoRewardNoticePopup();
    }

    /// <summary>Shows the player's money, unless a turn runs.</summary>
    public void OnSpinPlayerInfoChange()
    {
        // The price and the prize may already be in the player's data while the wheel turns; new
        // figures here would tell the result too early. Claim calls this again once won is empty.
        if (isSpining || won is not null)
            return;
        newYearTicketTxt.Value = Number(Player.redPacket);
        goldTxt.Value = Number(Player.gold);
        gemTxt.Value = Number(Player.gem);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        spinBtn.Clicked += () => Spin(false);
        spinByGemBtn.Clicked += () => Spin(true);
        claimBtn.Clicked += Claim;
        infoBtn.Clicked += () => Assets.LoadSceneObject(Constant.PATH_INFO_SPIN_POPUP, UtilityUI.canvasOverlayTf!);
    }

    protected override void OnFirstFrame()
    {
        if (Screens.eventData.eventGame == EventGame.none)
        {
            endBannerObj.SetActive(Draw is null);
            infoBtn.Object.SetActive(Draw is not null);
            chooseImage_img.Sprite = normalSpinSource_spr;
        }

        ReloadInfo();
    }

    // what was won and not taken is shown all the same
    protected override void OnDestroyed()
    {
        // Between the answer of Draw and the claim, won is the one place here that knows the
        // prize, so it is shown before the popup is gone for good.
        if (won is { } prize)
            ShowPrize(prize);
    }

    private static string Number(int value) => value.ToString("N0", CultureInfo.CurrentCulture);

    private void ReloadInfo()
    {
        (gold1Txt.Value, gold2Txt.Value) = (Number(Setting.newYearGoldReward1), Number(Setting.newYearGoldReward2));
        (gem1Txt.Value, gem2Txt.Value) = (Number(Setting.newYearGemReward1), Number(Setting.newYearGemReward2));
        (spinCost_txt.Value, spinGemCost_txt.Value) = (Number(Setting.spinTicketCost), Number(Setting.spinGemCost));
        OnSpinPlayerInfoChange();
        SetButtons(true);
        LoadBingoStatus();
        // Two counts would write the same text in turn. When CountDownTime itself calls this
        // method, it is that very routine which is stopped, and it has nothing left to do after
        // the call.
        countDown?.Stop();
        // Milliseconds become seconds, less what has passed since readAt: 90000 ms read 10 seconds
        // ago leave 80. Below 1 the count is skipped and the refresh comes at once.
        var seconds = (long)((Setting.resetBingoTime / 1000) - (Game.Current.Real.Time - readAt));
        if (Setting.resetBingoTime > 0)
            countDown = Start(routine => CountDownTime(routine, seconds));
    }

    private async Task CountDownTime(Routine routine, long seconds)
    {
        for (; seconds >= 1; seconds--)
        {
            _timeLeftSpinTxt.Value = Utilities.GetTimesFormat(seconds);
            await routine.Seconds(1);
        }

        // The set has run out, so the found cards are forgotten before the settings are asked for
        // again.
        Setting.bingoItemCollected.Clear();
        await routine.For(Admin.GetClientSetting());

        // the bag says whether the player has paid for peace from adverts
        await routine.For(Playfab.PlayerService.GetInventoryData());
        // Must come before ReloadInfo, which measures the new count from this moment.
        readAt = Game.Current.Real.Time;
        ReloadInfo();
    }

    private void SetButtons(bool areOn)
    {
        // Too few tickets switch this button off, while too few gems leave the other one on and
        // are answered by a notice in Spin. Without Draw both stay off.
        spinBtn.Interactable = areOn && Draw is not null && Player.redPacket >= Setting.spinTicketCost;
        spinByGemBtn.Interactable = areOn && Draw is not null;
    }

    private async void Spin(bool isGemType)
    {
        if (isGemType && Player.gem < Setting.spinGemCost)
        {
            Notices.Show("NOT_ENOUGH_GEM", 1.5f);
            return;
        }

        // Switched off before the wait, so that a second tap cannot pay for another turn while the
        // first is still being answered.
        SetButtons(false);
        loadingObj.SetActive(true);
        var result = Draw is { } draw ? await draw(isGemType) : null;
        // The popup may have been closed during the wait. OnDestroyed ran with won still empty
        // then, so the prize has to be shown from here.
        if (!this.Exists())
        {
            if (result is not null)
                ShowPrize(result);
            return;
        }

        loadingObj.SetActive(false);
        // From here on OnDestroyed takes care of the prize. A refusal leaves null and gives the
        // buttons back.
        won = result;
        if (result is null)
            SetButtons(true);
        else
            Start(routine => RotateSpin(routine, result.index));
    }

    private async Task RotateSpin(Routine routine, int slot)
    {
        isSpining = true;
        Sounds.PlaySound("spin_wheel");
        // Keeps only the rest of the last turn, so the way to the next target stays about eight
        // turns long instead of shrinking to nothing.
        spinTf.Turn %= 360;
        // Stops at the middle of the slot: slot 1 gives -(45 - 22.5) - 2880 = -2902.5, slot 2
        // gives -2947.5. Chance picks only the manner of the movement, about seven in ten for the
        // first, and never the prize.
        await routine.For(spinTf.TurnTo(-((slot * SlotAngle) - (SlotAngle / 2)) - FullTurns, timeSpinMin).Ease(Random.Shared.NextSingle() < 0.7f ? Ease.InOutCubic : Ease.OutBack));
        isSpining = false;
        spinBtn.Object.SetActive(false);
        spinByGemBtn.Object.SetActive(false);
        claimBtn.Object.SetActive(true);
    }

    private void Claim()
    {
        if (won is not { } prize)
            return;
        // Emptied first: a second tap then ends at the check above, OnDestroyed does not show the
        // prize again, and OnSpinPlayerInfoChange below may refresh the money.
        won = null;
        ShowPrize(prize);
        claimBtn.Object.SetActive(false);
        spinTf.Turn %= 360;
        // Goes back to -22.5, the middle of slot 1. The spin buttons return only when this is
        // done, so no new turn starts against the movement.
        spinTf.TurnTo(-SlotAngle / 2, 0.5f).Ease(Ease.InBack).Then(() =>
        {
            spinBtn.Object.SetActive(true);
            spinByGemBtn.Object.SetActive(true);
            SetButtons(true);
        });
        OnSpinPlayerInfoChange();
        LoadBingoStatus();
    }

    /// <summary>
    /// The order of the cases matters: a granted reward wins over the slot, slot 1 counts as an
    /// item whatever its currency, and what is neither of these nor gold is shown as gems. It also
    /// runs when this popup is gone, so it hangs its popups on the shared canvas.
    /// </summary>
    private void ShowPrize(SpinResult prize)
    {
        if (prize.granted is { } opened)
            Popups.ShowGrantedReward(opened, tfOverride: UtilityUI.canvasOverlayTf);
        else if (prize.index == ItemSlot)
            ShowRewards(popup => popup.SetRewardItem([prize.reward]));
        else if (prize.reward == Currency.GOLD)
            ShowRewards(popup => popup.SetRewardGold(prize.quantity));
        else
            ShowRewards(popup => popup.SetRewardGem(prize.quantity));
    }

    private void ShowRewards(Action<NewYearRewardPopup> fill)
    {
        var popup = Assets.LoadSceneObject(Constant.PATH_OPEN_NEWYEAR_REWARD_POPUP, UtilityUI.canvasOverlayTf!).Get<NewYearRewardPopup>()!;
        fill(popup);
        Sounds.PlaySound(AUDIOLIST.popup_show);
    }

    private void ShowBingoRewardNoticePopup()
    {
        // LoadBingoStatus runs again after each claim and refresh; this keeps the notice to once
        // for each opened wheel.
        hasToldBingo = true;
        _gameInstaller.GetManager<InventoryManager>().ReloadDataInventory();
        Assets.LoadSceneObject(Constant.PATH_OPEN_BINGO_REWARD_POPUP, UtilityUI.canvasOverlayTf!);
    }
}

/// <summary>A card of the New Year: the thing to find, or its letter once it is found.</summary>
public sealed class CardReward : Component
{
    [FromTemplate] private string[] BingoSprList = null!;
    [FromTemplate] private Image cardTextImg = null!;
    [FromTemplate] private Image cardTextThumb = null!;
    [FromTemplate] private Image itemIconImg = null!;
    [FromTemplate] private SceneObject itemTypeObj = null!;
    [FromTemplate] private SceneObject _goCollected = null!;

    public void SetData(bool isTextType, int index, string icon)
    {
        _goCollected.SetActive(isTextType);
        itemTypeObj.SetActive(!isTextType);
        itemIconImg.Sprite = icon;
        // Letters repeat when there are more cards than sprites: with 4 sprites, index 5 takes
        // sprite 1. The list must not be empty, as the remainder by zero throws.
        cardTextImg.Sprite = cardTextThumb.Sprite = BingoSprList[index % BingoSprList.Length];
    }
}
