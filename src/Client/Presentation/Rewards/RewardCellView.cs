using System.Globalization;
using SkiaSharp;

namespace Duskhollow;

/// <summary>A cell that can show any reward. What it is, is told by the words in its id.</summary>
public sealed class RewardCellView : Component
{
    /// <summary>What lasts a year counts as lasting for ever.</summary>
    private const long _secondInYear = 31536000;

    [FromTemplate] private Image _skinIconImg = null!;
    [FromTemplate] private Image _bgImg = null!;
    [FromTemplate] private Image _currencyIcon = null!;
    [FromTemplate] private Text _quantityTxt = null!;
    [FromTemplate] private Image _imgTypeBadge = null!;
    [FromTemplate] private Image _imgBorderBadge = null!;
    [FromTemplate] private Image _imgFrame = null!;
    [FromTemplate] private Box _rtFrame = null!;
    [FromTemplate(Optional = true)] private Image? _imgAvatar;
    [FromTemplate(Optional = true)] private Image? _imgGender;
    [FromTemplate(Optional = true)] private Text? _txtName;
    [FromTemplate] private Box _rtTagPosition = null!;
    [FromTemplate] private Box _rtWingPosition = null!;
    [FromTemplate] private SceneObject _goCharacter = null!;
    [FromTemplate] private CharacterPrefab _characterView = null!;

    private readonly CancellationTokenSource gone = new();
    private AvatarView? avatar;
    private SkinPicture? picture;

    /// <summary>A currency or an item; a single one shows no number.</summary>
    public void SetData(string currency, int quantity, string? bg = null)
    {
        Only(_currencyIcon, _quantityTxt, _bgImg);
        if (currency.Contains("support_gift_clan"))
            _bgImg.Object.SetActive(false);
        _currencyIcon.Sprite = Assets.GetIcon(currency.ToLowerInvariant());
        _quantityTxt.Value = quantity == 1 ? "" : quantity.ToString("N0", CultureInfo.CurrentCulture);
        SetBackground(bg);
    }

    /// <summary>A skin.</summary>
    public void SetData(string skinId, string? bg = null)
    {
        SetWingIconData(skinId);
        _bgImg.Object.SetActive(true);
        SetBackground(bg);
        ShowWhoseIs(skinId, _imgGender);
    }

    /// <summary>Null for what isn't in the catalogue.</summary>
    internal static Rarity? RarityOf(string skinId) => GlobalData.Get<List<ItemSkin>>()?.Find(skin => skin.item_id == skinId)?.rarity;

    /// <summary>What players call a reward; empty for what has no name of its own.</summary>
    /// <param name="quantity">A single one shows no number, and its name tells it.</param>
    internal static string NameOf(string id, int quantity) =>
        GlobalData.Get<List<ItemSkin>>()?.Find(skin => skin.item_id == id)?.item_name is { Length: > 0 } name ? Content.Current.Texts.Get(name)
        : Utilities.FirstLetterToUpperCase(
            (quantity == 1 ? Content.Current.Texts.Find(id.ToLowerInvariant() + ".one") : null)
                ?? Content.Current.Texts.Find(id.ToLowerInvariant())) ?? "";

    /// <summary>Says what it is, where there is room for it.</summary>
    public void ShowName(string id, int quantity)
    {
        if (_txtName is not null)
            _txtName.Value = NameOf(id, quantity);
    }

    /// <summary>Marks clothes that only one of the two figures can wear.</summary>
    internal static void ShowWhoseIs(string skinId, Image? sign)
    {
        if (sign is null)
            return;
        sign.Object.SetActive(skinId.StartsWith("m_", StringComparison.Ordinal) || skinId.StartsWith("f_", StringComparison.Ordinal));
        sign.Sprite = Assets.GetIcon((skinId.StartsWith('m') ? GenderSkin.male : GenderSkin.female).ToString());
    }

    /// <summary>A skin on the ground of its rarity.</summary>
    public void SetData(ItemSkin itemSkin, string? bg = null) => SetData(itemSkin.item_id, bg ?? Assets.GetIcon(itemSkin.rarity.ToString()));

    /// <summary>A figure that wears these skins.</summary>
    public void SetData(IReadOnlyList<string> lsSkin)
    {
        Only(_goCharacter.Box!);
        _characterView.SetData(Utilities.ConvertListToSkinCharacter(lsSkin));
    }

    /// <summary>Something to wear or to show for some seconds.</summary>
    public void SetItemWithDurationData(string itemId, long duration, bool isShowAvatar)
    {
        if (itemId.Contains("badge"))
            SetBadgeUI(itemId);
        else if (itemId.Contains("frame"))
            SetFrameUI(itemId, duration, isShowAvatar);
        else if (itemId.Contains("tag_") || itemId.Contains("join_room_effect"))
            SetProfileTagUI(itemId, duration);
        else
        {
            Only(_currencyIcon, _bgImg);
            _currencyIcon.Sprite = Assets.GetIcon(itemId.ToLowerInvariant());
            ShowTime(duration);
        }
    }

    /// <summary>An item of the bag with its number.</summary>
    public void SetItemData(string item, int quantity)
    {
        Only(_imgFrame, _quantityTxt, _bgImg);
        _quantityTxt.Value = quantity.ToString("N0", CultureInfo.CurrentCulture);
        _rtFrame.Object.DestroyChildren();
        _imgFrame.Drawn = true;
        _imgFrame.Sprite = Assets.GetIcon(item.ToLowerInvariant());
    }

    /// <summary>A frame with a text of the caller's.</summary>
    public void SetDataFrame(string frameId, string time)
    {
        var id = frameId.ToLowerInvariant();
        Only(_imgFrame, _bgImg, _quantityTxt);
        _imgAvatar?.Object.SetActive(true);
        if (ShowSeasonal(id))
        {
            SetBackground(Assets.GetIcon(nameof(Rarity.Epic)));
            return;
        }

        _quantityTxt.Value = time;
        LoadFrame(id);
    }

    /// <summary>Wings as a picture, without a ground.</summary>
    public void SetWingIconData(string wingId)
    {
        Only(_skinIconImg);
        (picture ??= new SkinPicture(_skinIconImg)).Show(wingId);
    }

    /// <summary>Wings as they are worn.</summary>
    /// <param name="scale">Zero keeps their own size.</param>
    public void SetWingSkinData(string wingId, SKPoint scale = default)
    {
        Only(_rtWingPosition);
        _rtWingPosition.Object.DestroyChildren();
        if (Assets.LoadSkinPrefab(Utilities.PathPrefabById(wingId, GenderSkin.female) + wingId, _rtWingPosition.Object) is { } wing && scale != default)
            wing.Box!.Scale = scale;
    }

    protected override void OnDestroyed()
    {
        gone.Cancel();
        gone.Dispose();
        avatar?.Dispose();
        picture?.Dispose();
    }

    private void SetBadgeUI(string badgeId)
    {
        Only(_imgBorderBadge, _imgTypeBadge, _bgImg);
        Utilities.SetBadgeTask(gone.Token, badgeId, Assets, _imgTypeBadge, _imgBorderBadge, 0, true, nameof(RewardCellView));
    }

    private void SetFrameUI(string frameId, long duration, bool isShowAvatar)
    {
        Only(_imgFrame);
        _imgAvatar?.Object.SetActive(isShowAvatar);
        if (isShowAvatar && _imgAvatar is not null)
        {
            var player = Admin.playerData;
            avatar ??= new AvatarView(_imgAvatar);
            if (frameId.Contains("frame_clan") && GlobalData.Get<Clan>() is { clanId: not "" } clan)
                avatar.Show(clan.clanId, clan.clanAvatar.currentAvatar, Constant.CLAN_AVATAR_DEFAULT);
            else
                avatar.Show(player.playerId, player.avatar.currentAvatar);
        }

        if (ShowSeasonal(frameId.ToLowerInvariant()))
            return;
        ShowTime(duration);
        LoadFrame(frameId);
    }

    // the frames of one winter are pictures
    private bool ShowSeasonal(string frameId)
    {
        _rtFrame.Object.DestroyChildren();
        if (!frameId.Contains("winter2022"))
            return false;
        _imgFrame.Drawn = true;
        _imgFrame.Sprite = Assets.GetIcon(frameId);
        _quantityTxt.Object.SetActive(false);
        return true;
    }

    // without a look of its own it is the plain frame
    private void LoadFrame(string frameId)
    {
        var made = Assets.LoadSkinPrefab(frameId, _rtFrame.Object);
        _imgFrame.Drawn = made is null;
        if (made is null)
            _imgFrame.Sprite = Assets.GetIcon(Constant.PATH_DEFAULT_FRAME);
        else if (frameId.Contains("join_room_effect"))
            Announce(made);
    }

    // effects for the waiting room call out who comes
    private static void Announce(SceneObject effect)
    {
        if (effect.Named("_txtJoinRoom")?.Get<Text>() is { } text)
            text.Value = Utilities.GetLocalizeParameter(Utilities.GetLocalize("JOIN_ROOM_EFFECT_DESC"), Admin.playerData.displayName);
    }

    private void SetProfileTagUI(string tagId, long duration)
    {
        Only(_rtTagPosition);
        _rtTagPosition.Object.DestroyChildren();
        ShowTime(duration);
        if (Assets.LoadSkinPrefab(tagId, _rtTagPosition.Object) is { } tag && tagId.Contains("join_room_effect"))
            Announce(tag);
    }

    private void ShowTime(long duration)
    {
        _quantityTxt.Object.SetActive(duration < _secondInYear);
        if (duration < _secondInYear)
            _quantityTxt.Value = duration > 0 && duration % Constant.ONE_DAY_DURATION_IN_SECONDS == 0
                ? Utilities.GetLocalizeParameter(Utilities.GetLocalize("bonus_frame_days"), (duration / Constant.ONE_DAY_DURATION_IN_SECONDS).ToString(CultureInfo.InvariantCulture))
                : Utilities.GetTimesFormat(duration);
    }

    private void SetBackground(string? bg)
    {
        if (bg is not null)
            _bgImg.Sprite = bg;
    }

    // a cell is used again and again: whatever isn't named goes
    private void Only(params ReadOnlySpan<Box> parts)
    {
        foreach (var part in new[]
        {
            _skinIconImg, _bgImg, _currencyIcon, _quantityTxt, _imgTypeBadge, _imgBorderBadge,
            _imgFrame, _imgAvatar, _imgGender, _rtTagPosition, _rtWingPosition, _goCharacter.Box!,
        })
            part?.Object.SetActive(false);
        foreach (var part in parts)
            part.Object.SetActive(true);
    }
}
