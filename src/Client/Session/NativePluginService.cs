namespace Duskhollow;

/// <summary>What the machine says about itself.</summary>
public sealed class NativePluginService : Component;
