using System.Diagnostics.CodeAnalysis;

namespace Duskhollow.Engine;

/// <summary>A node of the scene graph: one thing in the tree of everything that exists. What it is and does is told by its components.</summary>
public sealed class SceneObject
{
    private static int lastId;

    private readonly List<SceneObject> children = [];
    private readonly List<Component> components = [];
    private bool activeSelf;
    private bool destroyed;

    /// <summary>Makes an object. Without a parent it stands at the top of the tree.</summary>
    public SceneObject(string name, SceneObject? parent = null, bool active = true)
    {
        Name = name;
        activeSelf = active;
        Parent = parent;
        parent?.children.Add(this);
        Active = active && (parent?.Active ?? true);
        parent?.Box?.ChildrenChanged();
    }

    /// <summary>Unique among all objects of this run.</summary>
    public int Id { get; } = ++lastId;

    public string Name { get; set; }

    /// <summary>A word by which code finds the object from afar.</summary>
    public string Tag { get; set; } = "";

    public SceneObject? Parent { get; private set; }

    public IReadOnlyList<SceneObject> Children => children;

    public IReadOnlyList<Component> Components => components;

    /// <summary>The object's place on the screen; absent on things that are never seen.</summary>
    public Box? Box { get; private set; }

    /// <summary>The object's own switch; it may still be hidden by something around it.</summary>
    public bool ActiveSelf => activeSelf;

    /// <summary>Whether the object and everything around it is switched on.</summary>
    public bool Active { get; private set; }

    internal bool Destroyed => destroyed;

    /// <summary>Place among the parent's children; the last one is drawn on top.</summary>
    public int SiblingIndex
    {
        get => Parent?.children.IndexOf(this) ?? 0;
        set
        {
            if (Parent is null)
                return;
            Parent.children.Remove(this);
            Parent.children.Insert(Math.Clamp(value, 0, Parent.children.Count), this);
            Parent.Box?.ChildrenChanged();
        }
    }

    /// <summary>Switches the object on or off, with everything in it.</summary>
    public void SetActive(bool active)
    {
        if (destroyed || activeSelf == active)
            return;
        activeSelf = active;
        Refresh();
        Parent?.Box?.ChildrenChanged();
    }

    /// <summary>Hangs the object under another parent, as its last child.</summary>
    /// <param name="keepPlace">Stays where it is on the screen, instead of keeping its place within the parent.</param>
    public void SetParent(SceneObject? parent, bool keepPlace = false)
    {
        if (destroyed || Parent == parent)
            return;
        var corner = keepPlace ? Box?.ToScreen(default) : null;
        var old = Parent;
        old?.children.Remove(this);
        Parent = parent;
        parent?.children.Add(this);
        old?.Box?.ChildrenChanged();
        parent?.Box?.ChildrenChanged();
        Box?.ParentChanged();
        Refresh();
        if (corner is { } at)
            Box!.MoveTo(at);
    }

    /// <summary>Adds a component, which wakes up at once when the object is active.</summary>
    public T Add<T>()
        where T : Component, new() => Add(new T());

    /// <inheritdoc cref="Add{T}()"/>
    public T Add<T>(T component)
        where T : Component
    {
        Attach(component);
        if (Active)
            component.Wake();
        return component;
    }

    /// <summary>Adds a component without waking it; that happens when the object is next activated.</summary>
    internal void Attach(Component component)
    {
        component.Join(this);
        components.Add(component);
        if (component is not Box box)
            return;
        Box ??= box;
        box.ParentChanged();
    }

    /// <summary>The first component of a type, or null.</summary>
    public T? Get<T>()
        where T : class
    {
        foreach (var component in components)
            if (component is T found)
                return found;
        return null;
    }

    /// <summary>The first component of a type on this object or in it, nearest branch first.</summary>
    public T? Find<T>(bool inactive = false)
        where T : class
    {
        if (!inactive && !Active)
            return null;
        if (Get<T>() is { } own)
            return own;
        foreach (var child in children)
            if (child.Find<T>(inactive) is { } found)
                return found;
        return null;
    }

    /// <summary>All components of a type on this object and in it, in the order of the tree.</summary>
    public List<T> FindAll<T>(bool inactive = false)
        where T : class
    {
        var found = new List<T>();
        Collect(found, inactive);
        return found;
    }

    /// <summary>The nearest component of a type on this object or around it.</summary>
    public T? Above<T>()
        where T : class
    {
        for (var at = this; at is not null; at = at.Parent)
            if (at.Get<T>() is { } found)
                return found;
        return null;
    }

    /// <summary>The first object of that name in this one, or null.</summary>
    public SceneObject? Named(string name)
    {
        foreach (var child in children)
            if ((child.Name == name ? child : child.Named(name)) is { } found)
                return found;
        return null;
    }

    /// <summary>Whether the object is the other one or somewhere in it.</summary>
    public bool IsIn(SceneObject other)
    {
        for (var at = this; at is not null; at = at.Parent)
            if (at == other)
                return true;
        return false;
    }

    /// <summary>Removes the object at the end of the frame, or after some seconds of game time.</summary>
    public void Destroy(float after = 0) => Game.Current.Doom(this, after);

    /// <summary>Removes the object with everything in it, at once.</summary>
    public void DestroyNow()
    {
        if (destroyed)
            return;
        activeSelf = false;
        Refresh();
        Bury();
        Parent?.children.Remove(this);
        Parent?.Box?.ChildrenChanged();
        Parent = null;
    }

    /// <summary>Removes all children from the one with this number on, at once.</summary>
    public void DestroyChildren(int from = 0)
    {
        for (var i = children.Count - 1; i >= from; i--)
            children[i].DestroyNow();
    }

    public override string ToString() => $"{Name} #{Id}";

    private void Collect<T>(List<T> found, bool inactive)
        where T : class
    {
        if (!inactive && !Active)
            return;
        foreach (var component in components)
            if (component is T match)
                found.Add(match);
        foreach (var child in children)
            child.Collect(found, inactive);
    }

    /// <summary>Brings the object's state in line with its switch and its parent. Callbacks may change both while this runs.</summary>
    private void Refresh()
    {
        var now = activeSelf && (Parent?.Active ?? true) && !destroyed;
        if (now == Active)
            return;
        Active = now;
        for (var i = 0; i < components.Count && Active == now; i++)
            if (now)
                components[i].Wake();
            else
                components[i].Sleep();
        if (Active == now)
            Box?.ShowMotion(now);
        for (var i = 0; i < children.Count && Active == now; i++)
            children[i].Refresh();
    }

    private void Bury()
    {
        destroyed = true;
        foreach (var child in children.ToArray())
            child.Bury();
        foreach (var component in components.ToArray())
            component.Bury();
    }
}

/// <summary>Tests for things that may have been destroyed meanwhile.</summary>
public static class Existence
{
    /// <summary>Whether the object is there: neither null nor destroyed.</summary>
    public static bool Exists([NotNullWhen(true)] this SceneObject? thing) => thing is { Destroyed: false };

    /// <inheritdoc cref="Exists(SceneObject?)"/>
    public static bool Exists([NotNullWhen(true)] this Component? thing) => thing is { Destroyed: false };
}
