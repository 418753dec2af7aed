/*
 * Lists the week's roles as cards, both in the help popup and in a notice of its own. InitData
 * reads the current role group from the title data and turns its names into role codes. The list
 * then fills one RoleInfoViewController for each code, which takes its icon and texts from the
 * role's key.
 */
namespace Duskhollow;

/// <summary>The roles that players meet more often this week.</summary>
public sealed class WeeklyRoleViewController : Component
{
    [FromTemplate] private List _scrollRoles = null!;

    public void InitData()
    {
        var group = GlobalData.Get<WeeklyRoleGroupTitleData>()?.normal?.GetCurrentRoleGroup();
        if (group is null)
            Log.Error(nameof(WeeklyRoleViewController), "WeeklyRoleSetting is incorrect. Weekly role group is null");
        // A name that cannot be parsed becomes Unknown and is dropped below, so it costs only its
        // own card. Without a group the list is still shown, but empty.
        var roles = (group?.lsRole ?? []).Select(static name => Enum.TryParse<RoleCode>(name, out var role) ? role : RoleCode.Unknown);
        _scrollRoles.Show<RoleInfoViewController, RoleCode>([.. roles.Where(static role => role != RoleCode.Unknown)], static (card, role) => card.SetData(role));
    }
}

/// <summary>What a role can do and how it wins.</summary>
public sealed class RoleInfoViewController : Component
{
    [FromTemplate] private Image _imgCard = null!;
    [FromTemplate] private Image _imgRole = null!;
    [FromTemplate] private Text _txtRole = null!;
    [FromTemplate] private Text _txtAbility = null!;
    [FromTemplate] private Text _txtTarget = null!;

    public void SetData(RoleCode role)
    {
        // The icon and the texts hang on one key: for a key SEER the texts are SEER, SEER_TARGET
        // and SEER_ABILITY.
        var key = role.Key();
        _imgCard.Write("tint", Utilities.GetGangCode(role).SideColour());
        _imgRole.Sprite = Assets.GetIcon(key);
        _txtRole.Value = Utilities.GetLocalize(key);
        _txtTarget.Value = Utilities.GetLocalize(key + "_TARGET");
        _txtAbility.Value = Utilities.GetLocalize(key + "_ABILITY");
    }
}

/// <summary>Shown once a week: the roles that are more likely now.</summary>
public sealed class WeeklyRoleNoticePopup : BasePopup
{
    [FromTemplate] private WeeklyRoleViewController _weeklyRoleView = null!;

    protected override void OnFirstFrame()
    {
        base.OnFirstFrame();
        _weeklyRoleView.InitData();
    }
}
