using Engine;
using Tharn.Common.Logger;

namespace Tharn.Content;

/// <summary>What gems look like, by size.</summary>
public interface IGemsDb
{
    /// <summary>Without a template where there is no such size.</summary>
    GemEntry GetGemEntry(int size);
}

public sealed class GemsDb : Asset, IGemsDb
{
    public GemEntry[] GemPrefabs = [];

    public GemEntry GetGemEntry(int size)
    {
        if ((uint)size < (uint)GemPrefabs.Length) return GemPrefabs[size];
        Log.Error($"Wrong gem size {size}");
        return default;
    }
}

public struct GemEntry
{
    public string? GemPrefab;
}
