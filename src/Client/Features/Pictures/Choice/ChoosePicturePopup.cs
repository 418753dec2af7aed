namespace Duskhollow;

/// <summary>Lets a player choose who is seen: a picture of the game, or an own one that is cut, paid for and sent first.</summary>
public abstract class ChoosePicturePopup : BasePopup
{
    protected const int VIEW_PER_ROW = 3;

    private const string TAG = nameof(ChoosePicturePopup);
    private const int PictureSide = 256;
    private const string FirstOwn = "custom_1";

    [FromTemplate] protected List _scroller = null!;
    [FromTemplate] protected Pattern<AvatarRowView> _avatarRowView = null!;
    [FromTemplate] protected Button _btnInfo = null!;
    [FromTemplate] protected ConfirmUploadAvatarPopup _confirmUploadPopup = null!;
    [FromTemplate] private AvatarChoiceView _avatarView = null!;
    [FromTemplate] private Text _txtDesc = null!;
    [FromTemplate] private Button _btnLoadImageFromDevice = null!;
    [FromTemplate] private Button _btnConfirmChangeAvatar = null!;
    [FromTemplate] private SceneObject _goLoading = null!;

    private AvatarInfo _currentSelectAvatarInfo = null!;
    private AvatarChoiceView? _selectedAvatarView;

    /// <summary>What can be chosen: own ones first, and without any, an empty place that invites to one.</summary>
    protected List<AvatarInfo> Choices { get; private set; } = [];

    protected PlayfabApiService Api => Playfab.ApiService;

    /// <summary>The record of whoever gets the picture.</summary>
    protected abstract PlayfabPlayerAvatar Avatar { get; }

    /// <summary>The choice that is worn.</summary>
    private AvatarInfo Worn => Choices.FindLast(choice => Avatar.currentAvatar is { Length: > 0 } current && choice.Worn == current) ?? Choices[1];

    /// <summary>Whether pictures are chosen now, and not something else.</summary>
    protected virtual bool IsChoosing => true;

    /// <summary>What the service knows of the chosen own picture.</summary>
    private PlayerCustomAvatar? Uploaded => Known(_currentSelectAvatarInfo);

    /// <summary>Tells what an own picture costs, and sends it.</summary>
    protected abstract void AskToPay(AvatarInfo choice, Action uploaded);

    /// <summary>Hands a picture in that was sent. The error, or nothing.</summary>
    protected abstract Task<string> Register(string path);

    /// <summary>Puts a picture on. The error, or nothing.</summary>
    protected abstract Task<string> Wear(string id, string path);

    /// <summary>The new picture is worn.</summary>
    protected abstract void OnWorn();

    /// <param name="builtIn">The game's own pictures.</param>
    /// <param name="info">The key of what the player should know.</param>
    protected void SetUpPictures(IEnumerable<string> builtIn, string info)
    {
        _btnInfo.Clicked += () => Popups.ShowPopupGenericInfo(Utilities.GetLocalize(info));
        _btnLoadImageFromDevice.Clicked += BtnLoadImageFromDevice_OnClicked;
        _btnConfirmChangeAvatar.Clicked += () => PutOn(_currentSelectAvatarInfo);
        Choices =
        [
            .. (Avatar.lsCustomAvatar is { Count: > 0 } own ? own : [new() { avatarId = FirstOwn }]).Select(static own => new AvatarInfo(own.avatarId, own.serverPath ?? "", isCustom: true)),
            .. builtIn.Select(static id => new AvatarInfo(id, "", isCustom: false)),
        ];
        _currentSelectAvatarInfo = Worn;
        _currentSelectAvatarInfo.isSelect = true;
        ShowChoice();
    }

    protected void OnAvatarViewSelected(SelectAvatarViewData data)
    {
        if (_currentSelectAvatarInfo != data.avatarInfo)
        {
            _currentSelectAvatarInfo.isSelect = false;
            _selectedAvatarView?.SetSelect(false);
        }

        (_currentSelectAvatarInfo, _selectedAvatarView) = (data.avatarInfo, data.avatarView);
        ShowChoice();
    }

    /// <summary>Shows the chosen picture with what there is to say of it; while something else is chosen, the one that is worn.</summary>
    protected void ShowChoice()
    {
        _avatarView.SetData(IsChoosing ? _currentSelectAvatarInfo : Worn, null, false);
        var isOwn = IsChoosing && _currentSelectAvatarInfo.isCustom;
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
        if (await Popups.ChoosePicture(PictureSide, PictureSide) is not { } picture || !this.Exists())
            return;
        choice.customAvatar = picture;
        ShowOwnPicture();
        AskToPay(choice, () => OnUploadAvatarSuccess(choice));
    }

    private void ShowOwnPicture()
    {
        ShowChoice();
        _selectedAvatarView?.SetData(_currentSelectAvatarInfo, OnAvatarViewSelected, true);
    }

    private PlayerCustomAvatar? Known(AvatarInfo choice) => Avatar.lsCustomAvatar?.Find(own => own.avatarId == choice.avatarId);

    // the picture that was paid for is worn, whatever has been tapped meanwhile
    private async void OnUploadAvatarSuccess(AvatarInfo choice)
    {
        _goLoading.SetActive(true);
        var error = await Waiting.For(Register(choice.customAvatarPath));
        if (this.Exists())
            _goLoading.SetActive(false);
        if (error != "")
        {
            Log.Error(TAG, $"Validate avatar {choice.customAvatarPath} - msg {error}");
            TrackingService.LogEvent(Constant.CHANGE_AVATAR_UPLOAD_FAILED);
            return;
        }

        var own = Avatar.lsCustomAvatar ??= [];
        if (own.Find(known => known.avatarId == choice.avatarId) is not { } entry)
            own.Add(entry = new() { avatarId = choice.avatarId, status = CustomAvatarStatus.ACCEPTED });
        entry.serverPath = choice.customAvatarPath;
        TrackingService.LogEvent(Constant.CHANGE_AVATAR_UPLOAD_SUCCESS);
        if (!this.Exists())
            return;
        ShowOwnPicture();
        PutOn(choice);
    }

    // why the choice can't be worn, or null
    private string? Refusal(AvatarInfo choice) => (choice.isCustom, Known(choice)) switch
    {
        (true, not { serverPath.Length: > 0 }) => "NO_AVATAR_UPLOADED",
        (true, { status: CustomAvatarStatus.PENDING }) => "AVATAR_VALIDATING",
        (true, { status: CustomAvatarStatus.DECLINED }) => "AVATAR_VALIDATE_FAILED",
        (true, { } own) when own.serverPath == Avatar.currentAvatar => "AVATAR_ALREADY_UPDATED",
        (false, _) when choice.avatarId == Avatar.currentAvatar => "AVATAR_ALREADY_UPDATED",
        _ => null,
    };

    private async void PutOn(AvatarInfo choice)
    {
        if (Refusal(choice) is { } refusal)
        {
            Notices.Show(refusal);
            return;
        }

        var kind = choice.isCustom ? "custom" : "default";
        var path = choice.isCustom ? Known(choice)!.serverPath : "";
        _goLoading.SetActive(true);
        _btnConfirmChangeAvatar.Interactable = false;
        try
        {
            var error = await Wear(choice.avatarId, path);
            TrackingService.LogEvent($"change_avatar_{kind}_{(error != "" ? "failed" : "success")}");
            if (error != "")
            {
                Log.Error(TAG, $"Change avatar {choice.avatarId} failed: {error}");
                return;
            }

            Avatar.currentAvatar = choice.isCustom ? path : choice.avatarId;
        }
        finally
        {
            if (this.Exists())
            {
                _goLoading.SetActive(false);
                _btnConfirmChangeAvatar.Interactable = true;
            }
        }

        Notices.Show("CHANGE_AVATAR_SUCCESS");
        OnWorn();
    }
}
