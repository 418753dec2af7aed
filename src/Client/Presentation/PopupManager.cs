namespace Duskhollow;

/// <summary>Opens dialogs and notices.</summary>
public sealed class PopupManager : Component;
