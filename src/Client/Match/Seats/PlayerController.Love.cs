namespace Duskhollow;

public sealed partial class PlayerController
{
    [FromTemplate] private SceneObject lovingObj = null!;

    /// <summary>Whether the own player knows that this one is in love.</summary>
    public bool IsLover => lovingObj.ActiveSelf;
}
