using Engine;
using Tharn.Content;
using Tharn.Net.Gameplay;
using Tharn.Sim;

namespace Client.Battle;

/// <summary>Shows what the factions can do: rage, marks, healing, and the armour that takes a hit.</summary>
public sealed class FactionsFxView(
    IFxSpawnPlaceCollection spawnPlaces, IFxPool fxPool, IFxProvider fxProvider, ITharnDb db, FxEngine engine, ITime time) : IDisposable
{
    private readonly RageEffectUpdater _rageUpdater = new(spawnPlaces, fxPool, fxProvider);
    private readonly RegenEffectUpdater _regenUpdater = new(spawnPlaces, fxPool, fxProvider);
    private readonly MarkEffectUpdater _markUpdater = new(spawnPlaces, fxPool, fxProvider);
    private readonly FactionsHitView _factionHits = new(engine, spawnPlaces, db, time);
    private TickGate _ticks;

    /// <summary>Makes the records of all creatures in the rule book.</summary>
    public void Prepare(GameState gs)
    {
        _rageUpdater.Prepare(gs);
        _regenUpdater.Prepare(gs);
        _markUpdater.Prepare(gs);
        _factionHits.Prepare(gs);
    }

    /// <summary>Once for each tick; more calls change nothing.</summary>
    public void PostUpdate(GameState gs, uint clientId)
    {
        if (!_ticks.Pass(gs.Time)) return;
        _rageUpdater.PostUpdate(gs, clientId);
        _regenUpdater.PostUpdate(gs, clientId);
        _markUpdater.PostUpdate(gs, clientId);
        _factionHits.PostUpdate(gs);
    }

    public void Dispose()
    {
        _rageUpdater.Dispose();
        _regenUpdater.Dispose();
        _markUpdater.Dispose();
    }
}
