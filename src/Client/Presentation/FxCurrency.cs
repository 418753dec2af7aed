namespace Duskhollow;

/// <summary>Lets won gold and gems fly to their counters.</summary>
public sealed class FxCurrency : Component
{
    public void Init(AssetsManager assetsManager)
    {
    }
}
