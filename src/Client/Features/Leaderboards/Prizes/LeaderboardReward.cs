using System.Globalization;

namespace Duskhollow;

/// <summary>What a place on a board brings, and on a board of the past who has got it.</summary>
public sealed class LeaderboardReward : Component
{
    private const int Year = 365;

    /// <summary>So the boards begin a clan's name.</summary>
    private const string ClanMark = "Clan_";

    [FromTemplate] private Button _btnShowInfo = null!;
    [FromTemplate] private Image _imgAvatar = null!;
    [FromTemplate] private Text _txtDuration = null!;
    [FromTemplate] private Text _txtRank = null!;
    [FromTemplate] private Text _txtMPointReward = null!;
    [FromTemplate(Optional = true)] private Image? _imgReward;
    [FromTemplate(Optional = true)] private Box? _rtReward;

    private PlayerLb? _playerData;
    private AvatarView avatar = null!;
    private SceneObject? frame;

    public delegate void LBRewardClick(PlayerLb player);

    /// <summary>The player wants to know more about somebody who has got a reward.</summary>
    public LBRewardClick? lbRewardClicked { private get; set; }

    /// <summary>Whether the boards show their newer art.</summary>
    public static bool IsNewArt =>
        Utilities.GetServerEstimateDateTimeAsTimestamp() >= Admin.clientSettingSystemData.setting.tsChangeToNewReward;

    /// <param name="playerData">Who has got it; none for a reward that waits.</param>
    public void SetData(LbRewardData reward, PlayerLb? playerData, bool isShowRewardDurationDescription)
    {
        _playerData = playerData;
        _imgAvatar.Object.SetActive(reward.frameReward.Contains("frame_"));
        var picture = playerData?.AdditionalData?.Avatar?.currentAvatar ?? playerData?.OriginalData?.Avatar?.ToString();
        if (string.IsNullOrEmpty(picture))
            avatar.Show(new Sprite("avatarDefault"));
        else
            avatar.Show(playerData!.OriginalData!.PlayFabId, picture);
        _txtDuration.Object.SetActive(isShowRewardDurationDescription);
        _txtDuration.Value = reward.frameDayDuration > Year
            ? Utilities.GetLocalize("forever")
            : Utilities.GetLocalizeParameter(Utilities.GetLocalize("bonus_frame_days"), reward.frameDayDuration.ToString(CultureInfo.InvariantCulture));
        _txtRank.Value = string.Create(CultureInfo.InvariantCulture, $"Top {(reward.minRank == reward.maxRank ? "" : $"{reward.minRank} - ")}{reward.maxRank}");

        // a past winner's card tells whose it is instead: a picture says little, least of all for a clan
        if (!isShowRewardDurationDescription && playerData?.OriginalData?.DisplayName is { Length: > 0 } winner)
        {
            _txtDuration.Object.SetActive(true);
            _txtDuration.Value = PlayerText.AsWritten(winner.StartsWith(ClanMark, StringComparison.Ordinal) ? winner[ClanMark.Length..] : winner);
        }

        _txtMPointReward.Object.SetActive(reward.masteryPoint > 0);
        _txtMPointReward.Value = string.Create(CultureInfo.InvariantCulture, $"+{reward.masteryPoint}");
        _imgReward?.Object.SetActive(reward.masteryPoint > 0);
        if (_imgReward is not null)
            _imgReward.Sprite = Assets.GetIcon(IconOf(reward.frameReward));

        frame?.Destroy();
        frame = Assets.LoadSkinPrefab(reward.frameReward.ToLowerInvariant(), (_rtReward ?? _imgAvatar).Object);
        if (frame?.Get<FrameController>() is { } made)
            made.IsProfile = true;
    }

    protected override void OnCreate()
    {
        avatar = new AvatarView(_imgAvatar);
        _btnShowInfo.Clicked += () =>
        {
            if (_playerData is not null)
                lbRewardClicked?.Invoke(_playerData);
        };
    }

    protected override void OnDestroyed() => avatar.Dispose();

    private static string IconOf(string frameReward)
    {
        var kind = frameReward.Contains("rich", StringComparison.OrdinalIgnoreCase) ? "rich" : frameReward.Contains("attractive", StringComparison.OrdinalIgnoreCase) ? "attractive" : "playranked";
        return kind + (IsNewArt ? "_icon_new" : "_icon");
    }
}
