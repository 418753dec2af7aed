using System.Globalization;

namespace Duskhollow;

/// <summary>The head of a profile: who it is, and how far they have come.</summary>
public sealed class PlayerInfoView : Component
{
    [FromTemplate] private int _nickNameFontSize = 30;
    [FromTemplate] private Text _txtPlayerName = null!;
    [FromTemplate] private Text _txtPlayerNickname = null!;
    [FromTemplate] private Text _txtPlayerLevel = null!;
    [FromTemplate] private Text _txtPlayerTrophy = null!;
    [FromTemplate] private Button _btnChangeName = null!;
    [FromTemplate] private Button _btnChangeNickname = null!;
    [FromTemplate] private Button _btnChangeAvatar = null!;
    [FromTemplate] private Button _btnProfileTagInfo = null!;
    [FromTemplate] private Image _imgAvatar = null!;
    [FromTemplate] private Image _rtAvatarFrame = null!;
    [FromTemplate] private Image _rtProfileTag = null!;
    [FromTemplate] private Image _crownImg = null!;
    [FromTemplate] private RankGroup _currentRankGroup = null!;
    [FromTemplate] private RankGroup _highestRankGroup = null!;

    private AssetsManager assets = null!;
    private AvatarView picture = null!;

    /// <param name="isPrivate">Only what everybody sees in the match anyway.</param>
    public void SetData(PlayfabPlayerData player, GetPlayerCombinedInfoResultPayload payload, bool isPrivate)
    {
        picture.Show(player.playerId, player.avatar.currentAvatar);
        _txtPlayerName.Value = player.displayName;
        var nickname = player.nicknameData.nickname;
        _txtPlayerNickname.Value = nickname == "" ? "" : $"{Utilities.GetLocalize("nickname")}: <size={_nickNameFontSize}>{Markup.Literal(nickname)}</size>";
        _txtPlayerLevel.Value = string.Create(CultureInfo.InvariantCulture, $"Lv: {player.levelData.level}");
        _txtPlayerTrophy.Value = player.trophy.ToString(CultureInfo.InvariantCulture);
        var crown = isPrivate ? "" : player.avatar.crown;
        _crownImg.Object.SetActive(!string.IsNullOrEmpty(crown));
        if (!string.IsNullOrEmpty(crown))
            _crownImg.Sprite = assets.GetIcon(crown);
        SetFrameAndBadge(player, isPrivate);
        SetProfileTag(isPrivate ? "" : player.profileTag);
        SetPlayerRank(player.playerId, payload.PlayerRank ?? new() { season_index = 1 }, payload.PlayerRankBattleInfo ?? new() { total_match = 5 }, isPrivate);
    }

    protected override void OnCreate()
    {
        assets = GameInstaller.Instance.GetManager<AssetsManager>();
        picture = new AvatarView(_imgAvatar);
        _btnChangeName.Object.SetActive(false);
        _btnChangeNickname.Object.SetActive(false);
        _btnChangeAvatar.Clicked += ZoomAvatar;
    }

    protected override void OnDestroyed() => picture.Dispose();

    private async void ZoomAvatar()
    {
        var zoom = await GameInstaller.Instance.GetManager<PopupManager>().ShowPopup<ZoomAvatarPopup>(UtilityUI.canvasOverlayTf!);
        zoom.Show(_imgAvatar);
    }

    private async void SetFrameAndBadge(PlayfabPlayerData player, bool isPrivate)
    {
        var id = player.avatar.frame != "" ? player.avatar.frame.ToLowerInvariant() : Constant.PATH_DEFAULT_FRAME;
        if ((await assets.LoadSkinPrefab(id, _rtAvatarFrame.Object, true))?.Get<FrameController>() is not { } frame)
            return;
        frame.IsProfile = true;
        frame.SetVip(isPrivate ? 0 : player.vipData.vipLevel);
        if (!isPrivate && player.avatar.badge != "")
            frame.SetBadge(player.avatar.badge, (int)player.avatar.gift_point, true);
    }

    private async void SetProfileTag(string id)
    {
        _btnProfileTagInfo.Object.SetActive(id != "");
        if (id != "")
            await assets.LoadSkinPrefab(id, _rtProfileTag.Object, true);
    }

    private void SetPlayerRank(string id, PlayerRankInfo rank, PlayerRankBattle battle, bool isPrivate)
    {
        var best = rank.best_season_data ?? new() { season_index = 1 };
        var isShown = !isPrivate && battle.total_match >= battle.minimum_rank_battle_before_show_rank;
        if (isShown)
            _currentRankGroup.UpdateRankUI((int)rank.rank_point, (int)rank.rank_point, (int)rank.last_rank_point, id, false, false);
        else
            _currentRankGroup.HideRank();
        if (isShown || (!isPrivate && best.season_index != rank.season_index))
            _highestRankGroup.UpdateRankUI((int)best.rank_point, (int)best.rank_point, (int)best.rank_point, id, false, false);
        else
            _highestRankGroup.HideRank();
    }
}

/// <summary>A player's picture, large.</summary>
public sealed class ZoomAvatarPopup : BasePopup
{
    [FromTemplate] private Image _zoomAvatar = null!;

    /// <summary>Shows the same as an image.</summary>
    public void Show(Image avatar)
    {
        _zoomAvatar.Sprite = avatar.Sprite;
        _zoomAvatar.Picture = avatar.Picture;
    }
}
