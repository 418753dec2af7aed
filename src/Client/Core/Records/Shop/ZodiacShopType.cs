namespace Duskhollow;

/// <summary>The star signs as the shop names them.</summary>
public enum ZodiacShopType
{
    Aries = 0,
    Taurus = 1,
    Gemini = 2,
    Cancer = 3,
    Leo = 4,
    Virgo = 5,
    Libra = 6,
    Scorpion = 7,
    Sagittarius = 8,
    Capricorn = 9,
    Aquarius = 10,
    Pisces = 11,
    Scorpio = 12,
    None = 13,
}
