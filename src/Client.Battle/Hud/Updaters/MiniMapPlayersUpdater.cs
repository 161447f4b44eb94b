using Client.View;
using Common.ECS;
using Engine;
using Tharn.Common.WorldState;
using Tharn.Sim;

namespace Client.Battle;

/// <summary>A marker for each creature that the player or a friend can see.</summary>
public sealed class MiniMapPlayersUpdater(IMapWindow mapWindow, IVisibilityResolver visibilityResolver)
    : IUpdateImplementer<IMinimapPlayerWidget>, IDisposable
{
    private const int InitialCapacity = 16;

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
        PlaceOf(entityId) is not null;

    int IUpdateImplementer<IMinimapPlayerWidget>.GetLife(uint entityId, int entityIndex) =>
        _gameState.WorldState.Avatar.CmpAt(entityIndex).LastSpawnTick;

    CreationResult<IMinimapPlayerWidget> IUpdateImplementer<IMinimapPlayerWidget>.Factory(uint entityId, int entityIndex)
    {
        var teams = _gameState.WorldState.TeamRef;
        var member = _gameState.RuleBook.DropTeamMember[_gameState.WorldState.Avatar.CmpAt(entityIndex).SelectedDropTeamMemberId];
        var isAlly = teams[entityId]?.TeamId == teams[_selfId]?.TeamId;
        var data = new TharnMiniMapData(member?.TharnDbId ?? 0, entityId == _selfId, isAlly);
        return new CreationResult<IMinimapPlayerWidget>(true, mapWindow.CreatePlayer(data));
    }

    void IUpdateImplementer<IMinimapPlayerWidget>.Update(uint entityId, int entityIndex, IMinimapPlayerWidget view)
    {
        // The next look comes up to half a second after the player has entered, and the map follows his marker.
        var isVisible = entityId == _selfId || visibilityResolver.IsIndirectlyVisible(entityId);
        view.SetActive(isVisible);
        if (!isVisible || PlaceOf(entityId) is not { } place) return;
        // The map turns the other way than the world seen from above.
        var (body, camera) = (Rotations.ToEuler(place.Rotation).Y, _battleCamera.Transform.EulerAngles.Y);
        view.WidgetUpdate(180 - body, 180 - camera, _projector!.Project(place.Position));
    }

    void IUpdateImplementer<IMinimapPlayerWidget>.Dispose(uint entityId, IMinimapPlayerWidget view) => view.Dispose();

    private CTransform? PlaceOf(uint avatarId) =>
        _gameState.WorldState.CTransform[avatarId] ?? _gameState.WorldState.BlockedTransform[avatarId];
}
