namespace Duskhollow;

/// <summary>Announces a player who comes into the waiting room.</summary>
public sealed class JoinRoomEffectController : Component
{
    [FromTemplate] private Text _txtJoinRoom = null!;

    public void SetData(string playerDisplayName) => _txtJoinRoom.Value = Utilities.GetLocalizeParameter(Utilities.GetLocalize("JOIN_ROOM_EFFECT_DESC"), playerDisplayName);
}
