using Engine;
using Tharn.Common.Logger;

namespace Client.View;

/// <summary>Facts about the device that the interface must be able to rely on.</summary>
public static class TharnNativeTools
{
    private const int UsualDensity = 250;

    /// <summary>Pixels per inch; never 0, so that distances can be divided by it.</summary>
    public static int GetScreenDpi()
    {
        var density = (int)Runtime.Current.Screen.Density;
        if (density > 0) return density;
        Log.Error($"DPI is defined as zero. It can't be true. Setting DPI to {UsualDensity}.");
        return UsualDensity;
    }
}
