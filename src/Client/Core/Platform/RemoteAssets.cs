namespace Duskhollow;

/// <summary>Content that isn't part of the game as installed, in groups with a label.</summary>
public interface IRemoteAssets
{
    /// <summary>Changes the address of each thing before it is used.</summary>
    Func<string, string>? InternalIdTransform { get; set; }

    /// <summary>Gets what goes wrong.</summary>
    Action<Exception>? ExceptionHandler { get; set; }

    /// <summary>Bytes that are still to come; 0 when the group is here already.</summary>
    Task<long> GetDownloadSize(string label);

    IAssetDownload Download(string label);
}

/// <summary>A download on its way. Look at it until it is done, then release it.</summary>
public interface IAssetDownload
{
    bool IsDone { get; }

    /// <summary>From 0 to 1.</summary>
    float Percent { get; }

    Exception? Error { get; }

    /// <summary>Whether it hasn't been released yet.</summary>
    bool IsValid { get; }

    void Release();
}

/// <summary>All content lies on this machine, so a download is over at once. Labels can be made to fail.</summary>
public sealed class LocalAssets : IRemoteAssets
{
    public Func<string, string>? InternalIdTransform { get; set; }

    public Action<Exception>? ExceptionHandler { get; set; }

    /// <summary>Labels whose download fails.</summary>
    public HashSet<string> Broken { get; } = [];

    // never 0, so that every label goes through a download and is known as a success afterwards
    public Task<long> GetDownloadSize(string label) => Task.FromResult(1L);

    public IAssetDownload Download(string label) => new Ready(Broken.Contains(label) ? new IOException($"{label} is switched off") : null);

    private sealed class Ready(Exception? error) : IAssetDownload
    {
        public bool IsDone => true;

        public float Percent => error is null ? 1 : 0;

        public Exception? Error => error;

        public bool IsValid { get; private set; } = true;

        public void Release() => IsValid = false;
    }
}
