namespace Duskhollow;

/// <summary>Offers the packs of running events.</summary>
public sealed class EventIAPController : Component;
