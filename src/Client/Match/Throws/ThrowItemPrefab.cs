namespace Duskhollow;

/// <summary>Something on its way from one seat to another.</summary>
public sealed class ThrowItemPrefab : Component
{
    /// <param name="onCompleted">Called when it has arrived.</param>
    public void SetData(Box from, Box to, Action? onCompleted) => onCompleted?.Invoke();

    public void SetQuantity(int quantity)
    {
    }
}
