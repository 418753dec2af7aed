namespace Duskhollow;

/// <summary>The tabs of the home screen, from left to right.</summary>
public enum MenuState
{
    Shop = 0,
    Inventory = 1,
    Home = 2,
    Friends = 3,
    Clan = 4,
}
