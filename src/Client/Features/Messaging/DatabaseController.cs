namespace Duskhollow;

/// <summary>Keeps messages and mails on this machine.</summary>
public sealed class DatabaseController : Component;
