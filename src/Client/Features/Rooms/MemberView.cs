/*
 * Draws one member of a room for the views that derive from it. Show fills in everything from the
 * member's data, and ClearData empties the place again. The picture goes through an AvatarView
 * that lives from OnCreate to OnDestroyed, so Show needs a created view. The frame is rebuilt only
 * when its look has changed.
 */
using SkiaSharp;

namespace Duskhollow;

/// <summary>Somebody in a room, with picture, frame and whether they are there.</summary>
public abstract class MemberView : Component
{
    private const float BadgeScale = 1.5f;
    private const int BadgeHeight = -165;

    [FromTemplate] private Image _imgAvatar = null!;
    [FromTemplate] private Box _frame = null!;
    [FromTemplate] private Text _txtPlayerName = null!;
    [FromTemplate] private SceneObject _goCrown = null!;
    [FromTemplate] private SceneObject _offlineObj = null!;
    [FromTemplate] private Image _offlineBg = null!;
    [FromTemplate] private Text _offlineTxt = null!;
    [FromTemplate] private SKColor _inMatchColor;
    [FromTemplate] private SKColor _offlineColor;
    [FromTemplate] private string _off = "Off";
    [FromTemplate] protected string _inMatch = "Play";

    private AvatarView avatar = null!;
    /// <summary>
    /// The look that was last asked for, as ShowFrame puts it together; empty before the first.
    /// </summary>
    private string frame = "";

    /// <summary>Who shows here; null for an empty place.</summary>
    public NewRoomDataMember? RoomDetailPlayerData { get; private set; }

    /// <param name="state">What there is to say of somebody who is online; null for nothing.</param>
    protected void Show(NewRoomDataMember member, string ownerId, string? state)
    {
        RoomDetailPlayerData = member;
        var profile = member.profile ?? new();
        // The sign shows for everybody offline, whatever their state, and for those online only
        // when there is something to say.
        _offlineObj.SetActive(!member.is_online || state is not null);
        _offlineBg.Tint = member.is_online ? _inMatchColor : _offlineColor;
        _offlineTxt.Value = Utilities.GetLocalize(member.is_online ? state ?? "" : _off);
        _txtPlayerName.Value = PlayerText.AsWritten(profile.displayName);
        _goCrown.SetActive(member.player_id == ownerId);
        avatar.Show(member.player_id, profile.avatar?.current_avatar);
        ShowFrame(profile.avatar);
    }

    public virtual void ClearData()
    {
        RoomDetailPlayerData = null;
        _txtPlayerName.Value = "";
        _goCrown.SetActive(false);
    }

    protected override void OnCreate() => avatar = new AvatarView(_imgAvatar);

    protected override void OnDestroyed() => avatar.Dispose();

    private void ShowFrame(PlayerAvatar? look)
    {
        // Without a look, or with an empty frame id, the default frame is taken.
        var id = look?.frame is { Length: > 0 } own ? own.ToLowerInvariant() : Constant.PATH_DEFAULT_FRAME;
        // Badge and points belong to the key, so a change from 3 to 4 points alone draws the frame
        // anew.
        var wanted = $"{id} {look?.badge} {look?.gift_point}";
        // a frame that is hidden together with its place is gone
        if (frame == wanted && _frame.Object.Children.Count > 0)
            return;
        frame = wanted;
        // Without a controller there is nothing to put a badge on. If the box has stayed empty as
        // well, the next Show tries again, since the check above also wants a child in it.
        if (_frame.ShowLook(id)?.Get<FrameController>() is not { } made)
            return;
        if (look?.badge is { Length: > 0 } badge)
            made.SetBadge(badge, look.gift_point, true);
        made.SetPositionBadge(BadgeScale, BadgeHeight);
    }
}
