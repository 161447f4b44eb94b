using System.Numerics;
using Client.View;
using Common.ECS;
using Tharn.Common;
using Tharn.Common.WorldState;
using Tharn.Sim;

namespace Client.Battle;

/// <summary>A marker for each capture tower on a map.</summary>
public abstract class BaseControlPointsUpdater : IDisposable
{
    protected MapToMinimapProjector? Projector { get; private set; }

    public void Init(MapToMinimapProjector projector) => Projector = projector;

    public abstract void ProcessUpdate(GameState gameState, uint allyTeamId);

    public abstract void Dispose();
}

/// <summary>What all views of the towers share; <typeparamref name="T"/> is the marker.</summary>
public abstract class ControlPointsUpdater<T>(Func<char, Vector2, IMinimapControlPointWidget> createPoint)
    : BaseControlPointsUpdater, IUpdateImplementer<T>
    where T : class, IMinimapControlPointWidget
{
    private const int InitialCapacity = 10;

    private readonly CollectionUpdater<T> _collectionUpdater = new(InitialCapacity);
    private GameState _gameState = null!;

    protected uint AllyTeamId { get; private set; }

    public override void ProcessUpdate(GameState gameState, uint allyTeamId)
    {
        (_gameState, AllyTeamId) = (gameState, allyTeamId);
        if (Projector is not null) _collectionUpdater.ProcessUpdate(this);
    }

    public override void Dispose() => _collectionUpdater.Dispose(this);

    public ITable GetTable() => _gameState.WorldState.CaptureTower;

    public bool HasEntityWithId(uint entityId, int entityIndex) => true;

    public CreationResult<T> Factory(uint entityId, int entityIndex)
    {
        var tower = _gameState.WorldState.CaptureTower.CmpAt(entityIndex);
        var litera = (char)(_gameState.RuleBook.CaptureTower[tower.RulebookId]?.Tag ?? ' ');
        var position = _gameState.WorldState.CTransform[entityId]?.Position ?? default;
        var marker = (T)createPoint(litera, Projector!.Project(position));
        OnCreated(marker, entityId);
        return new CreationResult<T>(true, marker);
    }

    public void Update(uint entityId, int entityIndex, T view) =>
        Update(_gameState.WorldState.CaptureTower.CmpAt(entityIndex), _gameState.WorldState.TeamRef[entityId]?.TeamId ?? 0, view);

    public void Dispose(uint entityId, T view) => view.Dispose();

    protected virtual void OnCreated(T marker, uint towerId)
    {
    }

    protected abstract void Update(CaptureTower tower, uint teamId, T marker);
}

public sealed class MiniMapControlPointsUpdater : ControlPointsUpdater<IMinimapControlPointWidget>
{
    public MiniMapControlPointsUpdater(IMapWindow mapWindow) : base(mapWindow.CreatePoint)
    {
    }

    /// <summary>The same towers in a row instead of on a map.</summary>
    public MiniMapControlPointsUpdater(ITowerRow row) : base((litera, _) => row.CreatePoint(litera)) =>
        Init(new MapToMinimapProjector(Vector2.Zero));

    protected override void Update(CaptureTower tower, uint teamId, IMinimapControlPointWidget marker) =>
        marker.WidgetUpdate(teamId != 0, tower.CaptureTeamId == AllyTeamId, tower.CaptureProgress);
}

/// <summary>The towers among which a player chooses a place to spawn; only those of the own team can be chosen.</summary>
public sealed class ChooseSpawnPointControlPointsUpdater(IChooseSpawnPointWindow choosePointWindow)
    : ControlPointsUpdater<IChooseSpawnPointControlPointWidget>(choosePointWindow.CreatePoint)
{
    private bool _showTutorial;

    public void SetTutorial(bool showTutorial) => _showTutorial = showTutorial;

    protected override void OnCreated(IChooseSpawnPointControlPointWidget marker, uint towerId) => marker.PointId = towerId;

    protected override void Update(CaptureTower tower, uint teamId, IChooseSpawnPointControlPointWidget marker)
    {
        var (isCaptured, isAlly) = (tower.State == CapturePointState.Captured, tower.CaptureTeamId == AllyTeamId);
        marker.WidgetUpdate(isCaptured, isAlly, tower.CaptureProgress);
        marker.SetTutorial(_showTutorial && isCaptured && isAlly);
        var isSelectable = teamId != 0 && isAlly;
        marker.ButtonSelect.Interactable = isSelectable;
        if (!isSelectable) choosePointWindow.Deselect(marker);
    }
}
