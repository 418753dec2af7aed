namespace Duskhollow;

/// <summary>Lets won gold and gems fly to their counters.</summary>
public sealed class FxCurrency : Component
{
    public void Init(AssetsManager assetsManager)
    {
    }

    /// <param name="goFlyFrom">Nothing lets it begin in the middle.</param>
    public void ShowFxGold(SceneObject? goFlyFrom, int amount)
    {
    }

    /// <inheritdoc cref="ShowFxGold"/>
    public void ShowFxGem(SceneObject? goFlyFrom, int amount)
    {
    }
}
