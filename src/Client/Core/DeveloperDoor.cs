namespace Duskhollow;

/// <summary>Lets developers open a screen to which no way leads in the game: the static method shows up in their menu (<c>./play --developer</c>).</summary>
/// <param name="name">What stands in the menu.</param>
[AttributeUsage(AttributeTargets.Method)]
public sealed class DeveloperDoorAttribute(string name) : Attribute
{
    public string Name => name;
}
