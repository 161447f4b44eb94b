using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Engine.Desktop;

/// <summary>The machine's sound output. It reads a mixer on a thread of its own, as fast as it plays.</summary>
internal sealed unsafe class Loudspeakers : IDisposable
{
    // The library's callback carries no argument of ours; a process has one output.
    private static Mixer? _mixer;

    private readonly AudioStream _stream;

    private Loudspeakers(Mixer mixer)
    {
        _mixer = mixer;
        _stream = Raylib.LoadAudioStream(Mixer.Rate, sizeof(float) * 8, 2);
        Raylib.SetAudioStreamCallback(_stream, &Fill);
        // The library's own panning leaves this share of a stream in the middle.
        Raylib.SetAudioStreamVolume(_stream, 1 / 0.6875f);
        Raylib.PlayAudioStream(_stream);
    }

    /// <summary>Null on a machine without any.</summary>
    public static Loudspeakers? Open(Mixer mixer)
    {
        if (!MayExist()) return null;
        if (!Raylib.IsAudioDeviceReady()) Raylib.InitAudioDevice();
        return Raylib.IsAudioDeviceReady() ? new Loudspeakers(mixer) : null;
    }

    /// <summary>The device stays open as long as the process: closing it would wait for ever where the sound server has gone.</summary>
    public void Dispose()
    {
        Raylib.UnloadAudioStream(_stream);
        _mixer = null;
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    private static void Fill(void* frames, uint count) => _mixer?.Read(new Span<Vector2>(frames, (int)count));

    /// <summary>Asking a Linux machine without any sound card fills the console with its libraries' complaints.</summary>
    private static bool MayExist()
    {
        if (!OperatingSystem.IsLinux() || Directory.Exists("/dev/snd")) return true;
        var session = Environment.GetEnvironmentVariable("XDG_RUNTIME_DIR") ?? "/run/user/0";
        return Environment.GetEnvironmentVariable("PULSE_SERVER") is not null || File.Exists(Path.Combine(session, "pulse", "native"));
    }
}
