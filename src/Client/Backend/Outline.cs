namespace Duskhollow;

/// <summary>The way to the game service.</summary>
public sealed partial class PlayfabManager : Component;

/// <summary>The signed-in player.</summary>
public sealed partial class PlayfabPlayerData;

/// <summary>The ticket for the game service.</summary>
public sealed partial class PlayfabAccessToken;

/// <summary>What a claim gave.</summary>
public sealed partial class GrantedItemsResult;

/// <summary>One owned thing.</summary>
public sealed partial class ItemInstance;
