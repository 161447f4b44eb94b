namespace VX.NativeServices;

public enum HapticType
{
    None = 0,
    Selection = 1,
    Success = 2,
    Warning = 3,
    Failure = 4,
    LightImpact = 5,
    MediumImpact = 6,
    HeavyImpact = 7,
}

/// <summary>Lets a device shake, where it can.</summary>
public sealed class Vibrator(JniDispatcher device)
{
    private const string ClassName = "com.velmora.nativeservices.vibrations.Vibrations";
    private const int NoRepeat = -1;

    /// <summary>Milliseconds, and how strong from 0 to 1; 0 is a pause.</summary>
    private static readonly Dictionary<HapticType, (long[] Timings, float[] Amplitudes)> Patterns = new()
    {
        [HapticType.Selection] = ([20], [0.16f]),
        [HapticType.LightImpact] = ([20], [0.16f]),
        [HapticType.MediumImpact] = ([40], [0.5f]),
        [HapticType.HeavyImpact] = ([80], [1]),
        [HapticType.Success] = ([0, 20, 20, 80], [0, 0.16f, 0, 1]),
        [HapticType.Warning] = ([0, 80, 20, 40], [0, 1, 0, 0.5f]),
        [HapticType.Failure] = ([0, 40, 20, 40, 20, 80, 20, 20], [0, 0.5f, 0, 0.5f, 0, 1, 0, 0.16f]),
    };

    public bool Enabled { get; set; } = true;

    public void Vibrate(HapticType type)
    {
        if (!Enabled || !Patterns.TryGetValue(type, out var pattern)) return;
        Cancel();
        device.Call<object>(ClassName, "vibrate", pattern.Timings, pattern.Amplitudes.Select(amplitude => (int)(amplitude * 255)).ToArray(), NoRepeat);
    }

    public void Cancel() => device.Call<object>(ClassName, "cancel");
}
