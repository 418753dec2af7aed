namespace Duskhollow;

/// <summary>The way to the game service.</summary>
public sealed partial class PlayfabManager : Component;

/// <summary>The ticket for the game service.</summary>
public sealed partial class PlayfabAccessToken;
