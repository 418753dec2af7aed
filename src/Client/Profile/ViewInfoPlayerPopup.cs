namespace Duskhollow;

/// <summary>Shows the profile of a player.</summary>
public sealed class ViewInfoPlayerPopup : BasePopup
{
    public void InitData(string? displayName, string? userId, string nickname = "")
    {
    }
}
