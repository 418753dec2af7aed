namespace Duskhollow;

/// <summary>The packs of one star sign.</summary>
public sealed class ZodiacPacksMenuController : BasePopup
{
    public void SetData(string zodiacName) => Object.Get<ZodiacPacks>()!.Show(zodiacName);
}
