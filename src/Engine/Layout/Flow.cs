namespace Duskhollow.Engine;

/// <summary>How the children of an element stand to each other.</summary>
public enum Flow
{
    /// <summary>On each other.</summary>
    Box,
    Row,
    Column,
    Grid,
}

/// <summary>Where things stand across and down; what an element doesn't know falls back to its default.</summary>
public enum Align
{
    None,
    Left,
    Center,
    Right,
    Top,
    Middle,
    Bottom,
    Spread,
    Fill,
}

/// <summary>How a picture, or an element of fixed size, is brought to the size of its place.</summary>
public enum Fit
{
    Contain,
    Cover,
    Fill,
    None,

    /// <summary>Pictures only: the empty room around what they show doesn't count.</summary>
    Trim,
}
