using Client.Profiling;
using Client.Purchases;
using Client.Quality;
using Client.Startup;
using Client.VideoAds;
using Engine;
using Session;
using Session.Preferences;
using Tharn.Meta;
using Tharn.Startup;

namespace Client.Tools;

/// <summary>Brings what developers have for the running game: only into debug builds.</summary>
public static class DeveloperTools
{
    /// <summary>They last until the runtime ends.</summary>
    /// <param name="launch">What is in force without a developer's own choices.</param>
    /// <param name="purchases">Null for a client that sells nothing.</param>
    /// <param name="videos">Null for one without an advertising network.</param>
    /// <param name="device">Null for a client without one.</param>
    /// <param name="referrer">Keeps their templates loaded.</param>
    public static void Open(
        IResourceProvider resources, ITharnCatalog catalog, ClientSession session, QualityService quality, LaunchSettings launch,
        PurchaseModelDebugSettings? purchases, VideoAdCheats? videos, DeviceStartup? device, SceneObject gameInterface,
        SceneObject referrer)
    {
        if (resources.GetPrefabSync("benchmarks.prefab", referrer) is { } benchmarks)
            BenchmarkService.Initialize(benchmarks, resources, catalog);
        if (resources.GetPrefabSync("debugtools.prefab", referrer)?.Instantiate().GetComponent<CheatsMenu>() is { } menu)
            menu.GameInterface = gameInterface;
        var overrides = new OverridedSettingsMediator(launch, session.Preferences, new BuildInfoProvider());
        new TharnDeveloperTools(session, overrides, resources, quality, purchases, videos,
            device).RegisterCheats([.. catalog.Maps.Select(static map => map.Id.Value)]);
        GameProfiler.Init(resources, null);
    }
}
