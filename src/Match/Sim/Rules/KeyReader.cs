using Nexarch.Domain.Model.Bundles;
using Tharn.Sim.Systems;

namespace Tharn.Sim.Rules;

/// <summary>
/// Reads the numbers of a row, each by its key, and converts them from designers' units (seconds, values per second, percent) to what
/// rows hold. So a row is filled by one line for each field: row field, conversion, key, default.
/// </summary>
public readonly struct KeyReader(IReadonlyBundle? bundle, MatchMode? modePrefix = null)
{
    /// <summary>Without a key the default counts.</summary>
    public float Number(string? key, float otherwise, bool isOptional = false) =>
        key is null ? otherwise : BundleReader.ExtractNumber(bundle, key, otherwise, isOptional, modePrefix);

    /// <summary>Cut toward zero.</summary>
    public int Whole(string? key, float otherwise, bool isOptional = false) => Engine.Numbers.ToInt32(Number(key, otherwise, isOptional));

    /// <summary>Cut toward zero; a negative number keeps its two's complement.</summary>
    public uint Unsigned(string? key, float otherwise, bool isOptional = false) =>
        Engine.Numbers.ToUInt32(Number(key, otherwise, isOptional));

    public int Ticks(string? key, float otherwiseS, bool isOptional = false) =>
        TimeUtils.GetTimeInTicks(Number(key, otherwiseS, isOptional));

    public float PerTick(string? key, float otherwisePerS, bool isOptional = false) =>
        TimeUtils.GetValuePerTick(Number(key, otherwisePerS, isOptional));

    /// <summary>From the seconds that the whole takes.</summary>
    public float ProgressPerTick(string? key, float otherwiseS, bool isOptional = false) =>
        TimeUtils.GetProgressPerTick(Number(key, otherwiseS, isOptional));

    /// <summary>From percent.</summary>
    public float Fraction(string? key, float otherwisePercent, bool isOptional = false) =>
        Number(key, otherwisePercent, isOptional) * 0.01f;

    public bool Flag(string key, bool otherwise, bool isOptional = false) => BundleReader.ExtractBool(bundle, key, otherwise, isOptional);
}
