using Client.Profiling;
using Engine;
using Tharn.Meta;

namespace Client.Tools;

/// <summary>Brings what developers have for the running game: only into debug builds.</summary>
public static class DeveloperTools
{
    /// <summary>They last until the runtime ends.</summary>
    public static void Open(IResourceProvider resources, ITharnCatalog catalog, SceneObject referrer)
    {
        if (resources.GetPrefabSync("benchmarks.prefab", referrer) is { } benchmarks) BenchmarkService.Initialize(benchmarks, resources, catalog);
        resources.GetPrefabSync("debugtools.prefab", referrer)?.Instantiate();
        GameProfiler.Init(resources, null);
    }
}
