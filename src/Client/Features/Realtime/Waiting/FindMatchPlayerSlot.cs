/*
 * Shows one player's name, picture, frame, badge and VIP level in a place of the waiting room.
 * MatchingController calls SetData for the filled places at each change, and the slot keeps the
 * player so that it can skip repeated work and open his details on a click. The frame is a prefab
 * loaded for the player, and the old one is destroyed before the next is loaded.
 */
namespace Duskhollow;

/// <summary>One of those who wait for the same match.</summary>
public sealed class FindMatchPlayerSlot : Component
{
    private const float BadgeScale = 1.5f;
    private const int BadgeHeight = -165;

    [FromTemplate] private Image imgAvatar = null!;
    [FromTemplate] private Text txtName = null!;
    [FromTemplate] private Button btnViewPlayerInfo = null!;
    [FromTemplate(Optional = true)] private SceneObject? pwf;

    private AvatarView avatar = null!;
    private SceneObject? goFrame;
    private PlayerData? playerData;

    public void SetData(PlayerData player)
    {
        var mine = player.id == Admin.playerData.playerId;
        // Somebody who stays in his place comes by at each update; without this his frame would be
        // destroyed and loaded again.
        if (playerData == player)
            return;
        playerData = player;
        txtName.Value = PlayerText.AsWritten(player.displayName);
        imgAvatar.Write("ring", mine ? "Gold" : "Moon");
        // without a picture of his own he mustn't keep that of whoever stood here before
        avatar.Show(player.id ?? "", player.avatar?.current_avatar);
        pwf?.SetActive(mine && GameInstaller.Instance.GetManager<PWFManager>().IsPWF);

        goFrame?.Destroy();
        goFrame = null;
        var key = player.avatar?.frame is { Length: > 0 } frame ? frame.ToLowerInvariant() : Constant.PATH_DEFAULT_FRAME;
        goFrame = Assets.LoadSkinPrefab(key, imgAvatar.Object);
        if (goFrame?.Get<FrameController>() is not { } controller)
            return;
        if (player.avatar?.badge is { Length: > 0 } badge)
            controller.SetBadge(badge, player.avatar.gift_point, true);
        // The higher of the two counts: level 2 with points worth level 4 shows 4.
        controller.SetVip(Math.Max(player.levelVip, Playfab.PlayerService.GetVipLevelFromVipPoint(player.vipPoint)));
        controller.SetPositionBadge(BadgeScale, BadgeHeight);
    }

    protected override void OnCreate()
    {
        avatar = new AvatarView(imgAvatar);
        btnViewPlayerInfo.Clicked += () =>
        {
            if (playerData is not null)
                ViewInfoPlayerPopup.Open(playerData.id);
        };
    }

    protected override void OnDestroyed() => avatar.Dispose();
}
