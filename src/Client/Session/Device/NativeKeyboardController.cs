namespace Duskhollow;

/// <summary>Makes room for a keyboard on the screen.</summary>
public sealed class NativeKeyboardController : Component;
