using Client.Screens;
using Client.View.Updating;
using Common.ECS;
using Engine;
using Tharn.Sim;

namespace Client.Battle.Hud;

/// <summary>A marker for each creature that the player or a friend can see.</summary>
public sealed class MiniMapPlayersUpdater(IMapWindow mapWindow, IVisibilityResolver visibilityResolver)
    : IUpdateImplementer<IMinimapPlayerWidget>, IDisposable
{
    private const int InitialCapacity = 10;

    private readonly CollectionUpdater<IMinimapPlayerWidget> _colUpdater = new(InitialCapacity);
    private GameState _gameState = null!;
    private uint _selfId;
    private Camera _battleCamera = null!;
    private MapToMinimapProjector? _projector;

    public void Init(MapToMinimapProjector projector) => _projector = projector;

    public void ProcessUpdate(GameState gameState, uint selfClientId, Camera battleCamera)
    {
        if (_projector is null) return;
        (_gameState, _selfId, _battleCamera) = (gameState, selfClientId, battleCamera);
        _colUpdater.ProcessUpdate(this);
    }

    public void Dispose() => _colUpdater.Dispose(this);

    ITable IUpdateImplementer<IMinimapPlayerWidget>.GetTable() => _gameState.WorldState.Avatar;

    bool IUpdateImplementer<IMinimapPlayerWidget>.HasEntityWithId(uint entityId, int entityIndex) =>
        (_gameState.WorldState.CTransform[entityId] ?? _gameState.WorldState.BlockedTransform[entityId]) is not null;

    CreationResult<IMinimapPlayerWidget> IUpdateImplementer<IMinimapPlayerWidget>.Factory(uint entityId, int entityIndex)
    {
        var teams = _gameState.WorldState.TeamRef;
        var member = _gameState.RuleBook.DropTeamMember[_gameState.WorldState.Avatar.CmpAt(entityIndex).SelectedDropTeamMemberId];
        var isAlly = teams[entityId]?.TeamId == teams[_selfId]?.TeamId;
        return new CreationResult<IMinimapPlayerWidget>(true, mapWindow.CreatePlayer(new TharnMiniMapData(member?.TharnDbId ?? 0, entityId == _selfId, isAlly)));
    }

    void IUpdateImplementer<IMinimapPlayerWidget>.Update(uint entityId, int entityIndex, IMinimapPlayerWidget view)
    {
        var isVisible = visibilityResolver.IsIndirectlyVisible(entityId);
        view.SetActive(isVisible);
        if (!isVisible || (_gameState.WorldState.CTransform[entityId] ?? _gameState.WorldState.BlockedTransform[entityId]) is not { } place) return;
        // The map turns the other way than the world seen from above.
        view.WidgetUpdate(180 - Rotations.ToEuler(place.Rotation).Y, 180 - _battleCamera.Transform.EulerAngles.Y, _projector!.Project(place.Position));
    }

    void IUpdateImplementer<IMinimapPlayerWidget>.Dispose(uint entityId, IMinimapPlayerWidget view) => view.Dispose();
}
