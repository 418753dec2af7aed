/*
 * Draws one podium place: score, name, VIP level, avatar with its frame and the dressed figure.
 * LeaderboardPopup calls SetData with null for a free place, which hides the cell. OnCreate makes
 * the AvatarView that SetData draws with and listens for the signal that hides or shows the
 * figure; OnDestroyed disposes the view. VipLevelOf is shared with LbCell.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>One of the best three of a board, as they stand on its podium.</summary>
public sealed class TopPlayerCell : Component
{
    [FromTemplate] private Button _viewProfileBtn = null!;
    [FromTemplate] private Box _rtCharacter = null!;
    [FromTemplate] private Image _profileImg = null!;
    [FromTemplate] private Image _topRankImg = null!;
    [FromTemplate] private Image _scoreImg = null!;
    [FromTemplate] private Text _scoreTxt = null!;
    [FromTemplate] private Text _playerNameTxt = null!;
    [FromTemplate] private SceneObject _goVip = null!;
    [FromTemplate] private Text _vipLevelTxt = null!;

    private PlayerLb? _playerData;
    private AvatarView avatar = null!;

    /// <summary>The VIP level of somebody on a board; 0 for none.</summary>
    public static int VipLevelOf(PlayerLeaderboardEntry entry) =>
        entry.Profile?.Statistics?.FindLast(static statistic => statistic.Name == "VipPoint") is { } points ? PlayerLevels.VipAt(points.Value) : 0;

    /// <param name="playerData">None leaves the place free.</param>
    /// <param name="scoreIcon">The sign of what the board counts.</param>
    public void SetData(PlayerLb? playerData, string scoreIcon)
    {
        Object.SetActive(playerData is not null);
        // A free place leaves here with the cell hidden, so its old texts and _playerData can
        // stay.
        if (playerData?.OriginalData is not { } entry)
            return;
        _playerData = playerData;
        _scoreImg.Sprite = scoreIcon;
        _scoreTxt.Value = entry.StatValue.ToString("N0", CultureInfo.CurrentCulture);
        _playerNameTxt.Value = PlayerText.AsWritten(BadWordFilterManager.FilterBadWords(entry.DisplayName));
        // Position counts from 0, so 0 to 2 give top_1 to top_3; for others no icon is asked for
        // and the former one stays.
        if (entry.Position is >= 0 and < 3)
            _topRankImg.Sprite = Assets.GetIcon($"top_{entry.Position + 1}");
        // A missing profile, a missing list or no VipPoint among the statistics gives 0 and hides
        // the sign; of several VipPoint entries the last counts.
        var vip = VipLevelOf(entry);
        _goVip.SetActive(vip > 0);
        _vipLevelTxt.Value = vip.ToString(CultureInfo.InvariantCulture);
        var look = playerData.AdditionalData?.Avatar;
        avatar.Show(entry.PlayFabId, look?.currentAvatar ?? "");
        _profileImg.ShowFrame(look, 0, isBare: true);
        // Without skin data a new SkinCharacter is used, so a figure is loaded all the same.
        LoadSkin(playerData.AdditionalData?.Skin ?? new());
    }

    protected override void OnCreate()
    {
        avatar = new AvatarView(_profileImg);
        _viewProfileBtn.Clicked += ViewProfileBtn_OnClicked;
        this.RegisterListener<SetActiveHomeCharacterPrefabHomeSignal>(SetActiveCharacter);
    }

    protected override void OnDestroyed() => avatar.Dispose();

    // the figures step back while a profile is looked at
    private void SetActiveCharacter(SetActiveHomeCharacterPrefabHomeSignal signal) => _rtCharacter.Object.SetActive(signal.IsActive);

    private void LoadSkin(SkinCharacter skin)
    {
        // SetData runs again with each refresh; without clearing, a second figure would be added
        // to the first.
        Utilities.ClearChild(_rtCharacter.Object);
        var figure = Assets.LoadSceneObject(Constant.PATH_CHARACTER_SKIN, _rtCharacter);
        figure.Get<CharacterPrefab>()?.SetData(skin, _rtCharacter);
    }

    private void ViewProfileBtn_OnClicked()
    {
        if (_playerData?.OriginalData is { PlayFabId.Length: > 0 } player)
            ViewInfoPlayerPopup.Open(player.PlayFabId);
    }
}
