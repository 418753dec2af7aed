/*
 * Fills a clan's cell with place, score, name, avatar and frame, and opens the clan's page on a
 * click. OnCreate has to run before SetData, as it makes the AvatarView that SetData draws with;
 * OnDestroyed disposes it.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>One of the three best clans.</summary>
public sealed class LbClanTopCell : Component
{
    [FromTemplate] private Image _imgAvatar = null!;
    [FromTemplate] private Image _topImg = null!;
    [FromTemplate] private Image _bgImg = null!;
    [FromTemplate] private Text _rankTxt = null!;
    [FromTemplate] private Text _nameTxt = null!;
    [FromTemplate] private Text _scoreTxt = null!;
    [FromTemplate] private Image _scoreImg = null!;
    [FromTemplate] private Button _infoPlayerBtn = null!;

    private PlayerLb? _playerLb;
    private AvatarView avatar = null!;

    /// <param name="iconRank">The sign of what the board counts.</param>
    public void SetData(PlayerLb? playerLb, string iconRank)
    {
        _playerLb = playerLb;
        // LeaderboardPopup hides its fixed cells when there is no clan for them, so the old look
        // left here isn't seen.
        if (playerLb?.OriginalData is not { } entry)
            return;
        var place = entry.Position + 1;
        _rankTxt.Value = place.ToString(CultureInfo.InvariantCulture);
        _scoreTxt.Value = entry.StatValue.ToString("N0", CultureInfo.CurrentCulture);
        _scoreImg.Sprite = iconRank;
        _nameTxt.Value = LbCell.ClanName(entry.DisplayName);
        _topImg.Object.SetActive(place <= 3);
        // Position 0 is place 1 and takes frame_rank_clan_1 and top_1; from place 4 on the medal
        // is hidden and the background stays as it was.
        if (place <= 3)
            (_bgImg.Sprite, _topImg.Sprite) = (Assets.GetIcon($"frame_rank_clan_{place}"), Assets.GetIcon($"top_{place}"));
        var look = playerLb.AdditionalData?.Avatar;
        avatar.Show(entry.PlayFabId, look?.currentAvatar, Constant.CLAN_AVATAR_DEFAULT);
        // A look without a frame, or with an empty one, gets the default clan frame.
        _imgAvatar.ShowLook(look?.frame is { Length: > 0 } frame ? frame.ToLowerInvariant() : Constant.PATH_DEFAULT_CLAN_FRAME);
    }

    protected override void OnCreate()
    {
        avatar = new AvatarView(_imgAvatar);
        _infoPlayerBtn.Clicked += () => LbCell.ViewInfoClan(_playerLb);
    }

    protected override void OnDestroyed() => avatar.Dispose();
}
