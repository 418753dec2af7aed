namespace Duskhollow;

/// <summary>Keeps the pictures of clothes that are in use.</summary>
public sealed class SkinCachingController : Component;
