/*
 * Shows the premium rewards in rows before and after the purchase of the pass. Both popups take
 * their rewards from PassReward.Sum, which adds up equal rewards and leaves out claimed ones, and
 * lay them out through MixedRows with BuyRewardGroupView as the row. The buying popup only reports
 * which way the player chose; the purchase or the spending of tickets is up to the callbacks given
 * to SetData.
 */
namespace Duskhollow;

/// <summary>What the premium pass gives at once and later, and the two ways to it: money or tickets.</summary>
public sealed class BuyBattlePassViewPopup : BasePopup
{
    /// <summary>Rewards in a row.</summary>
    internal const int NUMBER_ITEM_PER_CELL = 4;

    [FromTemplate] private List _scroller = null!;
    [FromTemplate] private Pattern<BuyRewardGroupView> _rewardRow = null!;
    [FromTemplate] private Pattern<BattlePassViewCellTitle> _titleRow = null!;
    [FromTemplate] private Button _btnBuy = null!;
    [FromTemplate] private Text _txtPrice = null!;
    [FromTemplate] private Button _btnUseTicket = null!;
    [FromTemplate] private Text _txtTicket = null!;

    private Action? cbPurchase;
    private Action? cbUseTicket;

    public void SetData(BattlePassResponse currentBattlePass, TickedBattlePassData ticketData, Action cbPurchase, Action cbUseTicket)
    {
        (this.cbPurchase, this.cbUseTicket) = (cbPurchase, cbUseTicket);
        // Tickets owned against tickets needed: 3 owned with 10 required reads "3/10".
        _txtTicket.Value = $"{ticketData.Quantity}/{currentBattlePass.requiredTicketsForActivePremium}";
        // The order of the calls is the order on screen. For a player at level 5 the rows above
        // the title sum levels 1 to 4, and those below it sum level 5 and up, since the player's
        // own level doesn't count as passed.
        _scroller.Owner = new MixedRows()
            .AddInRows(_rewardRow, PassReward.Sum(currentBattlePass, true), NUMBER_ITEM_PER_CELL, static (row, rewards) => row.SetData(rewards))
            .Add(_titleRow, static title => title.SetTitle(Utilities.GetLocalize("battle_pass_recieve_des")))
            .AddInRows(_rewardRow, PassReward.Sum(currentBattlePass, false), NUMBER_ITEM_PER_CELL, static (row, rewards) => row.SetData(rewards));
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        Utilities.SetPriceLocalize(BattlePassController.BATTLE_PASS_IAP_PACK_ID, _txtPrice);
        _btnBuy.Clicked += () => Answer(cbPurchase);
        _btnUseTicket.Clicked += () => Answer(cbUseTicket);
    }

    private void Answer(Action? callback)
    {
        // Runs before the popup hides. If SetData hasn't set a callback, the button just closes
        // the popup.
        callback?.Invoke();
        Hide();
    }
}

/// <summary>The premium pass is open: shows what has come with it from the levels that the player has reached.</summary>
public sealed class UnLockRewardBattlePass : BasePopup
{
    [FromTemplate] private List _scroller = null!;
    [FromTemplate] private Pattern<BuyRewardGroupView> _rewardRow = null!;

    /// <summary>
    /// Counts only levels below the player's own, and a reward already marked as claimed adds
    /// nothing, so the response has to show them as not yet taken.
    /// </summary>
    public void SetData(BattlePassResponse battlePass) => _scroller.Owner = new MixedRows()
        .AddInRows(_rewardRow, PassReward.Sum(battlePass, true), BuyBattlePassViewPopup.NUMBER_ITEM_PER_CELL, static (row, rewards) => row.SetData(rewards));
}

/// <summary>A row of rewards.</summary>
public sealed class BuyRewardGroupView : Component
{
    public void SetData(IReadOnlyList<EventProgressRewardData> lsItems)
    {
        // The cells are fixed children of the row, so a short last row hides the rest: 6 rewards
        // make a row of 4 and one with 2 cells shown. Setting both states lets a row be filled
        // again with more rewards than before.
        for (var i = 0; i < Object.Children.Count; i++)
        {
            var cell = Object.Children[i];
            cell.SetActive(i < lsItems.Count);
            if (i < lsItems.Count)
                cell.Get<BuyRewardItemCell>()!.SetData(lsItems[i].itemId, lsItems[i].quantity);
        }
    }
}

/// <summary>One reward, summed over all levels.</summary>
public sealed class BuyRewardItemCell : Component
{
    [FromTemplate] private Image _imgFrame = null!;
    [FromTemplate] private Image _imgIcon = null!;
    [FromTemplate] private Text _txtQuantity = null!;

    private PassReward picture = null!;

    public void SetData(string itemId, int quantity) => picture.Show(itemId, quantity);

    /// <summary>
    /// SetData draws through this picture, so the cell must have been created before it gets a
    /// reward.
    /// </summary>
    protected override void OnCreate() => picture = new PassReward(_imgIcon, _imgFrame, _txtQuantity);
}

/// <summary>A title between rows of rewards.</summary>
public sealed class BattlePassViewCellTitle : Component
{
    [FromTemplate] private Text _txtTitle = null!;

    public void SetTitle(string title) => _txtTitle.Value = title;
}
