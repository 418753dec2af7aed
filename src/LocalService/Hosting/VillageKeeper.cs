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

    /// <summary>What the process ends with when the service couldn't start. The window that has started it reads this.</summary>
    private enum Ending
    {
        Well = 0,
        Failed = 20,
        DiskIsFull = 21,
        DiskIsClosed = 22,
    }

    /// <summary>Runs the service in a folder; returns at once when another process already does.</summary>
    /// <returns>The process's exit code.</returns>
    public static async Task<int> Run(ServiceOptions options)
    {
        var folder = Path.GetFullPath(options.Folder!);
        var log = new ServiceLog(Path.Combine(folder, "service.log"));
        try
        {
            PrivateFolder.Make(folder);
            await Keep(options with { Folder = folder, Log = log.Write });
            return (int)Ending.Well;
        }
        catch (FolderInUseException)
        {
            return (int)Ending.Well;
        }
        catch (Exception error)
        {
            log.Write(new ServiceLine($"The service ends with a fault: {error}"));
            return (int)(DiskTrouble.Of(error) switch
            {
                "DISK_FULL" => Ending.DiskIsFull,
                "DISK_CLOSED" => Ending.DiskIsClosed,
                _ => Ending.Failed,
            });
        }
    }

    private static async Task Keep(ServiceOptions options)
    {
        // whoever closes a terminal or presses Ctrl+C there means the window, not the village
        using var interrupt = PosixSignalRegistration.Create(PosixSignal.SIGINT, static signal => signal.Cancel = true);
        using var hangUp = PosixSignalRegistration.Create(PosixSignal.SIGHUP, static signal => signal.Cancel = true);
        var stop = new TaskCompletionSource();
        using var end = PosixSignalRegistration.Create(PosixSignal.SIGTERM, signal =>
        {
            signal.Cancel = true;
            stop.TrySetResult();
        });

        var door = Path.Combine(options.Folder!, "door");
        if (Encoding.UTF8.GetByteCount(door) > LongestPath)
        {
            var porch = Directory.CreateTempSubdirectory("duskhollow-");
            AppDomain.CurrentDomain.ProcessExit += (_, _) =>
            {
                // whoever tidies up the system's temporary files may have been faster
                if (Directory.Exists(porch.FullName))
                    porch.Delete(recursive: true);
            };
            door = Path.Combine(porch.FullName, "door");
        }

        await using var service = await ServiceHost.Start(options with { UnixSocket = door, PublicAddress = new Uri(ServiceOptions.VillageAddress) });

        // windows look for it all the time, and must not find it half written
        var address = Path.Combine(options.Folder!, AddressFile);
        if (!PrivateFolder.Write(address, door) && (!File.Exists(address) || await File.ReadAllTextAsync(address) != door))
            throw new IOException("There is no room to tell where the service is.");
        var damage = service.Services.GetRequiredService<Store>().Damaged;
        var evicted = Evicted(Path.Combine(options.Folder!, PrivateFolder.Office));
        var reason = await Task.WhenAny(service.Deserted, damage, stop.Task, evicted);

        // what lies in the folder now is the next village's: neither its door nor its copy may be touched
        if (reason == evicted)
            Environment.Exit((int)Ending.Well);
        if (reason == service.Deserted)
        {
            options.Tell("Everybody has gone.");

            // whoever is back in time, but in a newer game, hasn't left his match: the next village settles it like any that was cut off
            if (!await service.Deserted)
                service.Services.GetRequiredService<MatchService>().SendAllHome();
        }
        else if (reason == damage)
        {
            options.Tell("service.db can't be read any more. The next start takes its last good copy.");
        }
    }

    /// <summary>Ends when somebody has thrown the folder away to begin anew; perhaps there is another one already.</summary>
    private static async Task Evicted(string office)
    {
        var made = File.GetCreationTimeUtc(office);
        while (File.Exists(office) && File.GetCreationTimeUtc(office) == made)
            await Task.Delay(TimeSpan.FromSeconds(1));
    }
}
