using System.Numerics;
using Client.View;
using Common.ECS;
using Tharn.Common.Logger;
using Tharn.Sim;

namespace Client.Battle;

/// <summary>Shows the lightning that leaps from a creature to others.</summary>
public sealed class ElectricArcView : IUpdateImplementer<ElectricArcBehaviour>, IDisposable
{
    /// <summary>The template of all arcs.</summary>
    public const string FileName = "FX_Ankylozavr_T_Arc.prefab";

    private readonly ITharnBodyView _tharnBodyView;
    private readonly CollectionUpdater<ElectricArcBehaviour> _updater = new(16);
    private readonly IFxPool _fxPool;
    private readonly List<Vector3> _cache = new(32);
    private readonly ElectricArcBehaviour? _fxPrefab;
    private GameState _gs = null!;
    private IFxSpawnPlaceCollection _spawnPlaces = null!;

    public ElectricArcView(IFxProvider fxProvider, ITharnBodyView tharnBodyView, IFxPool pool) =>
        (_tharnBodyView, _fxPool, _fxPrefab) = (tharnBodyView, pool, fxProvider.Find<ElectricArcBehaviour>(FileName));

    public void Update(GameState gs, IFxSpawnPlaceCollection spawnPlaces)
    {
        if (_fxPrefab is null) return;
        (_gs, _spawnPlaces) = (gs, spawnPlaces);
        _updater.ProcessUpdate(this);
    }

    public void Dispose() => _updater.Dispose(this);

    ITable IUpdateImplementer<ElectricArcBehaviour>.GetTable() => _gs.WorldState.ElectricArcList;

    bool IUpdateImplementer<ElectricArcBehaviour>.HasEntityWithId(uint entityId, int entityIndex) =>
        _gs.WorldState.CTransform[entityId] is not null;

    CreationResult<ElectricArcBehaviour> IUpdateImplementer<ElectricArcBehaviour>.Factory(uint entityId, int entityIndex)
    {
        var arc = _fxPool.Get(_fxPrefab!);
        arc.SceneObject.Active = true;
        return arc;
    }

    void IUpdateImplementer<ElectricArcBehaviour>.Update(uint entityId, int entityIndex, ElectricArcBehaviour view)
    {
        if (!_tharnBodyView.FindBody(entityId).IsAlive) return;
        _cache.Clear();
        if (!TryAdd(entityId, entityId)) return;
        foreach (var arc in _gs.WorldState.ElectricArcList.ListAt(entityIndex)) TryAdd(arc.TransformId, entityId);
        view.SetPositions(_cache);
    }

    void IUpdateImplementer<ElectricArcBehaviour>.Dispose(uint entityId, ElectricArcBehaviour view) => _fxPool.Return(view);

    private bool TryAdd(uint id, uint owner)
    {
        if (_spawnPlaces.TryGet(id, out var place) == SpawnPlaceState.Ready)
        {
            _cache.Add((place!.CenterTransform ?? place.Root).Position);
            return true;
        }

        var (world, body) = (_gs.WorldState, _tharnBodyView.FindBody(owner));
        Log.Error(
            $"Can't find spawn place with id {owner} on start. "
            + $"This entity has: dead - {world.Dead[owner]}, avatar - {world.Avatar[owner]}, blockedTransform - {world.BlockedTransform[owner]}, "
            + $"weapon - {world.Weapon[owner]}, tharnBody - {body.Body}, IsAlive - {body.IsAlive}, dropTeamId - {body.DropTeamId}");
        return false;
    }
}
