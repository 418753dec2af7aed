/*
 * Shows the profile tag and, where enabled, the charm that a star sign can bring, each with its
 * model, its owned or missing look and buttons for the required designs. SetData does all of the
 * drawing from the player's bag and the reward setting. Show switches the paired images, and
 * SetupVariantButton fills the design buttons for both rewards. Deactivating the view removes the
 * loaded models, so SetData has to run again for the next showing.
 */
namespace Duskhollow;

/// <summary>The profile tag and the charm of a star sign, with the designs that earn them.</summary>
public sealed class ZodiacProfileTagInfoController : Component
{
    [FromTemplate] private Box _rtSpawnPoint = null!;
    [FromTemplate] private Text _txtInfo = null!;
    [FromTemplate] private ZodiacVariantButton[] _lsBtnRequiredVariantForProfileTag = null!;
    [FromTemplate] private SceneObject _imgProfileTagBgNormal = null!;
    [FromTemplate] private SceneObject _imgProfileTagBgSelected = null!;
    [FromTemplate] private SceneObject _imgProfileTagTickNormal = null!;
    [FromTemplate] private SceneObject _imgProfileTagTickSelected = null!;
    [FromTemplate] private SceneObject _imgProfileTagTickBgNormal = null!;
    [FromTemplate] private SceneObject _imgProfileTagTickBgSelected = null!;
    [FromTemplate] private SceneObject _goCharmReward = null!;
    [FromTemplate] private Box _rtSpawnCharmPoint = null!;
    [FromTemplate] private Text _txtCharmInfo = null!;
    [FromTemplate] private ZodiacVariantButton[] _lsBtnRequiredVariantForCharm = null!;
    [FromTemplate] private SceneObject _goNoCharmReward = null!;
    [FromTemplate] private SceneObject _imgCharmBgNormal = null!;
    [FromTemplate] private SceneObject _imgCharmBgSelected = null!;
    [FromTemplate] private SceneObject _imgCharmTickNormal = null!;
    [FromTemplate] private SceneObject _imgCharmTickSelected = null!;
    [FromTemplate] private SceneObject _imgCharmTickBgNormal = null!;
    [FromTemplate] private SceneObject _imgCharmTickBgSelected = null!;
    [FromTemplate] private SceneObject _goCharmBonusRewardNormal = null!;
    [FromTemplate] private SceneObject _goCharmBonusRewardUnlocked = null!;
    [FromTemplate] private Text _skinTypeTxt = null!;
    [FromTemplate] private Image _leftSignImg = null!;
    [FromTemplate] private Image _rightSignImg = null!;
    [FromTemplate] private Button _btnInfo = null!;

    [Manager] private InventoryManager _inventoryManager = null!;
    /// <summary>
    /// Replaced by each SetData; the one click handler from OnCreate reads it at the time of the
    /// tap.
    /// </summary>
    private Action? _onBtnInfoClicked;

    public void SetData(string zodiacName, Action? cbInfoClicked)
    {
        var sign = zodiacName.ToLowerInvariant();
        // Either may be null. Without a bag both rewards count as missing, and without a setting
        // no designs are required and no charm exists.
        var (bag, setting) = (GlobalData.Get<BagData>(), GlobalData.Get<ZodiacRewardSetting>());
        // Clears the models of the previous sign first, since new ones are loaded into the same
        // two spawn points.
        ClearChild();
        _onBtnInfoClicked = cbInfoClicked;
        _leftSignImg.Sprite = _rightSignImg.Sprite = Assets.GetIcon(sign + "_symbol");
        _skinTypeTxt.Value = Utilities.GetLocalize(sign);
        // OnDeactivated switches this point off, so it must be switched on again before the tag is
        // shown.
        _rtSpawnPoint.Object.SetActive(true);
        Assets.LoadSkinPrefab("tag_zodiac_" + sign, _rtSpawnPoint.Object);
        _txtInfo.Value = Utilities.GetLocalize("tag_info");
        SetupVariantButton(sign, setting?.rewardCondition?.lsRequiredVariantForTag ?? [], _lsBtnRequiredVariantForProfileTag);
        // Comparing a null quantity with 0 yields false, so a missing bag gives the look of a tag
        // not owned.
        Show(
            bag?.GetItemQuantity("tag_zodiac_" + sign, BagItemType.PROFILE_TAG) > 0,
            [_imgProfileTagBgSelected, _imgProfileTagTickSelected, _imgProfileTagTickBgSelected], [_imgProfileTagBgNormal, _imgProfileTagTickNormal, _imgProfileTagTickBgNormal]);

        // With charms switched off the whole charm part is hidden and left unfilled; the tag above
        // is complete by then.
        var hasCharms = Admin.clientSettingSystemData.setting.toggleSetting.isEnableCharmItem;
        _goCharmReward.SetActive(hasCharms);
        if (!hasCharms)
            return;
        SetupVariantButton(sign, setting?.rewardCondition?.lsRequiredVariantForCharm ?? [], _lsBtnRequiredVariantForCharm);
        // Charms are set up per sign. One without an entry gets the "no charm" object in place of
        // the model, though its texts and design buttons are still filled.
        var hasCharm = setting?.dictCharmReward?.ContainsKey(sign) == true;
        _goNoCharmReward.SetActive(!hasCharm);
        _rtSpawnCharmPoint.Object.SetActive(hasCharm);
        if (hasCharm)
            Assets.LoadSkinPrefab("charm_zodiac_" + sign, _rtSpawnCharmPoint.Object);
        _txtCharmInfo.Value = Utilities.GetLocalize("charm_info");
        Show(
            bag?.GetItemQuantity("charm_zodiac_" + sign, BagItemType.CHARM) > 0,
            [_imgCharmBgSelected, _imgCharmTickSelected, _imgCharmTickBgSelected, _goCharmBonusRewardUnlocked],
            [_imgCharmBgNormal, _imgCharmTickNormal, _imgCharmTickBgNormal, _goCharmBonusRewardNormal]);
    }

    /// <summary>
    /// Subscribes once here rather than in SetData, which would add another handler with each sign.
    /// </summary>
    protected override void OnCreate() => _btnInfo.Clicked += () => _onBtnInfoClicked?.Invoke();

    protected override void OnDeactivated()
    {
        _rtSpawnPoint.Object.SetActive(false);
        ClearChild();
    }

    /// <summary>
    /// The two groups are opposites: the images for an owned reward are on exactly when those for a
    /// missing one are off.
    /// </summary>
    private static void Show(bool isOwned, ReadOnlySpan<SceneObject> owned, ReadOnlySpan<SceneObject> missing)
    {
        foreach (var part in owned)
            part.SetActive(isOwned);
        foreach (var part in missing)
            part.SetActive(!isOwned);
    }

    // the first design has no digit
    private void SetupVariantButton(string sign, IReadOnlyList<string> lsRequiredVariant, ZodiacVariantButton[] buttons)
    {
        // Fetched once for all buttons; it serves both the test for existence and the tests for
        // ownership.
        var boxes = ZodiacCollection.Boxes;
        for (var i = 0; i < buttons.Length; i++)
        {
            // For "leo", a requirement of "1" gives "leo" and "2" gives "leo2". Buttons past the
            // end of the list get an empty name and are hidden; requirements past the last button
            // are not shown.
            var variant = i >= lsRequiredVariant.Count ? "" : lsRequiredVariant[i] == "1" ? sign : sign + lsRequiredVariant[i];
            // The female gift box stands for the design as a whole: "leo2" exists if there is a
            // "giftbox_zodiac_leo2_female".
            var exists = variant != "" && boxes.ContainsKey($"giftbox_zodiac_{variant}_female");
            buttons[i].Object.SetActive(exists);
            if (!exists)
                continue;
            // One outfit is enough, for her or for him; the design does not need both.
            var isOwned = _inventoryManager.IsZodiacSkinOwned(variant, false, boxes) || _inventoryManager.IsZodiacSkinOwned(variant, true, boxes);
            buttons[i].SetData(variant, isOwned, isOwned, null);
        }
    }

    private void ClearChild()
    {
        // Empties both points, including the charm's when charms are switched off.
        _rtSpawnPoint.Object.DestroyChildren();
        _rtSpawnCharmPoint.Object.DestroyChildren();
    }
}
