using System.Globalization;

namespace Duskhollow;

/// <summary>The piggy that saves gems while the player does quests, and what it costs to open it.</summary>
public sealed class SavingPiggyController : Component
{
    /// <summary>The store product that opens it.</summary>
    public const string Product = Constant.pack_piggy_bank;

    [FromTemplate] private Text _txtGem = null!;
    [FromTemplate] private Bar _imgProgress = null!;
    [FromTemplate] private Text _txtProgress = null!;
    [FromTemplate] private Text _txtProgressDetail = null!;
    [FromTemplate] private Button _btnOpenPig = null!;
    [FromTemplate] private Text _txtOpenPig = null!;
    [FromTemplate] private Button _btnPigInfo = null!;

    private PiggyBankStatus _piggyStatus = new();

    /// <summary>The player has bought what was in it.</summary>
    public event Action? onOpenPig;

    public void SetData(PiggyBank piggyBank, PiggyBankStatus status)
    {
        _piggyStatus = status;
        var most = piggyBank.max?.gem ?? 0;
        _txtOpenPig.Value = Utilities.GetLocalizeParameter(Utilities.GetLocalize("Saving_Piggy_Price_Txt"), Utilities.GetPriceLocalize(Product));
        _txtGem.Value = Number(status.gem);
        _txtProgressDetail.Value = Utilities.GetLocalize("Saving_Piggy_Progress_Txt").Replace("{0}", Number(status.gem)).Replace("{1}", Number(most));
        _txtProgress.Value = $"{Number(status.gem)}/{Number(most)}";
        _imgProgress.Amount = status.gem >= most ? 1 : (float)status.gem / most;
    }

    /// <summary>Buys the saved gems and breaks the piggy. The player is told when that fails.</summary>
    /// <param name="product">Another product than the usual one during a sale.</param>
    internal static async Task<bool> Open(string product, PiggyBankStatus piggy)
    {
        var isBought = await Waiting.For(IAPManager.Instance.Buy(product));

        if (!isBought)
        {
            Log.Warning(nameof(SavingPiggyController), "ConfirmBuyPack FAILED " + product);
            return false;
        }

        var saved = piggy.gem;
        if (GlobalData.Get<DailyData>() is { } daily)
            daily.dictPurchaseCount[Product] = DateTimeOffset.UtcNow.ToUnixTimeMilliseconds();
        piggy.status = "Claimed";
        if (GlobalData.Get<QuestProgress>() is { } progress)
        {
            (progress.piggyBankStatus ??= piggy).status = "Claimed";
            GlobalData.Set(progress);
        }

        var popup = Assets.LoadSceneObject(nameof(PigSaveBreakPopup), UtilityUI.LowPopupContainerTf!);
        popup.Get<PigSaveBreakPopup>()!.SetData(saved);
        return true;
    }

    protected override void OnCreate()
    {
        _btnOpenPig.Clicked += BtnOpenPig_OnClicked;
        _btnPigInfo.Clicked += static () => Popups.ShowPopupGenericInfo(Utilities.GetLocalize("Saving_Piggy_Desc"));
    }

    private static string Number(int value) => value.ToString("N0", CultureInfo.CurrentCulture);

    private async void BtnOpenPig_OnClicked()
    {
        if (await Open(Product, _piggyStatus))
            onOpenPig?.Invoke();
    }
}
