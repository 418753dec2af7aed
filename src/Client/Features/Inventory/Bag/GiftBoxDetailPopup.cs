namespace Duskhollow;

/// <summary>Shows what is in the box of a star sign. The player opens it, or gives it away.</summary>
public sealed class GiftBoxDetailPopup : BasePopup
{
    [FromTemplate] private Button _useBtn = null!;
    [FromTemplate] private Button _sendGiftBtn = null!;
    [FromTemplate] private Box _tfCharacter = null!;
    [FromTemplate] private Image _bannerImg = null!;

    private BagItemUiData _itemInBag = new();
    private Action<ItemBagActionCbParam>? _callback;

    private SkinGiftBoxData? Gift => GlobalData.Get<Dictionary<string, SkinGiftBoxData>>()?.GetValueOrDefault(_itemInBag.itemId);

    /// <summary>The tags and charms that the player has.</summary>
    public static HashSet<string> Prizes() =>
        [.. new[] { BagItemType.PROFILE_TAG, BagItemType.CHARM }.SelectMany(static type => GlobalData.Get<BagData>()?.GetValueOrDefault(type)?.Keys.ToArray() ?? [])];

    /// <summary>Opens a box in front of the player, from the bag or out of a letter. A complete sign also brings a tag and a charm: they come last.</summary>
    /// <param name="before">The <see cref="Prizes"/> before it was opened.</param>
    public static void ShowOpening(IReadOnlyList<string> granted, HashSet<string> before)
    {
        var box = Popups.ShowPopup<OpenLotteryBoxPopup>(UtilityUI.LowPopupContainerTf!);
        box.Setup(TypeLotteryBox.GiftBox, granted, isDailyClaim: false, isNeedToUnlockReward: true, null);
        box.closeCb = () =>
        {
            var won = Prizes().Except(before).ToDictionary(static id => id, static _ => long.MaxValue);
            if (won.Count > 0)
                Popups.ShowPopup<RewardsPopup>(UtilityUI.canvasOverlayTf!).SetDataEquipable(won, Utilities.GetLocalize("you_received"));
        };
        Popups.PostEvent(new UseZodiacGiftBoxSignal());
    }

    /// <param name="callback">Told when the box was given away.</param>
    public void SetData(BagItemUiData item, Action<ItemBagActionCbParam> callback)
    {
        (_itemInBag, _callback) = (item, callback);
        var sign = item.itemId.Replace(GiftBoxInBag.Prefix, "").Split('_')[0];
        _bannerImg.Sprite = Assets.GetIcon(sign + "_banner");
        LoadSkin(Gift);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        _useBtn.Clicked += UseBtn_OnClicked;
        _sendGiftBtn.Clicked += SendGiftBtn_OnClicked;
    }

    private void LoadSkin(SkinGiftBoxData? skinGiftData)
    {
        if (skinGiftData?.lsSkinId is not { Count: > 0 } skins)
            return;
        var figure = Assets.LoadSceneObject(Constant.PATH_CHARACTER_SKIN, _tfCharacter, isAnimationScale: false);
        figure.Get<CharacterPrefab>()!.SetData(Utilities.ConvertListToSkinCharacter(skins), _tfCharacter);
    }

    private async void UseBtn_OnClicked()
    {
        var inventory = _gameInstaller.GetManager<InventoryManager>();
        if (Gift?.lsSkinId is [var first, ..] && inventory.IsSkinOwned(first))
        {
            Popups.ShowPopupGenericInfo(Utilities.GetLocalize("OpenGiftHasOwned"));
            return;
        }

        var before = Prizes();
        var granted = await Waiting.For(Playfab.PlayerService.UnlockContainerItem(_itemInBag.itemId.Replace("giftbox", "iap")));
        if (granted is null)
        {
            Popups.ShowPopupGenericError(Utilities.GetLocalize("ERROR_UNKNOW"));
            return;
        }

        CurrencyManager.Instance.Consume(_itemInBag.itemId.ToLowerInvariant(), 1, "UseGiftBox");
        Notices.Show("OpenGiftSuccess");
        ShowOpening(granted, before);
        if (this.Exists())
            Hide();
    }

    private void SendGiftBtn_OnClicked()
    {
        if (Gift is not { } gift || !SendGiftPopup.IsAllowed())
            return;
        Popups.ShowPopup<SendGiftPopup>(UtilityUI.canvasOverlayTf!).Setup(gift, _callback);
        Hide();
    }
}
