namespace Duskhollow;

public sealed partial class IAPManager
{
    /// <summary>Opens the way to the store, once.</summary>
    public void Init() => Service ??= new StoreIAPService(Platform.Current.Store ?? new TestStore());
}
