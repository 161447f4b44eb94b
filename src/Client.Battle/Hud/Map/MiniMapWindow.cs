using System.Numerics;
using Client.Texts;
using Client.View;
using Engine;
using Tharn.Content;

namespace Client.Battle;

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

    /// <summary>The whole map, which stands for the projection's range; it moves behind the frame.</summary>
    public RectTransform Area = null!;

    /// <summary>How many times the arena's picture is as wide as the frame.</summary>
    public float Zoom = 1;

    [NotAuthored]
    public SceneObject? Minimap;

    /// <summary>Those out of reach wait at the edge: a player always sees where each one is.</summary>
    [NotAuthored]
    public List<MinimapControlPointWidget> Towers = new(8);

    /// <summary>The marker that stays in the middle, as far as the picture reaches.</summary>
    [NotAuthored]
    public RectTransform? Followed;

    protected override void OnLateUpdate()
    {
        if (Followed is null || Minimap is null) return;
        var spare = Frame.Size * (Zoom - 1) / 2;
        var middle = Vector2.Clamp(Followed.AnchoredPosition, -spare, spare);
        Area.AnchoredPosition = -middle;
        foreach (var tower in Towers) tower.KeepWithin(middle, Frame.Size / 2);
    }
}

/// <summary>The small map of the arena in the corner of the battle.</summary>
public sealed class MiniMapWindow(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider) : BaseWindow<MiniMapWidget>(
    prefabsProvider, uiRootProvider, "mapwidget.prefab", false, null, MiniMapPlayerTemplate, MiniMapPointTemplate), IMiniMapWindow
{
    private const string MiniMapPointTemplate = "minimappoint.prefab";
    private const string MiniMapPlayerTemplate = "minimapplayer.prefab";

    private readonly MapPicture _picture = new(prefabsProvider);
    private ComponentPool<MinimapPlayerWidget>? _playerPool;
    private ComponentPool<MinimapControlPointWidget>? _pointPool;

    public Vector2 Size => Widget.Area.Size;

    public bool IsInitialized => _picture.IsReady;

    public void CreateMap(string? miniMapPrefab) => _picture.Load(miniMapPrefab, ScreenParent, Widget.MinimapContainer, picture =>
    {
        Widget.Minimap = picture;
        if (picture.Rect is { } rect && rect.AnchorMax.X > rect.AnchorMin.X)
            Widget.Area.Size = Widget.Frame.Size * Widget.Zoom / (rect.AnchorMax.X - rect.AnchorMin.X);
    });

    public void CreateHome(Vector2 allySpawnPoint, Vector2 enemySpawnPoint) =>
        (Widget.AllyHome.AnchoredPosition, Widget.EnemyHome.AnchoredPosition) = (allySpawnPoint, enemySpawnPoint);

    public IMinimapPlayerWidget CreatePlayer(TharnMiniMapData data)
    {
        var marker = _playerPool!.Get();
        marker.SetPool(_playerPool);
        marker.SetSettings(data.IsSelfPlayer, data.IsAllyTeam);
        if (data.IsSelfPlayer) Widget.Followed = marker.Rect;
        marker.Transform.SetAsLastSibling();
        // Nobody covers the player's own.
        Widget.Followed?.SetAsLastSibling();
        return marker;
    }

    public IMinimapControlPointWidget CreatePoint(char litera, Vector2 position)
    {
        var marker = _pointPool!.Get();
        marker.SetPool(_pointPool);
        marker.SetSettings(TowerNames.Of(litera), position);
        if (!Widget.Towers.Contains(marker)) Widget.Towers.Add(marker);
        return marker;
    }

    public override void Dispose()
    {
        _picture.Dispose();
        _playerPool?.Dispose();
        _pointPool?.Dispose();
        base.Dispose();
    }

    protected override void OnWidgetInstantiate()
    {
        _playerPool = Pool<MinimapPlayerWidget>(MiniMapPlayerTemplate, 12, Widget.PlayersContainer).Fill();
        _pointPool = Pool<MinimapControlPointWidget>(MiniMapPointTemplate, 8, Widget.ControlPointsContainer);
    }

    private ComponentPool<T> Pool<T>(string template, int capacity, SceneObject parent) where T : Component =>
        new(this.GetTemplate<T>(GetResourceById(template)), capacity, false, parent.Transform);
}
