namespace Duskhollow;

/// <summary>Shows as long as the mouse rests on the button around it.</summary>
public sealed class Tip : Component
{
    protected override void Tick() => Box.Alpha = Box.Outer!.Has("hover") ? 1 : 0;
}
