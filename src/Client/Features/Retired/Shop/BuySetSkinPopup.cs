namespace Duskhollow;

/// <summary>Shows a whole outfit and asks whether the player wants it. Whoever opened it does the buying.</summary>
public sealed class BuySetSkinPopup : BasePopup
{
    [FromTemplate] private CharacterPrefab characterPrefab = null!;
    [FromTemplate] private Text priceGemTxt = null!;
    [FromTemplate] private Button buyWithGemBtn = null!;

    private Action? callback_buy_gem;

    public void SetData(PackSetSkin packSetSkin, Action? callback_buy_gem)
    {
        this.callback_buy_gem = callback_buy_gem ?? this.callback_buy_gem;
        characterPrefab.SetData(packSetSkin.skinCharacter);
        priceGemTxt.Value = Utilities.FormatNumberWithCommas((long)packSetSkin.price);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        buyWithGemBtn.Clicked += BuySkinWithGem;
    }

    private void BuySkinWithGem()
    {
        callback_buy_gem?.Invoke();
        Hide();
    }
}
