/*
 * A popup that receives its roles through InitData, as a read-only list.
 */
namespace Duskhollow;

/// <summary>Explains the roles.</summary>
public sealed class ViewRolePopup : BasePopup
{
    public void InitData(IReadOnlyList<RoleCode> rolesCode)
    {
    }
}
