using Client.Texts;
using Client.View;
using Common.ECS;
using Engine;
using Tharn.Common;
using Tharn.Common.Logger;
using Tharn.Content;
using Tharn.Sim;

namespace Client.Battle;

/// <summary>The root of the screen with the marks over towers.</summary>
public sealed class MovingPointsContainerWidget : Component;

public sealed class MovingPointsContainerWindow(IPrefabsProvider prefabsProvider, IUiRootProvider uiRootProvider)
    : BaseWindow<MovingPointsContainerWidget>(prefabsProvider, uiRootProvider, "movingpointscontainerwidget.prefab", false),
        IMovingPointsContainerWindow
{
    private const string MovingPointTemplate = "movingpointwidget.prefab";

    private readonly IPrefabsProvider _prefabsProvider = prefabsProvider;
    private readonly List<IMovingPointWidget> _movingPointWidgets = [];
    private IAsyncResult<SceneObject>? _point;

    public IMovingPointWidget? CreateMovingPoint(char litera, out bool success)
    {
        success = false;
        if (_point is not { AsyncResultType: AsyncResultType.Complete, Result: { } template })
        {
            if (_point is { AsyncResultType: not AsyncResultType.InProgress }) Log.Error("Prefab load error: " + MovingPointTemplate);
            return null;
        }

        if (template.Instantiate(Widget.Transform).GetComponent<CapturePointWidget>() is not { } point) return null;
        _movingPointWidgets.Add(point);
        point.SetSettings(TowerNames.Of(litera));
        success = true;
        return point;
    }

    public void SetActive(bool isActive) => Widget.SceneObject.Active = isActive;

    public void ShowTutorial(TutorialFlagType flagType)
    {
        foreach (var point in _movingPointWidgets) point.ShowTutorial(flagType);
    }

    public void HideAllTutorialFlags()
    {
        foreach (var point in _movingPointWidgets) point.HideAllTutorialFlags();
    }

    protected override void OnWidgetInstantiate() => _point = _prefabsProvider.GetPrefabAsync(MovingPointTemplate, ScreenParent);
}

/// <summary>Keeps a mark over each capture tower while the player stands on none.</summary>
public sealed class MovingPointsContainerUpdater(IMovingPointsContainerWindow pointsContainer, IBattleCameraView battleCameraView)
    : IUpdateImplementer<IMovingPointWidget>, IDisposable
{
    private readonly CollectionUpdater<IMovingPointWidget> _collectionUpdater = new(16);
    private readonly List<bool> _aliveTowerWeakSpotsCache = new(8);
    private GameState _gameState = null!;
    private uint _allyTeamId;

    public void PostUpdate(GameState gameState, uint selfId)
    {
        _gameState = gameState;
        _allyTeamId = gameState.WorldState.TeamRef[selfId]?.TeamId ?? 0;
        var isAway = gameState.WorldState.AvatarVolatile[selfId] is not { StandingAtPointId: not 0 };
        pointsContainer.SetActive(isAway);
        if (isAway) _collectionUpdater.ProcessUpdate(this);
    }

    public void Dispose() => _collectionUpdater.Dispose(this);

    ITable IUpdateImplementer<IMovingPointWidget>.GetTable() => _gameState.WorldState.CaptureTower;

    bool IUpdateImplementer<IMovingPointWidget>.HasEntityWithId(uint entityId, int entityIndex) => true;

    CreationResult<IMovingPointWidget> IUpdateImplementer<IMovingPointWidget>.Factory(uint entityId, int entityIndex)
    {
        var tower = _gameState.WorldState.CaptureTower.CmpAt(entityIndex);
        var marker = pointsContainer.CreateMovingPoint(
            (char)(_gameState.RuleBook.CaptureTower[tower.RulebookId]?.Tag ?? ' '), out var success);
        return new CreationResult<IMovingPointWidget>(success, marker);
    }

    void IUpdateImplementer<IMovingPointWidget>.Update(uint entityId, int entityIndex, IMovingPointWidget view)
    {
        var (world, tower) = (_gameState.WorldState, _gameState.WorldState.CaptureTower.CmpAt(entityIndex));
        var health = world.Health[entityId] is { MaxHealth: > 0 } pool ? pool.CurrentHealth / pool.MaxHealth : 1;
        var team = tower.CaptureTeamId == _allyTeamId ? CapturePointColor.Ally : CapturePointColor.Enemy;
        if (world.CTransform[entityId] is { } place) view.UpdatePosition(place.Position, battleCameraView.BattleCamera);
        switch (tower.State)
        {
            case CapturePointState.Captured:
                ReadWeakSpots(entityId);
                view.SetCaptured(team, _aliveTowerWeakSpotsCache, health);
                break;
            case CapturePointState.Neutral:
                view.SetNeutral();
                break;
            default:
                view.SetCapturing(team, tower.CaptureProgress, health);
                break;
        }
    }

    void IUpdateImplementer<IMovingPointWidget>.Dispose(uint entityId, IMovingPointWidget view) => view.Dispose();

    private void ReadWeakSpots(uint towerId)
    {
        _aliveTowerWeakSpotsCache.Clear();
        var (spots, health) = (_gameState.WorldState.TowerWeakSpot, _gameState.WorldState.Health);
        for (var row = 0; row < spots.Count; row++)
        {
            if (spots.CmpAt(row).TowerId == towerId) _aliveTowerWeakSpotsCache.Add(health[spots.IdAt(row)] is { CurrentHealth: not 0 });
        }
    }
}
