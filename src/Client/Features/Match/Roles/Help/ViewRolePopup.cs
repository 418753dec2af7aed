namespace Duskhollow;

/// <summary>Explains all roles, and names those of the week.</summary>
public sealed class ViewRolePopup : BasePopup
{
    [FromTemplate] private TabButton _btnTabAllRoles = null!;
    [FromTemplate] private TabButton _btnTabWeeklyRole = null!;
    [FromTemplate] private AllRolesViewController _allRolesView = null!;
    [FromTemplate] private WeeklyRoleViewController _weeklyRoleView = null!;

    /// <summary>The role that is explained; Unknown for none.</summary>
    public RoleCode Chosen => _allRolesView.Chosen;

    public void InitData(IReadOnlyList<RoleCode> rolesCode)
    {
        _allRolesView.InitData(rolesCode, new Dictionary<RoleCode, int>(), RoleCode.Unknown);
        _weeklyRoleView.InitData();
    }

    /// <summary>Shows the roles of a match first, with their number, and the own one opened.</summary>
    public void InitData(IReadOnlyDictionary<RoleCode, int> roleInMatch, RoleCode mine)
    {
        var inMatch = roleInMatch.Keys.Order().ToList();
        _allRolesView.InitData([.. inMatch, .. Enum.GetValues<RoleCode>().Except(inMatch)], roleInMatch, mine);
        _weeklyRoleView.InitData();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        _btnTabAllRoles.SetData("role_section", Utilities.GetLocalize("ROLES"), false, _ => Show(all: true));
        _btnTabWeeklyRole.SetData("rule_section", Utilities.GetLocalize("ROLE_OF_WEEK"), false, _ => Show(all: false));
    }

    private void Show(bool all)
    {
        _allRolesView.Object.SetActive(all);
        _weeklyRoleView.Object.SetActive(!all);
    }
}

/// <summary>The page of all roles.</summary>
public sealed class AllRolesViewController : Component
{
    [FromTemplate] private Button _btnVideo = null!;
    [FromTemplate] private ShowRoleViewController _lsRoleView = null!;

    public RoleCode Chosen => _lsRoleView.Chosen;

    public void InitData(IReadOnlyList<RoleCode> rolesCode, IReadOnlyDictionary<RoleCode, int> counts, RoleCode chosen) =>
        _lsRoleView.SetData([.. rolesCode.Where(static role => role != RoleCode.Unknown)], counts, chosen);

    protected override void OnCreate()
    {
        _btnVideo.Object.SetActive(Video is not null);
        _btnVideo.Clicked += ShowVideoTutorial;
    }

    /// <summary>Opens the video in the browser.</summary>
    public static void ShowVideoTutorial()
    {
        if (Video is { } link)
            OutsideLink.Open(link);
        else
            Notices.Show("NO_VIDEO");
    }

    /// <summary>Where the roles are explained to the player's server, or null.</summary>
    private static string? Video
    {
        get
        {
            var links = Admin.clientSettingSystemData.setting.tutorialSetting.dictLinkTutorial;
            return (links.GetValueOrDefault(DataAdmin.ServerCode) ?? links.GetValueOrDefault(SaveTag.LANGUAGE_DEFAULT)) is { Length: > 0 } link ? link : null;
        }
    }
}
