namespace Duskhollow;

/// <summary>Names of the pictures that show a role's ability. Some roles have one ability by day and another one at night.</summary>
internal static class AbilityIcons
{
    /// <summary>The picture on a seat at which the role aims.</summary>
    public static string Target(RoleCode role, TimeSystem.Stage stage) =>
        role is RoleCode.Witch or RoleCode.Angel ? Half(role, stage) + "_BTN" : role.Key() + "_TARGET";

    /// <summary>The picture on the ability's button.</summary>
    public static string Button(RoleCode role, TimeSystem.Stage stage, bool lit) =>
        (role is RoleCode.Jailer or RoleCode.Witch or RoleCode.Angel ? Half(role, stage) : role.Key()) + (lit ? "_BTN" : "_CANCEL_BTN");

    private static string Half(RoleCode role, TimeSystem.Stage stage) => role.Key() + (stage == TimeSystem.Stage.Night ? "_NIGHT" : "_DAY");
}
