using Client.View;
using Common.ECS;
using Tharn.Sim;

namespace Client.Battle;

/// <summary>Marks where others fell, until they come back.</summary>
public sealed class DeathMarkerUpdater(IDeathMarkerWindow deathMarkerWindow, IBattleCameraView battleCameraView)
    : IUpdateImplementer<IDeathMarkerWidget>, IDisposable
{
    private const int InitialCapacity = 16;

    private readonly CollectionUpdater<IDeathMarkerWidget> _colUpdater = new(InitialCapacity);
    private GameState _gameState = null!;
    private uint _selfId;

    public void ProcessUpdater(GameState state, uint selfClientId)
    {
        (_gameState, _selfId) = (state, selfClientId);
        _colUpdater.ProcessUpdate(this);
    }

    public void Dispose() => _colUpdater.Dispose(this);

    ITable IUpdateImplementer<IDeathMarkerWidget>.GetTable() => _gameState.WorldState.Dead;

    bool IUpdateImplementer<IDeathMarkerWidget>.HasEntityWithId(uint entityId, int entityIndex) =>
        entityId != _selfId && _gameState.WorldState.CTransform[entityId] is null;

    int IUpdateImplementer<IDeathMarkerWidget>.GetLife(uint entityId, int entityIndex) =>
        _gameState.WorldState.Dead.CmpAt(entityIndex).RespawnTick;

    CreationResult<IDeathMarkerWidget> IUpdateImplementer<IDeathMarkerWidget>.Factory(uint entityId, int entityIndex)
    {
        var (teams, marker) = (_gameState.WorldState.TeamRef, deathMarkerWindow.Create());
        var isAlly = teams[entityId]?.TeamId == teams[_selfId]?.TeamId;
        marker.Play(_gameState.WorldState.Dead.CmpAt(entityIndex).Position, isAlly, battleCameraView.BattleCamera);
        return new CreationResult<IDeathMarkerWidget>(true, marker);
    }

    void IUpdateImplementer<IDeathMarkerWidget>.Update(uint entityId, int entityIndex, IDeathMarkerWidget view)
    {
        // It stays as it was made.
    }

    void IUpdateImplementer<IDeathMarkerWidget>.Dispose(uint entityId, IDeathMarkerWidget view) => view.Dispose();
}
