namespace Duskhollow;

/// <summary>The skin shop of an event, which has a money of its own. Each price is the gem price at the event's rate, rounded down.</summary>
public abstract class BuyEventSkin : BuySkinForMoney
{
    /// <summary>How much of the event's money one gem is.</summary>
    public abstract float Rate { get; }

    public override int PriceOf(ItemSkin skin) => (int)MathF.Floor(Rate * skin.price_gem);
}

public class BuySkinHalloween : BuyEventSkin
{
    /// <summary>The pumpkins of autumn.</summary>
    protected const string Pumpkin = "PK";

    public override string BuyCurrency => Pumpkin;

    public override float Rate => GlobalData.Get<HalloweenEventSetting>()?.setting?.GemToPumpkin ?? 1;

    public override string NotEnough => "not_enough_pumpkins";

    protected override void OnNotEnough(IReadOnlyList<ItemSkin> skins)
    {
        foreach (var skin in skins)
            TrackingService.LogEvent("zPurchaseSkinFailedNotEnoughPumpkin", skin.GetTrackingParameterWithStep("NotEnoughPumpkin"));
    }
}

public sealed class BuySkinTet2021 : BuySkinHalloween
{
    public override string BuyCurrency => "bronze_coin";

    public override string NotEnough => "not_enough_bronzecoin";
}

public sealed class BuySkinNoel : BuyEventSkin
{
    public override string BuyCurrency => "candy";

    public override float Rate => GlobalData.Get<ShopPack>()?.noel2020?.generalSetting?.rateGemToCandy ?? 1;

    public override string NotEnough => "NOT_ENOUGH_CANDY";
}
