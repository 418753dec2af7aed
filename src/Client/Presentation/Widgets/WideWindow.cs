namespace Duskhollow;

/// <summary>Gives its element the state "wide" while there is room for two pages side by side.</summary>
public sealed class WideWindow : Component
{
    private const float TwoPages = 2300;

    protected override void Tick() => Box.SetState("wide", Box.Width >= TwoPages);
}
