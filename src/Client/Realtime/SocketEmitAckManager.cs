namespace Duskhollow;

/// <summary>Waits for the answers of the sockets.</summary>
public sealed class SocketEmitAckManager : Component;
