using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Duskhollow.Engine;

/// <summary>Opens loudspeakers and microphones.</summary>
internal static unsafe class AudioDevice
{
    private static bool? isReady;
    private static int streams;
    private static (int Count, bool Opens) tried;

    // all of this is asked on the main thread
    private static bool IsReady => isReady ??= Begin();

    /// <summary>A stream to or from a device, in float samples; null where there is none.</summary>
    public static SDL_AudioStream* Open(SDL_AudioDeviceID device, int channels)
    {
        var stream = IsReady ? Connect(device, channels) : null;
        if (stream is not null)
            streams++;
        return stream;
    }

    /// <summary>The same stream from its beginning, also on another thread. What the sound system has kept back is gone.</summary>
    public static SDL_AudioStream* Restart(SDL_AudioStream* stream, SDL_AudioDeviceID device, int channels)
    {
        SDL_DestroyAudioStream(stream);
        return Connect(device, channels);
    }

    public static void Close(SDL_AudioStream* stream)
    {
        SDL_DestroyAudioStream(stream);
        streams--;
    }

    /// <summary>Forgets which sound system there is, as long as none is in use: it may have begun after the game.</summary>
    public static void LookAnew()
    {
        if (streams > 0)
            return;
        if (isReady == true)
            SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
        (isReady, tried) = (null, default);
    }

    /// <summary>Whether anything can be heard. When the sound system goes, the streams to it don't tell.</summary>
    public static bool HasSpeaker
    {
        get
        {
            using var devices = SDL_GetAudioPlaybackDevices();
            return Usual(devices, SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK) != 0;
        }
    }

    /// <summary>What the system records with; 0 when there is nothing.</summary>
    public static SDL_AudioDeviceID Microphone
    {
        get
        {
            using var devices = IsReady ? SDL_GetAudioRecordingDevices() : null;
            return Usual(devices, SDL_AUDIO_DEVICE_DEFAULT_RECORDING) is var usual && usual == 0 && devices?.Count > 0 ? devices[0] : usual;
        }
    }

    /// <summary>Whether anything records. Some systems name a microphone where there is none, so it has to open.</summary>
    public static bool HasMicrophone
    {
        get
        {
            using var devices = IsReady ? SDL_GetAudioRecordingDevices() : null;
            var count = devices?.Count ?? 0;
            if (count == 0 || count == tried.Count)
                return count > 0 && tried.Opens;
            var device = SDL_OpenAudioDevice(Microphone, null);
            if (device != 0)
                SDL_CloseAudioDevice(device);
            tried = (count, device != 0);
            return tried.Opens;
        }
    }

    /// <summary>What the system would record with, by name.</summary>
    public static IReadOnlyList<string> Microphones
    {
        get
        {
            using var devices = IsReady ? SDL_GetAudioRecordingDevices() : null;
            var names = new List<string>();
            for (var i = 0; i < devices?.Count; i++)
                names.Add(SDL_GetAudioDeviceName(devices[i]) ?? "");
            return names;
        }
    }

    /// <summary>Whether a microphone is still plugged in.</summary>
    public static bool IsThere(SDL_AudioDeviceID microphone)
    {
        using var devices = SDL_GetAudioRecordingDevices();
        for (var i = 0; i < devices?.Count; i++)
            if (devices[i] == microphone)
                return true;
        return false;
    }

    // what was pulled out and plugged in again has a new number, but SDL may still take the old one for the default: only its name is right
    private static SDL_AudioDeviceID Usual(SDLArray<SDL_AudioDeviceID>? devices, SDL_AudioDeviceID usual)
    {
        var name = devices is null ? null : SDL_GetAudioDeviceName(usual);
        for (var i = 0; i < devices?.Count; i++)
            if (name is null || SDL_GetAudioDeviceName(devices[i]) == name)
                return devices[i];
        return 0;
    }

    private static SDL_AudioStream* Connect(SDL_AudioDeviceID device, int channels)
    {
        var format = new SDL_AudioSpec { format = SDL_AUDIO_F32, channels = channels, freq = Mixer.Rate };
        return SDL_OpenAudioDeviceStream(device, &format, null, 0);
    }

    private static bool Begin()
    {
        HushAlsa();
        HushPipeWire();
        return SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
    }

    // on a machine without a sound card this library tells so on the console, in twenty lines
    private static void HushAlsa()
    {
        if (OperatingSystem.IsLinux() && NativeLibrary.TryLoad("libasound.so.2", out var library) && NativeLibrary.TryGetExport(library, "snd_lib_error_set_handler", out var set))
            ((delegate* unmanaged<delegate* unmanaged<byte*, int, byte*, int, byte*, void>, int>)set)(&Ignore);
    }

    // without its settings it says so each time the game looks whether there is sound by now; it reads only the process's own environment
    private static void HushPipeWire()
    {
        if (OperatingSystem.IsLinux())
            SDL_setenv_unsafe("PIPEWIRE_DEBUG", "0", 0);
    }

    [UnmanagedCallersOnly]
    private static void Ignore(byte* file, int line, byte* function, int error, byte* format)
    {
    }
}
