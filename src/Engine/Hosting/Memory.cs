using System.Runtime.InteropServices;
using SkiaSharp;

namespace Duskhollow.Engine;

/// <summary>Keeps the process about as large as what it uses. Pictures are drawn on many threads, and on Linux each of them would hoard the memory of bitmaps that are long gone.</summary>
public static partial class Memory
{
    // names of the settings in the C library
    private const int MostArenas = -8;
    private const int AloneFrom = -3;

    /// <summary>Has all threads share two stores, and keeps large pictures out of them: they would leave holes that soon nothing fits into. Call it before the first picture is drawn.</summary>
    public static void Share() => Try(static () =>
    {
        _ = SetOption(MostArenas, 2);
        _ = SetOption(AloneFrom, 1 << 20);
    });

    /// <summary>Gives back to the system what is free, on another thread: it takes some 40 ms, so call it when the game comes to rest.</summary>
    /// <param name="thorough">Also what lies between objects. The game stands still for a moment meanwhile.</param>
    public static void GiveBack(bool thorough) => ThreadPool.UnsafeQueueUserWorkItem(static thorough =>
    {
        // small objects hold on to large pictures until somebody looks
        GC.Collect(GC.MaxGeneration, thorough ? GCCollectionMode.Aggressive : GCCollectionMode.Forced, blocking: thorough, compacting: thorough);
        GC.WaitForPendingFinalizers();
        // shadows and smaller sizes of pictures that nobody sees any more
        SKGraphics.PurgeResourceCache();
        if (thorough)
            SKGraphics.PurgeFontCache();
        Try(static () => Trim(0));
    }, thorough, preferLocal: false);

    private static void Try(Action call)
    {
        if (!OperatingSystem.IsLinux())
            return;
        try
        {
            call();
        }
        catch (Exception error) when (error is DllNotFoundException or EntryPointNotFoundException)
        {
            // another C library has other ways
        }
    }

    [LibraryImport("libc.so.6", EntryPoint = "mallopt")]
    private static partial int SetOption(int option, int value);

    [LibraryImport("libc.so.6", EntryPoint = "malloc_trim")]
    private static partial int Trim(nuint keep);
}
