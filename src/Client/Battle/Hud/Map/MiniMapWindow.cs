using System.Numerics;
using Client.Screens;
using Client.View;
using Engine;
using Tharn.Common.Logger;
using Tharn.Content;

namespace Client.Battle.Hud;

/// <summary>The root of the minimap's screen.</summary>
public sealed class MiniMapWidget : Component
{
    public SceneObject PlayersContainer = null!;
    public SceneObject ControlPointsContainer = null!;
    public RectTransform AllyHome = null!;
    public RectTransform EnemyHome = null!;

    /// <summary>Where the map's picture goes.</summary>
    public RectTransform MinimapContainer = null!;

    /// <summary>What can be seen of the map.</summary>
    public RectTransform Frame = null!;

    /// <summary>The whole map, which stands for the projection's range; it grows until the arena's picture fills the frame.</summary>
    public RectTransform Area = null!;

    [NotAuthored]
    public SceneObject? Minimap;
}

/// <summary>The small map of the arena in the corner of the battle.</summary>
public sealed class MiniMapWindow(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider) : BaseWindow<MiniMapWidget>(
    prefabsProvider, uiRootProvider, PrefabNames.MiniMap, false, null, PrefabNames.MiniMapPlayer, PrefabNames.MiniMapPoint), IMiniMapWindow
{
    private readonly IPrefabsProvider _prefabsProvider = prefabsProvider;
    private ComponentPool<MinimapPlayerWidget>? _playerPool;
    private ComponentPool<MinimapControlPointWidget>? _pointPool;
    private bool _disposed;

    public Vector2 Size => Widget.Area.Size;

    public bool IsInitialized { get; private set; }

    public async void CreateMap(string? miniMapPrefab)
    {
        if (string.IsNullOrEmpty(miniMapPrefab))
        {
            // A map without a picture still has markers.
            IsInitialized = true;
            return;
        }

        try
        {
            Widget.Minimap?.DestroyNow();
            var template = await _prefabsProvider.GetPrefabTask(miniMapPrefab, ScreenParent);
            if (_disposed || template is null) return;
            Widget.Minimap = template.Instantiate(Widget.MinimapContainer);
            if (Widget.Minimap.Rect is { } picture && picture.AnchorMax.X > picture.AnchorMin.X)
                Widget.Area.Size = Widget.Frame.Size / (picture.AnchorMax.X - picture.AnchorMin.X);
            IsInitialized = true;
        }
        catch (Exception exception)
        {
            Log.Exception(exception);
        }
    }

    public void CreateHome(Vector2 allySpawnPoint, Vector2 enemySpawnPoint) =>
        (Widget.AllyHome.AnchoredPosition, Widget.EnemyHome.AnchoredPosition) = (allySpawnPoint, enemySpawnPoint);

    public IMinimapPlayerWidget CreatePlayer(TharnMiniMapData data)
    {
        var marker = _playerPool!.Get();
        marker.SetPool(_playerPool);
        marker.SetSettings(data.IsSelfPlayer, data.IsAllyTeam);
        return marker;
    }

    public IMinimapControlPointWidget CreatePoint(char litera, Vector2 position)
    {
        var marker = _pointPool!.Get();
        marker.SetPool(_pointPool);
        marker.SetSettings(litera.ToString(), position);
        return marker;
    }

    public override void Dispose()
    {
        _disposed = true;
        _playerPool?.Dispose();
        _pointPool?.Dispose();
        base.Dispose();
        GC.SuppressFinalize(this);
    }

    protected override void OnWidgetInstantiate()
    {
        _playerPool = Pool<MinimapPlayerWidget>(PrefabNames.MiniMapPlayer, 12, Widget.PlayersContainer);
        _pointPool = Pool<MinimapControlPointWidget>(PrefabNames.MiniMapPoint, 8, Widget.ControlPointsContainer);
    }

    private ComponentPool<T> Pool<T>(string template, int capacity, SceneObject parent) where T : Component
    {
        var marker = GetResourceById(template)?.GetComponent<T>() ?? BareTemplates.Make(typeof(T)).GetComponent<T>()!;
        return new ComponentPool<T>(marker, capacity, false, parent.Transform);
    }
}
