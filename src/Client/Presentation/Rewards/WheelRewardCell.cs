using System.Globalization;

namespace Duskhollow;

/// <summary>A prize on a wheel.</summary>
public sealed class WheelRewardCell : Component
{
    [FromTemplate] private Image _rewardImg = null!;
    [FromTemplate] private Text _quantityTxt = null!;
    [FromTemplate] private Image _imgOwned = null!;
    [FromTemplate(Optional = true)] private Text? _chanceTxt;
    [FromTemplate(Optional = true)] private Image? _imgGender;
    [FromTemplate(Optional = true)] private Effect? _anim;
    [FromTemplate(Optional = true)] private Button? _btnSelect;

    private SkinPicture? picture;

    /// <param name="isOwned">Whether the player has this skin already.</param>
    /// <param name="cbSelect">Gets the skin when it is tapped.</param>
    public void SetData(SpinDragonReward rewardData, bool isOwned, Action<string>? cbSelect)
    {
        var skin = rewardData.skinId ?? "";
        _quantityTxt.Value = skin != "" ? "" : rewardData.quantity.ToString("N0", CultureInfo.CurrentCulture);
        if (skin != "")
            (picture ??= new SkinPicture(_rewardImg)).Show(SkinPicture.IconOf(skin));
        else
            _rewardImg.Sprite = Assets.GetIcon((rewardData.reward ?? "").ToLowerInvariant());
        RewardCellView.ShowWhoseIs(skin, _imgGender);
        SetSkinOwned(isOwned);
        if (_btnSelect is null)
            return;
        _btnSelect.ClearClicked();
        _btnSelect.Object.SetActive(skin != "" && cbSelect is not null);
        _btnSelect.Clicked += () => cbSelect?.Invoke(skin);
    }

    /// <summary>Says how likely each slot is, shortly: they stand close together round the hub.</summary>
    /// <param name="rates">By slots; 0 for what can't be won any more.</param>
    public static void ShowChances(IEnumerable<WheelRewardCell> cells, IReadOnlyCollection<float> rates)
    {
        var sum = rates.Sum();
        foreach (var (cell, chance) in cells.Zip(rates.Select(rate => rate / sum)))
            if (cell._chanceTxt is { } text)
                text.Value = chance > 0 ? chance.ToString(chance < 0.01f ? "0.#%" : "0%", CultureInfo.InvariantCulture) : "";
    }

    public void SetSkinOwned(bool isOwned) => _imgOwned.Object.SetActive(isOwned);

    /// <summary>Glitters: the wheel has stopped here.</summary>
    public void PlayAnim()
    {
        _anim?.Object.SetActive(false);
        _anim?.Object.SetActive(true);
    }

    protected override void OnDestroyed() => picture?.Dispose();
}
