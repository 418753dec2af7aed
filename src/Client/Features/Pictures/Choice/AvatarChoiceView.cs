namespace Duskhollow;

/// <summary>What was chosen, and where it stands.</summary>
public sealed record SelectAvatarViewData(AvatarChoiceView avatarView, AvatarInfo avatarInfo);

/// <summary>A picture that can be chosen; an empty place for an own one shows a plus.</summary>
public sealed class AvatarChoiceView : Component
{
    [FromTemplate] private Button _btnSelect = null!;
    [FromTemplate] private Image _imgAvatar = null!;
    [FromTemplate] private SceneObject _imgCurrent = null!;
    [FromTemplate] private SceneObject _imgPlus = null!;

    private AvatarInfo? _avatarInfo;
    private Action<SelectAvatarViewData>? _OnSelectCallback;
    private Routine? _downloadCoroutine;

    /// <param name="callback">None for a view that only shows.</param>
    /// <param name="isShowSelect">Whether the chosen one is marked.</param>
    public void SetData(AvatarInfo avatarInfo, Action<SelectAvatarViewData>? callback, bool isShowSelect)
    {
        (_avatarInfo, _OnSelectCallback) = (avatarInfo, callback);
        var isFree = avatarInfo.isCustom && avatarInfo.customAvatarPath == "" && avatarInfo.customAvatar is null;
        _imgAvatar.Object.SetActive(!isFree);
        _imgPlus.SetActive(isFree);
        if (!avatarInfo.isCustom)
            _imgAvatar.Show(new Sprite(Assets.GetIcon(avatarInfo.avatarId)));
        else if (!isFree)
            DownloadCustomAvatarIfNeeded(avatarInfo);
        var wasMarked = _imgCurrent.ActiveSelf;
        _imgCurrent.SetActive(avatarInfo.isSelect && isShowSelect);
        // the chosen one tells where it stands when it comes into sight
        if (_imgCurrent.ActiveSelf && !wasMarked)
            BtnSelect_OnClicked();
    }

    /// <summary>Marks it, or takes the mark away.</summary>
    public void SetSelect(bool isSelect) => _imgCurrent.SetActive(isSelect);

    protected override void OnCreate() => _btnSelect.Clicked += BtnSelect_OnClicked;

    private void BtnSelect_OnClicked()
    {
        if (_avatarInfo is not { } info || _OnSelectCallback is null)
            return;
        info.isSelect = true;
        _imgCurrent.SetActive(true);
        _OnSelectCallback(new SelectAvatarViewData(this, info));
    }

    private void DownloadCustomAvatarIfNeeded(AvatarInfo info)
    {
        _downloadCoroutine?.Stop();
        if (info.customAvatar is not null)
        {
            _imgAvatar.Show(new Sprite("", info.customAvatar));
            return;
        }

        _imgAvatar.Show(new Sprite("avatarDefault"));
        if (info.customAvatarPath == Constant.LINK_AVATAR_DEFAULT)
            return;
        _downloadCoroutine = Start(routine => Utilities.IDownLoadImageFromURL(routine, info.customAvatarPath, picture =>
        {
            info.customAvatar = picture;
            // the view may show another choice by now
            if (picture is not null && _avatarInfo == info)
                _imgAvatar.Show(new Sprite("", picture));
        }));
    }
}

/// <summary>Some pictures side by side.</summary>
public sealed class AvatarRowView : Component
{
    private List<AvatarChoiceView> views = [];

    /// <param name="lsAvatar">Those of this row.</param>
    public void SetData(IReadOnlyList<AvatarInfo> lsAvatar, Action<SelectAvatarViewData> selectAvatarCallback)
    {
        if (views.Count == 0)
            views = Object.FindAll<AvatarChoiceView>(inactive: true);
        for (var i = 0; i < views.Count; i++)
        {
            // an empty place keeps the others as wide as in a full row
            views[i].Box.Alpha = i < lsAvatar.Count ? 1 : 0;
            views[i].Box.BlocksPointer = i < lsAvatar.Count;
            if (i < lsAvatar.Count)
                views[i].SetData(lsAvatar[i], selectAvatarCallback, true);
        }
    }
}
