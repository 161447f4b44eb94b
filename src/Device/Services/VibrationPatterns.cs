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

/// <summary>How each kind of shake feels: milliseconds, and how strong from 0 to 1; 0 is a pause.</summary>
public static class VibrationPatterns
{
    private const float Light = 0.16f;
    private const float Medium = 0.5f;
    private const float Heavy = 1;

    /// <summary>For a long ride.</summary>
    public static (long[] Timings, float[] Amplitudes) BadRoad { get; } = ([40, 200], [0.7f, 0]);

    public static (long[] Timings, float[] Amplitudes) HapticToPattern(HapticType type) => type switch
    {
        HapticType.Selection or HapticType.LightImpact => ([20], [Light]),
        HapticType.MediumImpact => ([40], [Medium]),
        HapticType.HeavyImpact => ([80], [Heavy]),
        HapticType.Success => ([0, 20, 20, 80], [0, Light, 0, Heavy]),
        HapticType.Warning => ([0, 80, 20, 40], [0, Heavy, 0, Medium]),
        HapticType.Failure => ([0, 40, 20, 40, 20, 80, 20, 20], [0, Medium, 0, Medium, 0, Heavy, 0, Light]),
        _ => ([], []),
    };
}
