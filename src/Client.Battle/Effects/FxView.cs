using System.Numerics;
using Engine;
using Tharn.Content;
using Tharn.Sim;
using Tharn.Sim.Physics;
using Tharn.Sim.Systems;

namespace Client.Battle;

/// <summary>All effects of a match and their order in a frame. Mines and burning patches belong to <see cref="BattleWorld"/>.</summary>
public sealed class FxView : IDisposable
{
    private readonly ITharnWorld _world;
    private readonly FxEngine _fxEngine;
    private readonly ShotView _shotView;
    private readonly UbsShotView _ubsShotView;
    private readonly ProjectileView _projectileView;
    private readonly UbsProjectileView _ubsProjectileView;
    private readonly ProjectileHitView _projectileHitsView;
    private readonly BeamView _beamView;
    private readonly EffectFxView _effectFxView;
    private readonly HealFxView _healFxView;
    private readonly AbilityFxView _abilityFxView;
    private readonly ElectricArcView _electricArcView;
    private readonly PterodactylsFxView _pterodactylsFxView;
    private readonly WeaponChargeView _weaponChargeView;
    private readonly FactionsFxView _factionsView;
    private readonly FxPool _fxPool;
    private readonly FxSupplies _supplies;
    private int _creatureCount;

    public FxView(
        FxEngine fxEngine, IFxProvider fxProvider, ITime time, ITharnWorld world, ITharnBodyView tharnBodyView,
        IFxSpawnPlaceCollection spawnPlaces, ITharnDb tharnDb)
    {
        (_fxEngine, _world) = (fxEngine, world);
        _fxPool = new FxPool(time);
        _supplies = new FxSupplies(fxProvider, _fxPool);
        _shotView = new ShotView(fxProvider, tharnBodyView, _fxPool);
        _ubsShotView = new UbsShotView(fxEngine, fxProvider, tharnBodyView);
        _projectileView = new ProjectileView(fxProvider, _fxPool);
        _ubsProjectileView = new UbsProjectileView(fxEngine, fxProvider);
        _projectileHitsView = new ProjectileHitView(fxEngine, fxProvider);
        _beamView = new BeamView(fxEngine, fxProvider, world, _fxPool);
        _effectFxView = new EffectFxView(fxProvider, tharnBodyView, _fxPool);
        _healFxView = new HealFxView(fxProvider, tharnBodyView, _fxPool);
        _abilityFxView = new AbilityFxView(fxProvider, tharnBodyView, _fxPool);
        _electricArcView = new ElectricArcView(fxProvider, tharnBodyView, _fxPool);
        _pterodactylsFxView = new PterodactylsFxView(fxProvider, _fxPool);
        _weaponChargeView = new WeaponChargeView(fxProvider, tharnBodyView, _fxPool);
        _factionsView = new FactionsFxView(spawnPlaces, _fxPool, fxProvider, tharnDb, fxEngine, time);
    }

    /// <summary>
    /// Makes all that the creatures in the rule book may need, so that the fight has nothing to make. Again when more have come.
    /// </summary>
    public void Prepare(GameState gameState)
    {
        if (_creatureCount == gameState.RuleBook.DropTeamMember.Count) return;
        _creatureCount = gameState.RuleBook.DropTeamMember.Count;
        _supplies.Fill(gameState);
        _factionsView.Prepare(gameState);
    }

    public void Update(GameState gameState, uint clientId, Vector3 aimPoint, IFxSpawnPlaceCollection spawnPlaces, float interpolationTime)
    {
        Prepare(gameState);
        _shotView.Update(gameState);
        _ubsShotView.Update(gameState);
        _projectileView.Update(gameState, interpolationTime, clientId);
        _ubsProjectileView.Update(gameState);
        _projectileHitsView.Update(gameState);
        _beamView.Update(gameState, clientId, aimPoint, spawnPlaces);
        UpdateStatuses(gameState, clientId, spawnPlaces);
        _abilityFxView.Update(gameState, clientId, spawnPlaces, _world);
        _electricArcView.Update(gameState, spawnPlaces);
        _pterodactylsFxView.Update(gameState, _world, clientId);
        _fxEngine.UpdateEffects();
        _weaponChargeView.Update(gameState);
        _fxPool.ReturnFinishedEffects();
    }

    /// <summary>Whose shots still go on in the next update has them back.</summary>
    public void EndShots()
    {
        _projectileView.Dispose();
        _beamView.Dispose();
    }

    public void Dispose()
    {
        _shotView.Dispose();
        _ubsShotView.Dispose();
        EndShots();
        _ubsProjectileView.Dispose();
        RemoveStatuses();
        _abilityFxView.Dispose();
        _electricArcView.Dispose();
        _pterodactylsFxView.Dispose();
        _weaponChargeView.Dispose();
        _fxPool.Dispose();
    }

    /// <summary>After the end nothing runs out: statuses would hang frozen before the creature that the results show.</summary>
    private void UpdateStatuses(GameState gameState, uint clientId, IFxSpawnPlaceCollection spawnPlaces)
    {
        if (SingletonUtils.MatchEnded(gameState))
        {
            RemoveStatuses();
            return;
        }

        _effectFxView.Update(gameState, spawnPlaces, clientId);
        _healFxView.Update(gameState, clientId, spawnPlaces);
        _factionsView.PostUpdate(gameState, clientId);
    }

    private void RemoveStatuses()
    {
        _effectFxView.Dispose();
        _healFxView.Dispose();
        _factionsView.Dispose();
    }
}
