using System.Globalization;
using System.Runtime.InteropServices;
using Engine;

namespace VX.NativeServices;

/// <summary>What statistics want to know of the machine.</summary>
public static class DeviceFacts
{
    public static IReadOnlyDictionary<string, object?> Read()
    {
        var screen = Runtime.Current.Screen;
        return new Dictionary<string, object?>
        {
            ["cpu"] = ReadCpu(), ["cpu_cores"] = Environment.ProcessorCount, ["cpu_frequency"] = Engine.Device.ProcessorFrequency,
            ["cpuid"] = ReadChip(),
            ["gpu"] = Runtime.Current.Graphics.DeviceName,
            ["ram"] = Engine.Device.SystemMemorySize,
            ["screen_size"] = GetDiagonal(screen.Width, screen.Height, screen.Density),
            ["screen_resolution"] = string.Create(CultureInfo.InvariantCulture, $"{screen.Width}x{screen.Height}"),
            ["device_model"] = Engine.Device.Model, ["build_number"] = Engine.Device.BuildNumber,
            ["copy_texture_support"] = Runtime.Current.Graphics.CopyTextureSupport.ToString(),
        };
    }

    /// <summary>Inches, from the whole inches of each side, as all devices tell it; 0 where the screen does not know its density.</summary>
    public static double GetDiagonal(int width, int height, float density)
    {
        if ((int)density is not (> 0 and var dots)) return 0;
        var (wide, high) = (width / dots, height / dots);
        return Math.Round((double)MathF.Sqrt((wide * wide) + (high * high)), 2);
    }

    /// <summary>Phones name their chip in one of two places, other machines in none.</summary>
    private static string ReadChip() =>
        ReadLine("/sys/devices/soc0/machine") is { Length: > 0 } chip ? chip : ReadLine("/sys/devices/system/soc/soc0/machine");

    /// <summary>Empty for a file that is not there.</summary>
    private static string ReadLine(string file)
    {
        try
        {
            return File.Exists(file) ? File.ReadLines(file).FirstOrDefault()?.Trim('\0') ?? "" : "";
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            return "";
        }
    }

    /// <summary>Desktops name their processor, and phones the chip that it is in.</summary>
    private static string ReadCpu()
    {
        try
        {
            var line = File.Exists("/proc/cpuinfo") ? File.ReadLines("/proc/cpuinfo").FirstOrDefault(static one =>
                one.StartsWith("model name", StringComparison.Ordinal) || one.StartsWith("Hardware", StringComparison.Ordinal)) : null;
            if (line is not null) return line.Split(':', 2)[^1].Trim();
        }
        catch (Exception exception) when (exception is IOException or UnauthorizedAccessException)
        {
            EngineLog.Error("Couldn't obtain cpu name: " + exception.Message);
        }

        return Environment.GetEnvironmentVariable("PROCESSOR_IDENTIFIER") ?? RuntimeInformation.ProcessArchitecture.ToString();
    }
}
