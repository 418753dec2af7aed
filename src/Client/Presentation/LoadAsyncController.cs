namespace Duskhollow;

/// <summary>Shows one spinner for several waits.</summary>
public sealed class LoadAsyncController : Component;
