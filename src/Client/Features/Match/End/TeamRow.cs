/*
 * Fills one row with a player's avatar, seat number, name, role and fate, all read from the seat
 * at the moment SetData is called. The row doesn't follow later changes, and it owns its avatar
 * view, which goes when the row is destroyed.
 */
namespace Duskhollow;

/// <summary>One of those who have won, or of all when nobody has, and what became of them.</summary>
public sealed class TeamRow : Component
{
    [FromTemplate] private Image imgTeamPlayer = null!;
    [FromTemplate] private Text txtTeamPlayer = null!;
    [FromTemplate] private Text txtTeamState = null!;
    [FromTemplate] private Image imgTeamRole = null!;
    [FromTemplate] private Text txtTeamRole = null!;
    [FromTemplate] private Image imgTeamMark = null!;

    /// <summary>
    /// Made by the first SetData and used again by later ones; null in a row that was never filled.
    /// </summary>
    private AvatarView? avatar;

    public void SetData(PlayerController seat)
    {
        // Follows the seat alone, so it is set for somebody watching a friend too, while the name
        // below then stays the friend's.
        Object.Box!.SetState("own", seat.isMine);
        Object.Box.SetState("dead", seat.isDead);
        (avatar ??= new(imgTeamPlayer)).Show(seat.playerData.id ?? "", seat.playerData.avatar?.current_avatar ?? "");
        // who watches a friend sits on the friend's seat
        var isMe = seat.isMine && !GameInstaller.Instance.GetManager<PWFManager>().IsFriend();
        txtTeamPlayer.Value = $"{seat.SeatIndex} {(isMe ? Utilities.GetLocalize("YOU") : Markup.Literal(seat.playerData.displayName))}";
        txtTeamState.Value = Utilities.GetLocalize(seat.isDead ? "STATE_DEAD" : "STATE_ALIVE");
        imgTeamRole.Sprite = Assets.GetIcon(seat.playerData.roleCode.Key());
        txtTeamRole.Value = Utilities.GetLocalize(seat.playerData.roleCode.Key());
        if (seat.isDead)
            imgTeamMark.Sprite = "skull";
    }

    protected override void OnDestroyed() => avatar?.Dispose();
}
