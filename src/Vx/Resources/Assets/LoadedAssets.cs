using Engine;
using VX.Common.Responses;

namespace VX.ResourceSystem;

/// <summary>Counts the answers for several assets that were asked for together, and tells their caller once.</summary>
internal sealed class LoadedAssets(int count, AssetMemoryCacheBase cache, ReferenceInfo referenceInfo)
{
    private readonly Dictionary<string, EngineObject?> _assets = [];
    private readonly Dictionary<string, float> _progress = [];
    private string _errors = "";

    /// <summary>The share of all that is done, now that one is so far.</summary>
    public float Progress(string key, float progress)
    {
        lock (_progress)
        {
            _progress[key] = progress;
            return _progress.Values.Sum() / count;
        }
    }

    /// <summary>True with the last one.</summary>
    public bool Add(string key, ObjectResponse<EngineObject?> response)
    {
        if (!response.HasErrors) cache.AddAsset(key, response.Object, referenceInfo);
        lock (_assets)
        {
            if (response.HasErrors) _errors += $"Can't load asset '{key}': {response.Error!.Message}\n{response.Error.StackTrace}";
            _assets.Add(key, response.Object);
            return _assets.Count == count;
        }
    }

    public ObjectResponse<IReadOnlyDictionary<string, EngineObject?>> Answer() =>
        _errors.Length == 0 ? new(_assets) : new(new InvalidOperationException(_errors));
}
