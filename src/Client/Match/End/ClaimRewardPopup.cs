namespace Duskhollow;

/// <summary>What the match has brought, and the way home or into the next one.</summary>
public sealed class ClaimRewardPopup : BasePopup;
