/*
 * Builds the effect views of a match once and drives them in a fixed order each time Update is
 * called. The views read the game state and spawn, move or end effects; then the effect engine
 * advances what it draws, the two PostUpdate views follow, and finished pooled effects go back.
 * EffectFxView and FactionsFxView share one pool of delayed effects, which this class owns and
 * therefore updates last and disposes last.
 */
using System.Numerics;
using Engine;
using Tharn.Content;
using Tharn.Sim;
using Tharn.Sim.Physics;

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
    private readonly TimedDisposeFxPool<EffectFxBehavior> _fxPool;

    public FxView(
        FxEngine fxEngine, IFxProvider fxProvider, ITime time, ITharnWorld world, ITharnBodyView tharnBodyView, IFxSpawnPlaceCollection spawnPlaces, ITharnDb tharnDb)
    {
        (_fxEngine, _world) = (fxEngine, world);
        // An effect in this pool may still follow a body when it comes back. Cutting that tie
        // takes it off the FakeParent's list, which would otherwise go on moving it, and lets the
        // next user attach it: AddChild refuses a child that still has a parent.
        _fxPool = new TimedDisposeFxPool<EffectFxBehavior>(time, "Buffs") { OnReturn = static fx => fx.SceneObject.ClearFakeParent() };
        _shotView = new ShotView(fxProvider);
        _ubsShotView = new UbsShotView(fxEngine, fxProvider);
        _projectileView = new ProjectileView(fxProvider, time);
        _ubsProjectileView = new UbsProjectileView(fxEngine, fxProvider);
        _projectileHitsView = new ProjectileHitView(fxEngine, fxProvider);
        _beamView = new BeamView(fxEngine, fxProvider, world);
        _effectFxView = new EffectFxView(fxProvider, tharnBodyView, _fxPool);
        _healFxView = new HealFxView(fxProvider, time, tharnBodyView);
        _abilityFxView = new AbilityFxView(fxProvider, time, tharnBodyView);
        _electricArcView = new ElectricArcView(fxProvider, tharnBodyView);
        _pterodactylsFxView = new PterodactylsFxView(fxProvider, time);
        _weaponChargeView = new WeaponChargeView(fxProvider, tharnBodyView);
        _factionsView = new FactionsFxView(spawnPlaces, _fxPool, fxProvider, tharnDb, fxEngine, time);
    }

    public void Update(
        GameState gameState, ITharnBodyView tharnBodyView, uint clientId, Vector3 aimPoint, IFxSpawnPlaceCollection spawnPlaces, float interpolationTime)
    {
        _shotView.UpdateShots(gameState, tharnBodyView, spawnPlaces);
        _ubsShotView.UpdateShots(gameState, tharnBodyView, spawnPlaces);
        // Takes the interpolation time because it is called for in-between frames too;
        // UbsProjectileView in the next step acts only when the game time has grown.
        _projectileView.Update(gameState, interpolationTime, clientId);
        _ubsProjectileView.Update(gameState);
        _projectileHitsView.Update(gameState);
        _beamView.Update(gameState, clientId, aimPoint, spawnPlaces);
        _effectFxView.Update(gameState, spawnPlaces, clientId);
        _healFxView.Update(gameState, clientId, spawnPlaces);
        _abilityFxView.Update(gameState, spawnPlaces, _world);
        _electricArcView.Update(gameState, spawnPlaces);
        _pterodactylsFxView.Update(gameState, _world, clientId);
        // Runs after the shot, projectile, hit and beam views, so that what they spawn, move or
        // kill through the engine in this frame is known to it before it advances.
        _fxEngine.UpdateEffects();
        _weaponChargeView.PostUpdate(gameState, spawnPlaces);
        _factionsView.PostUpdate(gameState, clientId);
        // Comes after both users of the pool have had their turn, so a copy handed back here is
        // not given out again before the next frame.
        _fxPool.ReturnFinishedEffects();
    }

    public void Dispose()
    {
        _shotView.Dispose();
        _ubsShotView.Dispose();
        _projectileView.Dispose();
        _ubsProjectileView.Dispose();
        _beamView.Dispose();
        _effectFxView.Dispose();
        _healFxView.Dispose();
        _abilityFxView.Dispose();
        _electricArcView.Dispose();
        _pterodactylsFxView.Dispose();
        _factionsView.Dispose();
        // Disposing the pool destroys its root and what hangs below it, so the views that borrow
        // from it must have let go first.
        _fxPool.Dispose();
    }
}
