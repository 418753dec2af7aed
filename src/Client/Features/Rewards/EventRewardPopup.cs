/*
 * Presents received rewards, either as a set of item cells or, in layouts without cells, as one
 * number that counts up. SetData fills the popup and keeps the caller's callback, which Hide runs
 * once when the popup goes. Most template parts are optional, so each is checked before use and
 * one class serves several layouts. EventRewardPopupItem draws a single reward and decides from
 * its id whether it is a frame, a whole figure, a skin picture or a plain icon.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>Shows what the player has just received.</summary>
public sealed class EventRewardPopup : BasePopup
{
    /// <summary>
    /// The share of the distance counted in each frame: 2 percent, so about 50 frames whatever the
    /// amount.
    /// </summary>
    private const float ScoreStep = 20 / 1000f;

    [FromTemplate(Optional = true)] private Text? _txtTitle;
    [FromTemplate(Optional = true)] private Text? _txtDescription;
    [FromTemplate(Optional = true)] private Grid? _layout;
    [FromTemplate(Optional = true)] private List<EventRewardPopupItem>? _lsRewardCells;
    [FromTemplate(Optional = true)] private SceneObject? _goFx;
    [FromTemplate(Optional = true)] private Text? _txtBigRewardQuantity;

    private Action? _closeCb;

    /// <param name="isShowFx">Whether it shines. Then it can be closed only after a second.</param>
    public void SetData(IReadOnlyList<EventProgressRewardData> lsRewards, string title, string description, bool isShowFx, Action? closeCb)
    {
        if (_txtTitle is not null)
            _txtTitle.Value = title;
        // The large shine is for one reward at most; with several, each cell gets its own through
        // SetData below.
        _goFx?.SetActive(isShowFx && lsRewards.Count <= 1);
        _closeCb = closeCb;
        // Null for none or several rewards, which turns off both the frame description and the
        // cell size below.
        var single = lsRewards.Count == 1 ? lsRewards[0].itemId : null;

        // a name alone doesn't say where it goes
        if (_txtDescription is not null)
            _txtDescription.Value = description != "" ? description
                : isShowFx && single?.StartsWith("frame_", StringComparison.Ordinal) == true ? Utilities.GetLocalizeParameter(Utilities.GetLocalize("frame_received"), Utilities.GetLocalize(single))
                : "";
        if (_layout is not null && single is not null)
        {
            // Badges, frames and skins get the larger cell. The size is changed only for a single
            // reward.
            var size = single.Contains("badge_") || single.Contains("frame_") || Utilities.IsSkinReward(single) ? 300 : 200;
            _layout.Cell = new(size, size);
        }

        if (_lsRewardCells is { Count: > 0 })
            for (var i = 0; i < _lsRewardCells.Count; i++)
            {
                // Cells left over are hidden: with four cells and two rewards, the last two go
                // dark.
                _lsRewardCells[i].Object.SetActive(i < lsRewards.Count);
                if (i < lsRewards.Count)
                    _lsRewardCells[i].SetData(lsRewards[i].itemId, lsRewards[i].quantity, isShowFx && lsRewards.Count > 1, lsRewards.Count == 1);
            }
        else if (lsRewards.Count > 0 && _txtBigRewardQuantity is not null)
            RunScore(0, lsRewards[0].quantity, _txtBigRewardQuantity);
        else
            return;

        if (isShowFx && tapOutCloseBtn is not null)
        {
            // Must be paired with EnableClose, or the popup could not be closed by a tap outside.
            tapOutCloseBtn.Interactable = false;
            Later(EnableClose, 1);
        }

        Sounds.PlaySound("get_back_gem");
        Sounds.PlaySound("gem_counter");
    }

    /// <summary>Counts up to a number without a sound.</summary>
    public void RunScore(int score_start, int score_end, Text text) => Start(async routine =>
    {
        // From 0 to 200 the step is 4. Small amounts give fractions, which is why score is a
        // float.
        var step = (score_end - score_start) * ScoreStep;
        // For an end below 1, or one not above the start, the loop is skipped and the final number
        // appears at once.
        for (float score = score_start; score_end >= 1 && score < score_end; score += step)
        {
            text.Value = score.ToString("N0", CultureInfo.CurrentCulture);
            await routine.NextFrame();
        }

        // Sets the exact end, since the loop stops short of it.
        text.Value = score_end.ToString("N0", CultureInfo.CurrentCulture);
    });

    public override void Hide(Action? onComplete = null)
    {
        foreach (var cell in _lsRewardCells ?? [])
            cell.Object.SetActive(false);
        base.Hide(onComplete);
        var callback = _closeCb;
        // Cleared before the call, so a callback that fills this popup again keeps its new
        // callback, and a second Hide doesn't repeat the old one.
        _closeCb = null;
        callback?.Invoke();
    }

    private void EnableClose()
    {
        if (tapOutCloseBtn is not null)
            tapOutCloseBtn.Interactable = true;
    }
}

/// <summary>One received thing.</summary>
public sealed class EventRewardPopupItem : Component
{
    [FromTemplate] private SceneObject _goFx = null!;
    [FromTemplate] private Image _imgBg = null!;
    [FromTemplate] private Image _imgIcon = null!;
    [FromTemplate] private Box _tfFrame = null!;
    [FromTemplate] private Box _tfWing = null!;
    [FromTemplate] private Text _txtQuantity = null!;
    [FromTemplate] private Image _imgGender = null!;
    [FromTemplate] private Text _txtName = null!;

    /// <summary>
    /// Made for the first skin, reused for later ones and disposed with the cell.
    /// </summary>
    private SkinPicture? picture;

    /// <param name="isWhole">Whether wings and backgrounds show as a figure has them.</param>
    public void SetData(string itemId, int quantity, bool isShowFx, bool isWhole)
    {
        _goFx.SetActive(isShowFx);
        // Cells are filled again and again, so the former frame and wing must go before new ones
        // are loaded.
        _tfFrame.Object.DestroyChildren();
        _tfWing.Object.DestroyChildren();
        var frame = itemId.Contains("frame");
        // Frames are sorted out first, so an id containing "frame" is not treated as a skin.
        var isSkin = !frame && Utilities.IsSkinReward(itemId);
        // The caller's wish holds only for skins that are wings or backgrounds; other skins keep
        // their picture.
        isWhole &= isSkin && (itemId.Contains("wing") || itemId.Contains("background_"));
        _imgIcon.Object.SetActive(!frame && !isWhole);

        // a skin's picture is as large as the whole figure
        _imgIcon.Write("fit", isSkin ? "trim" : null);
        if (frame)
            Assets.LoadSkinPrefab(itemId, _tfFrame.Object);
        else if (isWhole)
            Assets.LoadSkinPrefab(Utilities.PathPrefabById(itemId, GenderSkin.female) + itemId, _tfWing.Object);
        else if (isSkin)
        {
            (picture ??= new SkinPicture(_imgIcon)).Show(SkinPicture.IconOf(itemId));
            // The ground shows the skin's rarity, or Legendary where none is found.
            _imgBg.Sprite = Assets.GetIcon((RewardCellView.RarityOf(itemId) ?? Rarity.Legendary).ToString());
        }
        else
            _imgIcon.Sprite = Assets.GetIcon(itemId);
        // A quantity of 1 is not written; gift events show a short description in its place.
        _txtQuantity.Value = quantity > 1 ? quantity.ToString("N0", CultureInfo.CurrentCulture) : itemId.Contains("gift_event") ? Utilities.GetLocalize("GIFT_EVENT_SHORT_DESC") : "";
        _txtName.Value = RewardCellView.NameOf(itemId, quantity);
        // Frames and whole figures stand without the coloured ground.
        _imgBg.Object.SetActive(!frame && !isWhole);
        RewardCellView.ShowWhoseIs(isSkin ? itemId : "", _imgGender);
    }

    protected override void OnDestroyed() => picture?.Dispose();
}
