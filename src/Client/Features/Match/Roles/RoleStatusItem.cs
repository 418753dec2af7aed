namespace Duskhollow;

/// <summary>A card of the deck, or all cards of a role.</summary>
/// <param name="index">By which a list of them is ordered.</param>
public sealed class RoleStatusItem(RoleCode roleCode, bool isDead, int index)
{
    public bool isDead { get; set; } = isDead;

    public RoleCode roleCode { get; set; } = roleCode;

    public int index { get; set; } = index;

    public int nbQuantity { get; set; } = 1;
}
