/*
 * Fills one field of a prize board and lets a light flare up and fade on it. Each of the two
 * SetData methods dresses the field for its kind of board, keeps the data and puts the light out.
 * PlaySelectedAnimation then runs as the light passes, as often as needed. A click on the optional
 * preview button reads the kept data and opens a popup, which PreviewViewController fills, so
 * SetData has to come before a useful click.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>What a cell of a board shows.</summary>
public sealed class DiceCellData
{
    public string reward { get; set; } = "";
    public int quantity { get; set; }

    /// <summary>How likely the prize is, from 0 to 1.</summary>
    public float rate { get; set; }

    /// <summary>The ground of a usual prize.</summary>
    public string spinCellNormal { get; set; } = "cell_normal";

    /// <summary>The ground of a rare one.</summary>
    public string spinCellSpecial { get; set; } = "cell_special";
}

/// <summary>A prize on a board, over which a light runs.</summary>
public sealed class DiceGameCell : Component
{
    private const float LongestFade = 1.5f;

    [FromTemplate] private Image _imgCell = null!;
    [FromTemplate] private Image _imgIcon = null!;
    [FromTemplate] private Text _txtQuantity = null!;
    [FromTemplate] private Image _imgSelected = null!;
    [FromTemplate(Optional = true)] private Button? _btnPreview;
    [FromTemplate(Optional = true)] private SceneObject? _goFxSpecial;

    private DiceCellData _data = new();

    /// <summary>Shows a prize of the clan's board.</summary>
    public void SetData(DiceCellData data, AssetsManager assetsManager)
    {
        _data = data;
        _imgIcon.Sprite = assetsManager.GetIcon(data.reward.ToLowerInvariant());
        _txtQuantity.Value = data.quantity.ToString("N0", CultureInfo.CurrentCulture);
        // A rate equal to the limit still counts as rare: with a limit of 0.05, 0.05 gets the
        // special ground and 0.06 the normal one.
        var isRare = data.rate <= Admin.clientSettingSystemData.setting.highValueSpinItemByRate;
        _imgCell.Sprite = assetsManager.GetIcon(isRare ? data.spinCellSpecial : data.spinCellNormal);
        ResetSelectedAnimation(0);
    }

    /// <summary>Shows a field of an event's board, in the colours of its road.</summary>
    /// <param name="suffix">Whose road it is: "male" or "female".</param>
    public void SetData(string eventId, DiceCellData data, AssetsManager assetsManager, string suffix)
    {
        _data = data;
        // The comparison minds upper and lower case: "GM" is a prize, "gm" isn't. Whatever matches
        // none of the three becomes an empty field, whose picture and number are hidden below.
        var (isStart, isDice, isPrize) = (data.reward == "start", data.reward == Constant.SMALL_EVENT_CURRENCY_SERVER, data.reward is "GM" or "GL" or "spin");
        _imgIcon.Sprite = assetsManager.GetIcon(data.reward switch
        {
            "spin" => eventId + "_icon_big_event_spin",
            "start" => eventId + "_start_arrow",
            Constant.SMALL_EVENT_CURRENCY_SERVER => "event_big_currency",
            var id => id.ToLowerInvariant(),
        });
        // Only prizes take the colour of the road: event "e1" with "male" gives
        // "e1_cell_special_male", while start and dice share "e1_cell_normal".
        _imgCell.Sprite = assetsManager.GetIcon(isPrize ? $"{eventId}_cell_special_{suffix}" : isStart || isDice ? eventId + "_cell_normal" : eventId + "_cell_empty");
        _txtQuantity.Value = data.quantity.ToString("N0", CultureInfo.CurrentCulture);
        _imgIcon.Object.SetActive(isPrize || isStart || isDice);
        _txtQuantity.Object.SetActive(isPrize || isDice);
        _goFxSpecial?.SetActive(isDice);
        ResetSelectedAnimation(0);
    }

    public void SetTextSize(int textSize) => _txtQuantity.Write("font", string.Create(CultureInfo.InvariantCulture, $"{textSize} 900"));

    /// <summary>The light comes and goes on.</summary>
    public void PlaySelectedAnimation(float fadeAnimTime)
    {
        // Full brightness comes first, and it ends a fade still running, so a light that returns
        // early starts afresh.
        ResetSelectedAnimation(1);
        // The fade takes twice the given time up to the cap: 0.2 gives 0.4 seconds, 1 gives 1.5.
        _imgSelected.FadeTo(0, Math.Min(LongestFade, 2 * fadeAnimTime)).RealTime();
    }

    /// <summary>Keeps the light as bright as this.</summary>
    public void ResetSelectedAnimation(float value)
    {
        _imgSelected.Object.SetActive(true);
        // Stopped before the brightness is set, or a running fade would go on to overwrite it.
        _imgSelected.StopTweens();
        _imgSelected.Alpha = value;
    }

    protected override void OnCreate()
    {
        if (_btnPreview is not null)
            _btnPreview.Clicked += BtnPreview_OnClicked;
    }

    private void BtnPreview_OnClicked()
    {
        var text = Utilities.GetLocalize("CLAN_SPIN_REWARD_PREVIEW");
        // A clan gift tells its activity points instead; without the setting or a matching gift
        // the general text stays.
        if (GlobalData.Get<ClanV2Setting>()?.lsClanGiftBox.Find(box => box.giftId == _data.reward) is { } gift)
            text = Utilities.GetLocalize("support_gift_clan_preview").Replace(
                "{active_point}",
                string.Create(CultureInfo.InvariantCulture, $"{gift.actionPoint} {Utilities.GetLocalize("active_point")}"));
        var preview = Assets.LoadSceneObject(Constant.PATH_PREVIEW_POPUP_VIEW, UtilityUI.LowPopupContainerTf!);
        preview.Get<PreviewViewController>()?.SetData([new RewardData { icon = _data.reward, quantity = _data.quantity }], text);
    }
}
