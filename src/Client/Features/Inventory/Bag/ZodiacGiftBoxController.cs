namespace Duskhollow;

/// <summary>A box with an outfit of a star sign: for whom it is, of which sign, and of which design.</summary>
public sealed class ZodiacGiftBoxController : Component
{
    [FromTemplate] private Image _imgGender = null!;
    [FromTemplate] private Image _imgBox = null!;
    [FromTemplate] private Text _txtVariant = null!;

    /// <param name="zodiacVariantName">The sign, with a digit from its second design on.</param>
    /// <param name="gender">"female" or "male".</param>
    public void SetData(string zodiacVariantName, string gender)
    {
        _imgGender.Sprite = Assets.GetIcon(gender);
        _imgBox.Sprite = Assets.GetIcon(GetZodiacFromVariantName(zodiacVariantName) + "_box");
        _txtVariant.Value = Utilities.GetLocalize(zodiacVariantName + "_variant");
    }

    public static string GetZodiacFromVariantName(string zodiacVariantName) =>
        zodiacVariantName.Length > 0 && char.IsAsciiDigit(zodiacVariantName[^1]) ? zodiacVariantName[..^1] : zodiacVariantName;
}

/// <summary>A pack of a star sign was bought.</summary>
public sealed record BuyZodiacSuccessSignal;

/// <summary>A box of a star sign was opened.</summary>
public sealed record UseZodiacGiftBoxSignal;
