namespace Duskhollow;

// The player's picture: one of the game's, or an own one.
public sealed partial class ChangeAvatarPopup
{
    private const string TAG = nameof(ChangeAvatarPopup);
    private const int BuiltIn = 24;
    private const int PictureSide = 256;
    private const string FirstOwn = "custom_1";

    [FromTemplate] private AvatarChoiceView _avatarView = null!;
    [FromTemplate] private Text _txtDesc = null!;
    [FromTemplate] private Button _btnInfo = null!;
    [FromTemplate] private Button _btnLoadImageFromDevice = null!;
    [FromTemplate] private Button _btnConfirmChangeAvatar = null!;
    [FromTemplate] private ConfirmUploadAvatarPopup _confirmUploadPopup = null!;
    [FromTemplate] private SceneObject _goLoading = null!;

    private List<AvatarInfo> _lsAvatar = [];
    private AvatarInfo _currentSelectAvatarInfo = null!;
    private AvatarChoiceView? _selectedAvatarView;

    private PlayfabPlayerAvatar PlayerAvatar => _dataAdmin.playerData.avatar;

    /// <summary>What the service knows of the chosen own picture.</summary>
    private PlayerCustomAvatar? Uploaded => PlayerAvatar.lsCustomAvatar?.Find(own => own.avatarId == _currentSelectAvatarInfo.avatarId);

    private void SetUpPictures()
    {
        _btnInfo.Clicked += () => _popupManager.ShowPopupGenericInfo(Utilities.GetLocalize("CHANGE_AVATAR_INFO"));
        _btnLoadImageFromDevice.Clicked += BtnLoadImageFromDevice_OnClicked;
        _btnConfirmChangeAvatar.Clicked += BtnConfirmChangeAvatar_OnClicked;
        GetListAvatar();
    }

    // own ones first; without any, an empty place invites to one
    private void GetListAvatar()
    {
        _lsAvatar =
        [
            .. (PlayerAvatar.lsCustomAvatar is { Count: > 0 } own ? own : [new() { avatarId = FirstOwn }]).Select(static own => new AvatarInfo(own.avatarId, own.serverPath ?? "", isCustom: true)),
            .. Enumerable.Range(1, BuiltIn).Select(static number => new AvatarInfo($"avatar_{number}", "", isCustom: false)),
        ];
        var current = PlayerAvatar.currentAvatar;
        _currentSelectAvatarInfo = _lsAvatar.FindLast(avatar => current is { Length: > 0 } && avatar.Worn == current) ?? _lsAvatar[1];
        _currentSelectAvatarInfo.isSelect = true;
        ShowChoice();
    }

    private void OnAvatarViewSelected(SelectAvatarViewData data)
    {
        if (_currentSelectAvatarInfo != data.avatarInfo)
        {
            _currentSelectAvatarInfo.isSelect = false;
            _selectedAvatarView?.SetSelect(false);
        }

        (_currentSelectAvatarInfo, _selectedAvatarView) = (data.avatarInfo, data.avatarView);
        ShowChoice();
    }

    private void ShowChoice()
    {
        _avatarView.SetData(_currentSelectAvatarInfo, null, false);
        SetAvatarDescription();
    }

    private void SetAvatarDescription()
    {
        var isOwn = _currentTab == AvatarTab.Avatar && _currentSelectAvatarInfo.isCustom;
        _btnLoadImageFromDevice.Object.SetActive(isOwn);
        _txtDesc.Object.SetActive(isOwn);
        _txtDesc.Value = Utilities.GetLocalize(Uploaded?.status switch
        {
            CustomAvatarStatus.PENDING => "AVATAR_VALIDATING",
            CustomAvatarStatus.ACCEPTED => "AVATAR_VALIDATE_SUCCESS",
            CustomAvatarStatus.DECLINED => "AVATAR_VALIDATE_FAILED",
            _ => "AVATAR_WARNING",
        });
    }

    private async void BtnLoadImageFromDevice_OnClicked()
    {
        var choice = _currentSelectAvatarInfo;
        if (await _popupManager.ChoosePicture(PictureSide, PictureSide) is not { } picture || !this.Exists())
            return;
        choice.customAvatar = picture;
        ShowOwnPicture();
        _confirmUploadPopup.SetData(choice, OnUploadAvatarSuccess);
    }

    private void ShowOwnPicture()
    {
        ShowChoice();
        _selectedAvatarView?.SetData(_currentSelectAvatarInfo, OnAvatarViewSelected, true);
    }

    private async void OnUploadAvatarSuccess()
    {
        var choice = _currentSelectAvatarInfo;
        var response = await _playfabManager.ApiService.ApplyAvatarForValidate(choice.customAvatarPath);
        if (response.HasError)
        {
            Log.Error(TAG, $"Validate avatar {choice.customAvatarPath} - msg {response.error}");
            TrackingService.LogEvent("change_avatar_upload_failed");
            return;
        }

        UpdatePlayerAvatar(choice);
        TrackingService.LogEvent("change_avatar_upload_success");
        if (!this.Exists())
            return;
        ShowOwnPicture();
        BtnConfirmChangeAvatar_OnClicked();
    }

    private void UpdatePlayerAvatar(AvatarInfo choice)
    {
        var own = PlayerAvatar.lsCustomAvatar ??= [];
        if (own.Find(known => known.avatarId == choice.avatarId) is not { } entry)
            own.Add(entry = new() { avatarId = choice.avatarId, status = CustomAvatarStatus.ACCEPTED });
        entry.serverPath = choice.customAvatarPath;
    }

    // why the choice can't become the player's picture, or null
    private string? Refusal(AvatarInfo choice) => (choice.isCustom, Uploaded) switch
    {
        (true, not { serverPath.Length: > 0 }) => "NO_AVATAR_UPLOADED",
        (true, { status: CustomAvatarStatus.PENDING }) => "AVATAR_VALIDATING",
        (true, { status: CustomAvatarStatus.DECLINED }) => "AVATAR_VALIDATE_FAILED",
        (true, { } own) when own.serverPath == PlayerAvatar.currentAvatar => "AVATAR_ALREADY_UPDATED",
        (false, _) when choice.avatarId == PlayerAvatar.currentAvatar => "AVATAR_ALREADY_UPDATED",
        _ => null,
    };

    private async void BtnConfirmChangeAvatar_OnClicked()
    {
        var choice = _currentSelectAvatarInfo;
        if (Refusal(choice) is { } refusal)
        {
            Notice(refusal);
            return;
        }

        var kind = choice.isCustom ? "custom" : "default";
        var path = choice.isCustom ? Uploaded!.serverPath : "";
        _goLoading.SetActive(true);
        _btnConfirmChangeAvatar.Interactable = false;
        try
        {
            var response = await _playfabManager.ApiService.ChangeAvatar(choice.avatarId, path);
            TrackingService.LogEvent($"change_avatar_{kind}_{(response.HasError ? "failed" : "success")}");
            if (response.HasError)
            {
                Log.Error(TAG, $"Change avatar {choice.avatarId} failed: {response.error}");
                return;
            }

            _playerData.avatar.currentAvatar = PlayerAvatar.currentAvatar = choice.isCustom ? path : choice.avatarId;

            // an own picture has cost something
            await _playfabManager.PlayerService.LoadDataAdmin();
        }
        finally
        {
            if (this.Exists())
            {
                _goLoading.SetActive(false);
                _btnConfirmChangeAvatar.Interactable = true;
            }
        }

        Notice("CHANGE_AVATAR_SUCCESS");
        OnItemChanged?.Invoke(AvatarTab.Avatar);
        _checkRefreshTokenAction?.Invoke();
    }
}
