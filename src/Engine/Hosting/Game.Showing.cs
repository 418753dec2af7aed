namespace Duskhollow.Engine;

public sealed partial class Game
{
    /// <summary>Whether nothing is on its way: no picture is still being drawn and no motion with an end is running.</summary>
    public bool AtRest => !Tweens.AnyEnding && !Content.Current.Art.Busy;

    /// <summary>Whether a screen, template or object of this name can be seen.</summary>
    public bool Shows(string name) => Shown(Root, name) is not null;

    /// <summary>The first object in sight with this name, or made from the template of this key.</summary>
    public SceneObject? Shown(string name) => Shown(Root, name);

    private static SceneObject? Shown(SceneObject at, string name)
    {
        if (!at.ActiveSelf || at.Box is { Stance.VisibleAlpha: <= 0 })
            return null;
        if (at.Name == name || at.Box?.Node?.Key == name || at.Box?.Node?.Names.Contains(name) == true)
            return at;
        // what lies on top is meant
        for (var i = at.Children.Count - 1; i >= 0; i--)
            if (Shown(at.Children[i], name) is { } found)
                return found;
        return null;
    }
}
