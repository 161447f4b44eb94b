using Client.Profiling;
using Client.Purchases;
using Client.Quality;
using Client.VideoAds;
using Engine;
using Session;
using Tharn.Meta;

namespace Client.Tools;

/// <summary>Brings what developers have for the running game: only into debug builds.</summary>
public static class DeveloperTools
{
    /// <summary>They last until the runtime ends.</summary>
    /// <param name="purchases">Null for a client that sells nothing.</param>
    /// <param name="videos">Null for one without an advertising network.</param>
    /// <param name="referrer">Keeps their templates loaded.</param>
    public static void Open(
        IResourceProvider resources, ITharnCatalog catalog, ClientSession session, QualityService quality, PurchaseModelDebugSettings? purchases,
        VideoAdCheats? videos, SceneObject gameInterface, SceneObject referrer)
    {
        if (resources.GetPrefabSync("benchmarks.prefab", referrer) is { } benchmarks) BenchmarkService.Initialize(benchmarks, resources, catalog);
        if (resources.GetPrefabSync("debugtools.prefab", referrer)?.Instantiate().GetComponent<CheatsMenu>() is { } menu) menu.GameInterface = gameInterface;
        new TharnDeveloperTools(session, resources, quality, purchases, videos).RegisterCheats([.. catalog.Maps.Select(static map => map.Id.Value)]);
        GameProfiler.Init(resources, null);
    }
}
