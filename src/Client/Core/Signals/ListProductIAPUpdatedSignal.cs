namespace Duskhollow;

/// <summary>The packs of the shop are known.</summary>
public sealed record ListProductIAPUpdatedSignal;
