using Engine;

namespace VX.NativeServices;

/// <summary>Lets a device shake, where it can: in a known way, or for so long and so strongly.</summary>
public sealed class Vibrator(JniDispatcher device)
{
    public const float DefaultAmplitude = -1;
    public const int NoRepeat = -1;
    private const string ClassName = "com.velmora.nativeservices.vibrations.Vibrations";

    public bool Enabled { get; set; } = true;

    public void Vibrate(HapticType type)
    {
        if (!Enabled || type == HapticType.None) return;
        var (timings, amplitudes) = VibrationPatterns.HapticToPattern(type);
        CancelVibration();
        Call("vibrate", timings, Array.ConvertAll(amplitudes, Convert), NoRepeat);
    }

    /// <summary>As strong as the device likes. Whatever shook before stops.</summary>
    public void Vibrate(int milliseconds)
    {
        CancelVibration();
        if (milliseconds >= 1 && Enabled) Call("vibrate", milliseconds, Convert(DefaultAmplitude));
    }

    /// <param name="amplitude">Up to 1.</param>
    public void Vibrate(int milliseconds, float amplitude)
    {
        CancelVibration();
        if (amplitude > 0 && Enabled) Call("vibrate", milliseconds, Convert(amplitude));
    }

    /// <summary>For devices with a motor on each side; others shake half as strongly as both together.</summary>
    public void Vibrate(int milliseconds, float amplitudeLeft, float amplitudeRight)
    {
        CancelVibration();
        if (milliseconds != 0 && (amplitudeLeft > 0 || amplitudeRight > 0) && Enabled)
            Call("vibrate", milliseconds, Convert((amplitudeLeft + amplitudeRight) * 0.5f));
    }

    /// <param name="timings">Milliseconds of each step.</param>
    /// <param name="amplitudes">Of each step; null for on and off in turn.</param>
    /// <param name="milliseconds">Then it ends in any case; 0 for the pattern's own end.</param>
    /// <param name="repeat">From this step on, or <see cref="NoRepeat"/>.</param>
    public void Vibrate(long[]? timings, float[]? amplitudes, int milliseconds, int repeat)
    {
        CancelVibration();
        if (timings is not { Length: > 0 } || !Enabled) return;
        Call("vibrate", timings, Array.ConvertAll(amplitudes ?? [], Convert), repeat);
        if (milliseconds > 0) _ = StopVibrationAfterDelay(milliseconds);
    }

    public void CancelVibration() => Call("cancel");

    private static int Convert(float amplitude) => amplitude < 0 ? -1 : (int)(amplitude * 255);

    private async Task StopVibrationAfterDelay(int milliseconds)
    {
        try
        {
            await Task.Delay(milliseconds);
            CancelVibration();
        }
        catch (Exception exception)
        {
            EngineLog.Report(exception);
        }
    }

    private void Call(string method, params object?[] arguments) => device.Call<object>(ClassName, method, arguments);
}
