namespace Duskhollow;

/// <summary>Whether a pack can be bought.</summary>
public enum PackStatus
{
    Actived = 0,
    Purchased = 1,
    Expired = 2,
}
