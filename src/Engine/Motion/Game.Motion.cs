namespace Duskhollow.Engine;

public sealed partial class Game
{
    partial void RunMotion()
    {
    }
}
