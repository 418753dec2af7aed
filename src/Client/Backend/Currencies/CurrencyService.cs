namespace Duskhollow;

/// <summary>One balance: reads and writes the number where the game keeps it.</summary>
public abstract class CurrencyService
{
    /// <summary>Told of the new balance.</summary>
    public event Action<int>? OnUpdated;

    public abstract int Quantity { get; }

    public abstract void SetQuantity(int newValue);

    public bool Earn(int amount) => amount > 0 && Change(amount);

    public bool Consume(int amount) => amount > 0 && HasEnough(amount) && Change(-amount);

    public bool HasEnough(int quantity) => Quantity - quantity >= 0;

    private bool Change(int by)
    {
        var balance = Quantity + by;
        SetQuantity(balance);
        // some balances can't be changed here
        if (Quantity != balance)
            return false;
        OnUpdated?.Invoke(balance);
        return true;
    }
}
