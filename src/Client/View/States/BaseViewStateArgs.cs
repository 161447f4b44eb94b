using Client.Quality;
using Client.Sound;
using Client.Startup;
using Client.Support;
using Client.Tutorials;
using Client.VideoAds;
using Engine;
using Session.Analytics;
using Session.Models;
using Session.Preferences;
using Tharn.Common.Logger;
using Tharn.Content;

namespace Client.View;

/// <summary>Takes photos of creatures; goes on with that while screens load.</summary>
public interface IPhotoProfile3DView
{
    void Update();
}

/// <summary>
/// The services that all view states share: one object for the whole client, filled once at start-up. Whoever adds a service adds
/// a property here.
/// </summary>
public sealed class BaseViewStateArgs
{
    /// <summary>Tells the view state whose screens can still be seen that they are about to go.</summary>
    public Action CloseWindowsOfPreviousViewState { get; set; } = static () => { };

    /// <summary>What the window shows until the first screen; the first view state ends it.</summary>
    public SceneObject? InitialLoadingScreen { get; set; }

    public required IWindowsStack WindowsStack { get; init; }

    public IAnalyticsService? AnalyticsService { get; init; }

    public IAudioManager? AudioManager { get; init; }

    public ITharnDb? TharnDb { get; init; }

    public IHeatmapHelper? HeatmapHelper { get; init; }

    public ILobby3DView? Lobby3DView { get; init; }

    public IPhotoProfile3DView? PhotoProfile3DView { get; init; }

    /// <summary>The one scene that players see at a time.</summary>
    public IWorld3DView? World3DView { get; init; }

    /// <summary>Makes all view states; each reaches the next one through it. Made of these services, it is the last to be set.</summary>
    public ViewStateFactory ViewStateFactory { get; set; } = null!;

    public ITutorialModel? TutorialModel { get; init; }

    public IMapDb? MapDb { get; init; }

    public IMatchModeDb? MatchModeDb { get; init; }

    public IPrefabsProvider? PrefabsProvider { get; init; }

    public IPrefsDataProvider? PrefsDataProvider { get; init; }

    public IResourceProvider? ResourceProvider { get; init; }

    public QualityService? QualityService { get; init; }

    public ITechnicalStatisticCollector? TechnicalStatisticCollector { get; init; }

    public ITime? Time { get; init; }

    public IVideoAdsProvider VideoAdsProvider { get; init; } = new FakeVideoAdsProvider();

    public ISupportWrapper SupportWrapper { get; init; } = new FakeSupportWrapper();

    public IUiRootProvider? UiRootProvider { get; init; }

    public IUiPoolManager? PoolManager { get; init; }

    /// <summary>Friends can come into the player's world. His own, within this process, is his alone.</summary>
    public bool HasSharedWorld { get; init; } = true;

    /// <summary>What only some rooms know, found by its type like the services above.</summary>
    public IReadOnlyList<object> FurtherServices { get; init; } = [];

    /// <summary>Null where nobody has set one of this type.</summary>
    public object? FindService(Type type) =>
        FurtherServices.FirstOrDefault(type.IsInstanceOfType)
        ?? GetType().GetProperties().Where(property => type.IsAssignableFrom(property.PropertyType))
            .Select(property => property.GetValue(this)).FirstOrDefault(value => value is not null);

    /// <summary>Names every service that nobody has set, for debug builds.</summary>
    public void ReportMissing()
    {
        foreach (var property in GetType().GetProperties())
        {
            if (!property.PropertyType.IsValueType && property.GetValue(this) is null)
                Log.Warning($"BaseViewStateArgs field {property.Name} is NULL");
        }
    }
}
