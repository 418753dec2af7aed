/*
 * Gives the seat its calls for votes, deaths and roles.
 */
namespace Duskhollow;

// Votes, deaths and revealed roles.
public sealed partial class PlayerController
{
    public void OnUpdateZazovudaChanel(PlayerZazovudaData row)
    {
    }

    public void OnUpdateReaperChannel(PlayerReaperData row)
    {
    }

    public void SetLittleGirlData(PlayerLittleGirlData row)
    {
    }

    public void ShowFxWitchRevival()
    {
    }

    /// <summary>
    /// Changes the PlayerData given to Init, so its other holders see the role too.
    /// </summary>
    public void AnnounceRoleMine(RoleCode roleCode) => playerData.roleCode = roleCode;
}
