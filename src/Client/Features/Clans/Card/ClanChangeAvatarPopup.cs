namespace Duskhollow;

/// <summary>Gives the clan another picture.</summary>
public sealed class ClanChangeAvatarPopup : BasePopup;
