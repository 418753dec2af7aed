namespace Duskhollow;

/// <summary>The part of the figure that a skin dresses. Skin ids and catalogue classes use the names as words.</summary>
public enum TypeSkin
{
    hat = 0,
    beard = 1,
    face = 2,
    body = 3,
    outfit = 4,
    hand = 5,
    pet = 6,
    wing = 7,
    glasses = 8,
    tattoo = 9,
    earrings = 10,
    necklet = 11,
    mouthacc = 12,
    tombstone = 13,
    background = 14,
    fragment = 15,
    skinSet = 16,
    unknown = 17,
}

/// <summary>Whom a skin fits.</summary>
public enum GenderSkin
{
    female = 0,
    male = 1,
    both = 10,
}

/// <summary>What a player says about themselves.</summary>
public enum GenderPlayer
{
    Unknown = -1,
    Female = 0,
    Male = 1,
}
