/*
 * Draws the head of a profile from one player record and opens the popups that change it. SetData
 * stores the record and the flags and then draws each part; RefreshByAvatarTab draws some parts
 * again from the same stored record. _isMine decides between editing and looking, and
 * _isPrivateInfoInMatch hides the crown, the tag and the ranks. OnCreate must have run before
 * SetData, as it makes the picture view.
 */
using System.Globalization;

namespace Duskhollow;

/// <summary>The head of a profile: who it is, and how far they have come. On the own one, name, nickname and picture can be changed.</summary>
public sealed class PlayerInfoView : Component
{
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
    [FromTemplate] private SceneObject _goNotifyAvatar = null!;
    [FromTemplate] private RankGroup _currentRankGroup = null!;
    [FromTemplate] private RankGroup _highestRankGroup = null!;

    private PlayfabPlayerData _playerData = new();
    private bool _isMine;
    private bool _isPrivateInfoInMatch;
    private Action? _checkRefreshTokenAction;
    private Action? _onShowChangeAvatarPopup;
    private AvatarView picture = null!;

    /// <param name="cacheAvatar">The picture, when the caller has it already.</param>
    /// <param name="checkRefreshTokenAction">Called when something has changed that the access token tells.</param>
    /// <param name="onShowChangeAvatarPopup">Lets the player choose another picture.</param>
    /// <param name="isPrivateInfoInMatch">Only what everybody sees in the match anyway.</param>
    public void SetData(
        PlayfabPlayerData playerData,
        Sprite? cacheAvatar,
        PlayerRankShowcaseData playerRankData,
        bool isMine,
        Action? checkRefreshTokenAction,
        Action? onShowChangeAvatarPopup,
        bool isPrivateInfoInMatch)
    {
        (_playerData, _isMine, _isPrivateInfoInMatch) = (playerData, isMine, isPrivateInfoInMatch);
        (_checkRefreshTokenAction, _onShowChangeAvatarPopup) = (checkRefreshTokenAction, onShowChangeAvatarPopup);
        // The fields are set before this, since several of the methods called from here on read
        // them. A picture at hand saves loading it.
        if (cacheAvatar is not null)
            picture.Show(cacheAvatar);
        else
            ShowAvatar();
        _txtPlayerName.Value = PlayerText.AsWritten(playerData.displayName);
        ShowNickname(playerData.nicknameData.nickname);
        ShowProgress(playerData);
        ShowFrame();
        SetProfileTag();
        SetPlayerRank(playerRankData);
        _btnChangeName.Object.SetActive(isMine);
        _btnChangeNickname.Object.SetActive(isMine);
        // The dot shows on the own profile until a tap on the picture sets avatar_notice_in.
        // Without a way to choose a picture there is nothing to point at.
        _goNotifyAvatar.SetActive(isMine && onShowChangeAvatarPopup is not null && !DataManager.GetBool(SaveTag.avatar_notice_in));
        LoadCrown();
    }

    /// <summary>Shows how far the player has come.</summary>
    public void ShowProgress(PlayfabPlayerData player)
    {
        _txtPlayerLevel.Value = string.Create(CultureInfo.InvariantCulture, $"Lv: {player.levelData.level}");
        _txtPlayerTrophy.Value = player.trophy.ToString("N0", CultureInfo.CurrentCulture);
    }

    /// <summary>Shows anew what the player has changed.</summary>
    public void RefreshByAvatarTab(AvatarTab changedTab)
    {
        // The stored record must hold the new values already. A charm isn't drawn here, so it has
        // no case.
        switch (changedTab)
        {
            case AvatarTab.Avatar: ShowAvatar(); break;
            case AvatarTab.Frame or AvatarTab.Badge: ShowFrame(); break;
            case AvatarTab.ProfileTag: SetProfileTag(); break;
        }
    }

    protected override void OnCreate()
    {
        picture = new AvatarView(_imgAvatar);
        _btnChangeName.Clicked += BtnChangeName_OnClicked;
        _btnChangeNickname.Clicked += BtnChangeNickname_OnClicked;
        _btnChangeAvatar.Clicked += BtnChangeAvatar_OnClicked;
        _btnProfileTagInfo.Clicked += () => Notices.Show("PROFILE_TAG_INFO");
    }

    protected override void OnDestroyed() => picture.Dispose();

    private void ShowAvatar() => picture.Show(_playerData.playerId, _playerData.avatar.currentAvatar);

    private void ShowFrame() => _rtAvatarFrame.ShowFrame(_playerData.avatar, _playerData.vipData.vipLevel, _isPrivateInfoInMatch);

    // without one, the word stands beside the pencil that gives one
    private void ShowNickname(string nickname)
    {
        // Without a nickname the own profile shows the bare word and another's shows nothing; abc
        // gives the word, a colon and abc.
        _txtPlayerNickname.Value = nickname == ""
            ? (_isMine ? Utilities.GetLocalize("nickname") : "")
            : $"{Utilities.GetLocalize("nickname")}: {Markup.Literal(nickname)}";
    }

    private void LoadCrown()
    {
        if (_isPrivateInfoInMatch)
            _crownImg.Object.SetActive(false);
        else
            CrownManager.CheckShowCrown(_playerData.playerId, _crownImg, _playerData.avatar.crown);
    }

    private void SetProfileTag()
    {
        // In a private match view the id is emptied, which hides the info button as well. A null
        // tag hides it too.
        var id = _isPrivateInfoInMatch ? "" : _playerData.profileTag;
        _btnProfileTagInfo.Object.SetActive(!string.IsNullOrEmpty(id));
        _rtProfileTag.ShowLook(id);
    }

    private void SetPlayerRank(PlayerRankShowcaseData rank)
    {
        Show(_currentRankGroup, !_isPrivateInfoInMatch && rank.IsShown, rank.rankPoint);
        var best = rank.bestSeason;
        // Without a current rank, the best one still shows if it comes from another season: a best
        // from season 3 is visible in season 5, while one from season 5 itself is hidden.
        Show(_highestRankGroup, !_isPrivateInfoInMatch && (rank.IsShown || best.seasonIndex != rank.seasonIndex), best.rankPoint);

        void Show(RankGroup emblem, bool show, double points)
        {
            // The casts cut off the fraction, so 1250.9 counts as 1250.
            if (show)
                emblem.UpdateRankUI((int)points, (int)points, _playerData.playerId, false, false);
            else
                emblem.HideRank();
        }
    }

    private void BtnChangeAvatar_OnClicked()
    {
        if (!_isMine)
        {
            Popups.ShowPopup<ZoomAvatarPopup>(UtilityUI.canvasOverlayTf!).Show(_imgAvatar);
            return;
        }

        // The picture can't be changed during a match, nor without a callback. This return comes
        // first, so the dot and the saved notices then stay as they are.
        if (Screens.IsCurrentScreen(ScreenGame.InGame) || _onShowChangeAvatarPopup is null)
            return;
        // The dot, the saved flags and the red notice are all settled before the chooser opens, so
        // the hint doesn't come back with the next SetData.
        _goNotifyAvatar.SetActive(false);
        DataManager.SetBool(SaveTag.avatar_notice, true);
        DataManager.SetBool(SaveTag.avatar_notice_in, true);
        Screens.redNotiDataCenter.RemoveNotiData(RedDotNotificationKey.PLAYER_AVATAR);
        this.PostEvent(new RedNotiDataHaveUpdatedSignal());
        _onShowChangeAvatarPopup();
    }

    /// <summary>
    /// The popup gets the name text of this view and writes the new name straight into it.
    /// </summary>
    private void BtnChangeName_OnClicked() =>
        Popups.ShowPopup<ChangeInfoPopup>(UtilityUI.canvasOverlayTf!).InitData(_txtPlayerName, _checkRefreshTokenAction);

    private void BtnChangeNickname_OnClicked()
    {
        // The button is active only on the own profile, so the player's own record is asked. Its
        // flag is what refuses a second change.
        var known = Admin.playerData.nicknameData;
        if (known.isChangeNickname)
            Notices.Show("already_change_nickname_notice");
        else
            Popups.ShowPopup<ChangeNicknamePopup>(UtilityUI.canvasOverlayTf!).InitData(known.nickname, OnChangeNicknameSuccess);
    }

    private void OnChangeNicknameSuccess(string newNickname)
    {
        // Setting the flag here makes the next click refuse at once, without loading the record
        // again. The record and the token come before the test for existence, since the view may
        // have gone while the popup was open.
        var known = Admin.playerData.nicknameData;
        (known.nickname, known.isChangeNickname) = (newNickname, true);
        _checkRefreshTokenAction?.Invoke();
        if (this.Exists())
            ShowNickname(newNickname);
    }
}

/// <summary>A player's picture, large.</summary>
public sealed class ZoomAvatarPopup : BasePopup
{
    [FromTemplate] private Image _zoomAvatar = null!;

    /// <summary>Shows the same as an image.</summary>
    public void Show(Image avatar)
    {
        // Copies what the small image holds at this moment, so the picture isn't asked for again.
        _zoomAvatar.Sprite = avatar.Sprite;
        _zoomAvatar.Picture = avatar.Picture;
    }
}
