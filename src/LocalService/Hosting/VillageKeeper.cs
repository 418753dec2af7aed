using System.Globalization;
using System.Runtime.InteropServices;
using System.Text;
using Microsoft.Extensions.DependencyInjection;

namespace Duskhollow.LocalService;

/// <summary>
/// The service as a process of its own, for all windows of the game that one person opens on this machine. They reach it
/// through a socket in its folder, so nobody else on the machine does. It ends by itself when they have all gone.
/// </summary>
internal static class VillageKeeper
{
    /// <summary>The file that tells the windows where the socket is.</summary>
    private const string AddressFile = "address";

    /// <summary>The system can't open sockets with longer names.</summary>
    private const int LongestPath = 100;

    private const int LargestLog = 5_000_000;

    /// <summary>Runs the service in a folder; returns at once when another process already does.</summary>
    public static async Task Run(ServiceOptions options)
    {
        var folder = Path.GetFullPath(options.Folder!);
        PrivateFolder.Make(folder);
        if (Lock(Path.Combine(folder, "office")) is not { } office)
            return;
        // whoever closes a terminal or presses Ctrl+C there means the window, not the village
        using var interrupt = PosixSignalRegistration.Create(PosixSignal.SIGINT, static signal => signal.Cancel = true);
        using var hangUp = PosixSignalRegistration.Create(PosixSignal.SIGHUP, static signal => signal.Cancel = true);
        var stop = new TaskCompletionSource();
        using var end = PosixSignalRegistration.Create(PosixSignal.SIGTERM, signal =>
        {
            signal.Cancel = true;
            stop.TrySetResult();
        });

        using (office)
        using (var log = OpenLog(Path.Combine(folder, "service.log")))
        {
            var door = Path.Combine(folder, "door");
            if (Encoding.UTF8.GetByteCount(door) > LongestPath)
                door = Path.Combine(Directory.CreateTempSubdirectory("duskhollow-").FullName, "door");
            File.Delete(door);
            await using var service = await ServiceHost.Start(options with { Folder = folder, Door = door, PublicAddress = new Uri(ServiceOptions.VillageAddress), Log = Write });

            // windows look for it all the time, and must not find it half written
            var address = Path.Combine(folder, AddressFile);
            await File.WriteAllTextAsync(address + ".new", door);
            File.Move(address + ".new", address, overwrite: true);
            if (await Task.WhenAny(service.Deserted, stop.Task) == service.Deserted)
            {
                Write(new ServiceLine("Everybody has gone."));
                service.Services.GetRequiredService<MatchService>().SendAllHome();
            }

            void Write(ServiceLine line)
            {
                lock (log)
                {
                    log.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{DateTime.Now:yyyy-MM-dd HH:mm:ss} {(line.Unknown ? "UNKNOWN: " : "")}{line.Text}"));
                }
            }
        }
    }

    // the system lets go of the file when the process ends, however that comes
    private static FileStream? Lock(string path)
    {
        try
        {
            return new FileStream(path, FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
        }
        catch (IOException)
        {
            return null;
        }
    }

    private static StreamWriter OpenLog(string path)
    {
        var isLarge = File.Exists(path) && new FileInfo(path).Length > LargestLog;
        return new StreamWriter(path, append: !isLarge) { AutoFlush = true };
    }
}
