/*
 * Keeps faction effects on creatures in step with tables of the world state. PostUpdate stores the
 * state and client, then hands itself to a CollectionUpdater, which works through the callbacks:
 * GetTable and HasEntityWithId say what should show, Factory supplies the view, Update shows it
 * and Dispose resets it. The subclasses choose the table, the condition and the links. Views are
 * cached by drop-team member and outlive a reset, and FactionFx remembers whether its effect was
 * already spawned.
 */
using Client.View.Updating;
using Common.ECS;
using Engine;
using Tharn.Common.Logger;
using Tharn.Content;
using Tharn.Sim;
using Tharn.Sim.Systems;

namespace Client.Battle;

/// <summary>
/// Shows one mechanic of the factions on each creature for which its table has an active row. What a creature shows belongs to its place in
/// the drop team, and is used again whenever it comes back.
/// </summary>
public abstract class FactionEffectUpdaterBase<T>(IFxSpawnPlaceCollection spawnPlaces, IFxPool fxPool, IFxProvider fxProvider)
    : IUpdateImplementer<T>, IDisposable
{
    private readonly CollectionUpdater<T> _collectionUpdater = new(16);
    /// <summary>
    /// Entries are never removed here: a view that was reset is handed out again with its spawn
    /// flag cleared.
    /// </summary>
    private readonly Dictionary<uint, T> _dropTeamCache = [];

    /// <summary>
    /// Null until the first PostUpdate, so code that may run earlier, such as Prepare, has to take
    /// the state as a parameter.
    /// </summary>
    protected GameState State { get; private set; } = null!;

    protected uint ClientId { get; private set; }

    public void Prepare(GameState state)
    {
        // Fills the cache ahead of time, so prefabs are looked up now and not when an effect first
        // shows.
        foreach (var (memberId, _) in state.RuleBook.DropTeamMember) GetViewElement(state, memberId);
    }

    public void PostUpdate(GameState state, uint clientId)
    {
        (State, ClientId) = (state, clientId);
        _collectionUpdater.ProcessUpdate(this);
    }

    public void Dispose() => _collectionUpdater.Dispose(this);

    public abstract ITable? GetTable();

    public virtual CreationResult<T> Factory(uint entityId, int entityIndex) => GetViewElement(entityId);

    public abstract void Update(uint entityId, int entityIndex, T view);

    public abstract void Dispose(uint entityId, T view);

    /// <summary>
    /// Decides whether a row counts as present; a row that exists but is inactive should answer
    /// false.
    /// </summary>
    public abstract bool HasEntityWithId(uint entityId, int entityIndex);

    /// <summary>Settings without any link where the creature has none.</summary>
    protected abstract T CreateViewElement(FactionFxSettings settings);

    /// <summary>
    /// An entity without an avatar falls back to member 0, and all such entities share that one
    /// view.
    /// </summary>
    protected T GetViewElement(uint entityId) => GetViewElement(State, State.WorldState.Avatar[entityId]?.SelectedDropTeamMemberId ?? 0);

    protected FactionFx GetFxData(FxLink link)
    {
        // An empty link is normal and yields an effect that never spawns; only a named prefab that
        // can't be found is an error.
        var prefab = link.IsEmpty ? null : fxProvider.Find<EffectFxBehavior>(link.PrefabName);
        if (prefab is null && !link.IsEmpty) Log.Error("Prefab is missing EffectFxBehavior component. Name: " + link.PrefabName);
        return new FactionFx(prefab, link.BoneName ?? "");
    }

    protected void Show(FactionFx fx, uint entityId, bool isTemporary = false)
    {
        fx.TrySpawnOnce(entityId, spawnPlaces, fxPool, isTemporary);
        // Set again on every update, because visibility can change long after the effect was
        // spawned.
        fx.SetVisibility(AvatarHelpers.IsVisibleByEnemy(State, ClientId, entityId));
    }

    protected void Reset(FactionFx fx) => fx.Reset(fxPool);

    private T GetViewElement(GameState state, uint memberId)
    {
        if (_dropTeamCache.TryGetValue(memberId, out var element)) return element;
        var member = state.RuleBook.DropTeamMember[memberId];
        var settings = fxProvider.GetFactionFx(member?.TharnDbId ?? 0);
        if (settings is null) Log.Error($"FactonFx is missing for {member?.TharnBalancePrefix} (DbId: {member?.TharnDbId})");
        // The empty fallback is cached as well, so missing settings are logged once for each
        // member.
        _dropTeamCache.Add(memberId, element = CreateViewElement(settings ?? new FactionFxSettings()));
        return element;
    }
}

/// <summary>One effect of a faction on one creature: spawned once until it is reset.</summary>
public sealed class FactionFx(EffectFxBehavior? prefab, string boneName)
{
    /// <summary>
    /// Stays null for a temporary effect, which SetVisibility and Reset therefore leave alone.
    /// </summary>
    private EffectFxBehavior? _fx;
    /// <summary>
    /// Means that the attempt is settled, not that an effect exists: it is also true after a
    /// temporary one or when no place was found.
    /// </summary>
    private bool _isFxSpawned;

    public void TrySpawnOnce(uint entityId, IFxSpawnPlaceCollection spawnPlaces, IFxPool pool, bool isTemporary)
    {
        if (_isFxSpawned || prefab is null) return;
        var state = spawnPlaces.TryGet(entityId, out var place);
        // Leaves the flag unset, so the next update tries again once the creature has loaded.
        if (state == SpawnPlaceState.Loading) return;
        _isFxSpawned = true;
        // The flag is already set, so there is no further try until Reset.
        if (state == SpawnPlaceState.NotFound) return;
        var fx = pool.Get(prefab);
        fx.Spawn(place!, boneName);
        if (isTemporary) pool.DeferredReturn(fx);
        else _fx = fx;
    }

    public void SetVisibility(bool isVisible)
    {
        if (_fx.IsAlive()) _fx.SetVisibility(isVisible);
    }

    public void Reset(IFxPool pool)
    {
        if (_isFxSpawned && _fx.IsAlive())
        {
            // An effect with a delay is stopped and goes back to the pool later, so that it can
            // fade; the others go back at once.
            if (_fx.DestroyDelayS > 0)
            {
                _fx.Stop();
                pool.DeferredReturn(_fx);
            }
            else
            {
                pool.Return(_fx);
            }
        }

        (_fx, _isFxSpawned) = (null, false);
    }
}

/// <summary>
/// The row index passed to the callbacks belongs to the table from GetTable, so CmpAt must read
/// that same table.
/// </summary>
public sealed class RageEffectUpdater(IFxSpawnPlaceCollection spawnPlaces, IFxPool fxPool, IFxProvider fxProvider)
    : FactionEffectUpdaterBase<FactionFx>(spawnPlaces, fxPool, fxProvider)
{
    public override ITable GetTable() => State.WorldState.Rage;

    public override bool HasEntityWithId(uint entityId, int entityIndex) => State.WorldState.Rage.CmpAt(entityIndex).IsActive;

    public override void Update(uint entityId, int entityIndex, FactionFx view) => Show(view, entityId);

    public override void Dispose(uint entityId, FactionFx view) => Reset(view);

    protected override FactionFx CreateViewElement(FactionFxSettings settings) => GetFxData(settings.Rage);
}

public sealed class RegenEffectUpdater(IFxSpawnPlaceCollection spawnPlaces, IFxPool fxPool, IFxProvider fxProvider)
    : FactionEffectUpdaterBase<FactionFx>(spawnPlaces, fxPool, fxProvider)
{
    public override ITable GetTable() => State.WorldState.HealthRegen;

    /// <summary>
    /// Active regeneration shows only while there is something to heal: at 80 of 100 it shows, at
    /// 100 of 100 the effect is reset.
    /// </summary>
    public override bool HasEntityWithId(uint entityId, int entityIndex) =>
        State.WorldState.HealthRegen.CmpAt(entityIndex).IsActive && State.WorldState.Avatar[entityId] is not null
        && State.WorldState.Health[entityId] is { } health && health.CurrentHealth < health.MaxHealth;

    public override void Update(uint entityId, int entityIndex, FactionFx view) => Show(view, entityId);

    public override void Dispose(uint entityId, FactionFx view) => Reset(view);

    protected override FactionFx CreateViewElement(FactionFxSettings settings) => GetFxData(settings.HealthRegen);
}

/// <summary>A mark shows on the marked and on the one who marks; nobody sees the latter on himself.</summary>
public sealed class MarkEffectUpdater(IFxSpawnPlaceCollection spawnPlaces, IFxPool fxPool, IFxProvider fxProvider)
    : FactionEffectUpdaterBase<MarkEffectUpdater.MarkData>(spawnPlaces, fxPool, fxProvider)
{
    public override ITable GetTable() => State.WorldState.MarkOwner;

    public override bool HasEntityWithId(uint entityId, int entityIndex) => State.WorldState.MarkOwner.CmpAt(entityIndex).IsActive;

    /// <summary>
    /// Joins the views of two creatures. If 7 marks 9, the target and application effects come from
    /// 9's view and the source effect from 7's. The copy still refers to the cached FactionFx
    /// objects, so their spawn flags are shared with the cache.
    /// </summary>
    public override CreationResult<MarkData> Factory(uint entityId, int entityIndex)
    {
        var target = GetViewElement(State.WorldState.MarkOwner.CmpAt(entityIndex).TargetId);
        return target with { MarkSourceFx = GetViewElement(entityId).MarkSourceFx };
    }

    public override void Update(uint entityId, int entityIndex, MarkData view)
    {
        var targetId = State.WorldState.MarkOwner.CmpAt(entityIndex).TargetId;
        // Plays once for each mark: the pool takes the effect back by itself, but the flag blocks
        // another until Dispose resets it.
        Show(view.MarkApplicationFx, targetId, isTemporary: true);
        Show(view.MarkTargetFx, targetId);
        if (entityId != ClientId) Show(view.MarkSourceFx, entityId);
    }

    public override void Dispose(uint entityId, MarkData view)
    {
        Reset(view.MarkSourceFx);
        Reset(view.MarkTargetFx);
        // Has no effect object to return, but clears the flag so that the next mark plays it
        // again.
        Reset(view.MarkApplicationFx);
    }

    protected override MarkData CreateViewElement(FactionFxSettings settings) =>
        new(GetFxData(settings.MarkSource), GetFxData(settings.MarkTarget), GetFxData(settings.MarkApplication));

    public readonly record struct MarkData(FactionFx MarkSourceFx, FactionFx MarkTargetFx, FactionFx MarkApplicationFx);
}
