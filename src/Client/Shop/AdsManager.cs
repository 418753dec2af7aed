namespace Duskhollow;

/// <summary>Shows adverts between matches.</summary>
public sealed class AdsManager : Component;
