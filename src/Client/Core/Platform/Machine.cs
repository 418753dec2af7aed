using System.Globalization;
using System.Runtime.InteropServices;

namespace Duskhollow;

/// <summary>What is known about the machine on which the game runs.</summary>
public sealed record Machine
{
    /// <summary>Random, made at the first start. It alone logs a guest in, so it is shown and logged nowhere.</summary>
    public required string Id { get; init; }

    public string Name { get; init; } = Environment.MachineName;

    public string Model { get; init; } = $"{(OperatingSystem.IsWindows() ? "Windows" : OperatingSystem.IsMacOS() ? "Mac" : "Linux")} {RuntimeInformation.OSArchitecture}";

    public string System { get; init; } = RuntimeInformation.OSDescription;

    /// <summary>Two letters.</summary>
    public string Language { get; init; } = CultureInfo.CurrentUICulture.TwoLetterISOLanguageName;

    public long MemoryInMegabytes { get; init; } = GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20;

    /// <summary>This machine, by the id that the store remembers.</summary>
    public static Machine Read(SecureStore secrets)
    {
        const string name = "DeviceId";
        if (secrets.Get(name) is not { } id)
            secrets.Set(name, id = Guid.NewGuid().ToString("N"));
        return new() { Id = id };
    }
}
