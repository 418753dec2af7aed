namespace Duskhollow;

/// <summary>On what the game runs: its folder, the machine, and the services of others. Tests put their own parts in.</summary>
public sealed class Platform : IDisposable
{
    private static Platform? current;

    public Platform(DataFolder data)
    {
        Data = data;
        Device = Machine.Read(data.Secrets);
    }

    public static Platform Current
    {
        get => current ?? throw new InvalidOperationException("the program hasn't said on what it runs");
        set => current = value;
    }

    /// <summary>Where this profile keeps what it must not forget.</summary>
    public DataFolder Data { get; }

    public Machine Device { get; init; }

    public Deployment Deployment { get; init; } = new();

    public void Dispose() => Data.Dispose();
}
