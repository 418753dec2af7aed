namespace Duskhollow;

/// <summary>One balance: reads and writes the number where the game keeps it.</summary>
public abstract class CurrencyService
{
    private int told;

    /// <summary>Told of the new balance.</summary>
    public event Action<int>? OnUpdated;

    public abstract int Quantity { get; }

    public abstract void SetQuantity(int newValue);

    public bool Earn(int amount) => amount > 0 && Change(amount);

    public bool Consume(int amount) => amount > 0 && HasEnough(amount) && Change(-amount);

    public bool HasEnough(int quantity) => Quantity - quantity >= 0;

    /// <summary>Tells of a balance that has changed where it is kept.</summary>
    public virtual void TellChange()
    {
        if (Quantity != told)
            Tell(Quantity);
    }

    private bool Change(int by)
    {
        var balance = Quantity + by;
        SetQuantity(balance);
        // some balances can't be changed here
        if (Quantity != balance)
            return false;
        Tell(balance);
        return true;
    }

    // a balance counts as told when nobody listens, too: whoever comes later has read it himself
    private void Tell(int balance)
    {
        told = balance;
        OnUpdated?.Invoke(balance);
    }
}
