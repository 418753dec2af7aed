/*
 * Shows a player beside their partner, with the days together, the ring and a shared background,
 * and leads to the partner's profile or to the couple's popup. SetData decides whether the part is
 * seen at all and keeps the couple's record, which the two buttons read when they are clicked. The
 * outfit of the player goes through PlayerSkinShowcaseView, while the partner's character is set
 * directly.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>The part of a profile that shows a player together with their partner.</summary>
public sealed class PlayerCoupleInfoViewController : Component
{
    [FromTemplate] private SceneObject rtBackground = null!;
    [FromTemplate] private PlayerSkinShowcaseView playerSkinShowcaseView = null!;
    [FromTemplate] private CharacterPrefab partnerCharacter = null!;
    [FromTemplate] private Text txtLoveDay = null!;
    [FromTemplate] private Text txtPartnerName = null!;
    [FromTemplate] private Image imgPartnerAvatar = null!;
    [FromTemplate] private Image imgWeddingRing = null!;
    [FromTemplate] private Button btnViewPartner = null!;
    [FromTemplate] private Button btnViewCouple = null!;

    private PlayerCoupleData _playerCoupleData = new();
    private AvatarView avatar = null!;

    public void SetData(PlayerEquipment? playerEquipment, PlayerCoupleData? playerCoupleData)
    {
        // A null record and an empty couple id both hide the part. ViewInfoPlayerPopup uses the
        // same test to show its single-player showcase instead.
        Object.SetActive(playerCoupleData is { coupleId.Length: > 0 });
        if (playerCoupleData is not { partnerData: { } partner })
            return;
        // Kept only once the partner is known, because the partner button takes the player id from
        // this record.
        _playerCoupleData = playerCoupleData;
        txtLoveDay.Value = Utilities.GetLocalize("COUPLE_LOVE_DAY_DESC").Replace("{day}", playerCoupleData.loveDay.ToString(CultureInfo.CurrentCulture));
        txtPartnerName.Value = PlayerText.AsWritten(partner.displayName);
        imgWeddingRing.Sprite = Assets.GetIcon(playerCoupleData.weddingRingId);
        avatar.Show(partner.playerId, partner.avatar);
        playerSkinShowcaseView.SetData(playerEquipment);
        partnerCharacter.SetData(Utilities.ConvertListToSkinCharacter(partner.lsSkin));
        var own = Utilities.ConvertEquipToSkin(playerEquipment).background;
        // The player's own background wins. The partner's is taken only when the player's
        // equipment names none.
        CoupleSkinViewController.ShowBackground(rtBackground, string.IsNullOrEmpty(own) ? CoupleSkinViewController.Background(partner.lsSkin) : own);
    }

    protected override void OnCreate()
    {
        avatar = new AvatarView(imgPartnerAvatar);
        btnViewCouple.Clicked += BtnViewCouple_OnClicked;
        btnViewPartner.Clicked += () => ViewInfoPlayerPopup.Open(_playerCoupleData.partnerData!.playerId);
    }

    protected override void OnDestroyed() => avatar.Dispose();

    private void BtnViewCouple_OnClicked()
    {
        var installer = GameInstaller.Instance;
        // The couple on show may be the user's own, even on the partner's profile, so the ids of
        // the couples are compared and not those of the players.
        if (_playerCoupleData.coupleId == installer.GetManager<CoupleController>().CoupleId)
            Popups.ShowPopup<CouplePopup>(UtilityUI.LowPopupContainerTf!);
        else
            ViewOtherCouplePopup.Open(_playerCoupleData.coupleId);
    }
}
