/*
 * Shows an introduction with three role cells and swaps it for the description of the role that is
 * picked. ShowPopup stores two callbacks and decides whether closing is possible at once. A picked
 * cell runs DetailRole, which fills the description, unlocks both close buttons and reports the
 * reading. Both buttons lead to HidePopup, which reports the closing.
 */
namespace Duskhollow;

/// <summary>Three roles to read about during the lesson.</summary>
public sealed class TutorialRolePopupViewer : Component
{
    [FromTemplate] private SceneObject _introduceSubPopup = null!;
    [FromTemplate] private SceneObject _roleDescriptionSubPopup = null!;
    [FromTemplate] private Text _txtRoleTitle = null!;
    [FromTemplate] private Image _imgRole = null!;
    [FromTemplate] private Text _txtRoleAbilityDescription = null!;
    [FromTemplate] private Text _txtRoleTargetDescription = null!;
    [FromTemplate] private Button _btnClose = null!;
    [FromTemplate] private Button _btnTapToClose = null!;
    [FromTemplate] private ShowRoleCell _zazovudaRole = null!;
    [FromTemplate] private ShowRoleCell _seerRole = null!;
    [FromTemplate] private ShowRoleCell _villagerRole = null!;

    private Action? _onShowRoleDetailCallback;
    private Action? _onHideRolePopupCallback;

    public Box CloseButton => _btnClose;

    public IReadOnlyList<Box> Roles => [_zazovudaRole.Box, _seerRole.Box, _villagerRole.Box];

    /// <param name="onShowRoleDetail">Called when the player reads about the first role; until then the popup stays open.</param>
    /// <param name="onHide">Called when the popup closes.</param>
    public void ShowPopup(Action? onShowRoleDetail, Action? onHide)
    {
        _onShowRoleDetailCallback = onShowRoleDetail;
        _onHideRolePopupCallback = onHide;
        _btnClose.Interactable = _btnTapToClose.Interactable = onShowRoleDetail is null;
        Object.SetActive(true);
        // Unknown equals none of the three roles, so no cell starts out as chosen.
        ShowRoles(RoleCode.Unknown);
        _introduceSubPopup.SetActive(true);
        _roleDescriptionSubPopup.SetActive(false);
    }

    /// <summary>Closes the popup, unless a role has to be read first; false when it isn't open.</summary>
    public bool GoBack()
    {
        if (!Object.Active)
            return false;
        // Going through the button keeps its lock in force. An open popup gives true even when it
        // stays open, so the caller can tell that from a closed one.
        if (_btnClose.Usable)
            _btnClose.Click();
        return true;
    }

    protected override void OnCreate()
    {
        _btnClose.Clicked += HidePopup;
        _btnTapToClose.Clicked += HidePopup;
    }

    private void HidePopup()
    {
        // Hidden before the callback runs, so a callback that opens the popup again isn't undone.
        Object.SetActive(false);
        Once(ref _onHideRolePopupCallback);
    }

    private void DetailRole(RoleCode role)
    {
        var key = role.Key();
        _introduceSubPopup.SetActive(false);
        _roleDescriptionSubPopup.SetActive(true);
        _txtRoleTitle.Value = Utilities.GetLocalize(key);
        _imgRole.Sprite = Assets.GetIcon(key);
        _txtRoleAbilityDescription.Value = Utilities.GetLocalize(key + "_ABILITY");
        _txtRoleTargetDescription.Value = Utilities.GetLocalize(key + "_TARGET");
        ShowRoles(role);
        _btnClose.Interactable = _btnTapToClose.Interactable = true;
        Once(ref _onShowRoleDetailCallback);
    }

    private void ShowRoles(RoleCode chosen)
    {
        // Setting all three cells takes the mark off the former choice: for Seer the flags are
        // false, true, false.
        foreach (var (cell, role) in ((ShowRoleCell, RoleCode)[])[(_zazovudaRole, RoleCode.Zazovuda), (_seerRole, RoleCode.Seer), (_villagerRole, RoleCode.Villager)])
            cell.SetData(role, role == chosen, 0, DetailRole);
    }

    private static void Once(ref Action? callback)
    {
        // The field is emptied before the call, so each callback runs at most once per ShowPopup,
        // and a new one stored during the call isn't wiped.
        var call = callback;
        callback = null;
        call?.Invoke();
    }
}
