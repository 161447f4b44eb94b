using Client.View;
using Common.ECS;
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
    private readonly Dictionary<uint, T> _dropTeamCache = [];

    protected GameState State { get; private set; } = null!;

    protected uint ClientId { get; private set; }

    public void Prepare(GameState state)
    {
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

    public abstract bool HasEntityWithId(uint entityId, int entityIndex);

    /// <summary>Settings without any link where the creature has none.</summary>
    protected abstract T CreateViewElement(FactionFxSettings settings);

    protected T GetViewElement(uint entityId) => GetViewElement(State, State.WorldState.Avatar[entityId]?.SelectedDropTeamMemberId ?? 0);

    protected FactionFx GetFxData(FxLink link)
    {
        var prefab = link.IsEmpty ? null : fxProvider.Find<EffectFxBehavior>(link.PrefabName);
        if (prefab is null && !link.IsEmpty) Log.Error("Prefab is missing EffectFxBehavior component. Name: " + link.PrefabName);
        return new FactionFx(prefab, link.BoneName ?? "");
    }

    protected void Show(FactionFx fx, uint entityId, bool isTemporary = false)
    {
        fx.TrySpawnOnce(entityId, spawnPlaces, fxPool, isTemporary);
        fx.SetVisibility(AvatarHelpers.IsVisibleByEnemy(State, ClientId, entityId));
    }

    protected void Reset(FactionFx fx) => fx.Reset(fxPool);

    private T GetViewElement(GameState state, uint memberId)
    {
        if (_dropTeamCache.TryGetValue(memberId, out var element)) return element;
        var member = state.RuleBook.DropTeamMember[memberId];
        var settings = fxProvider.GetFactionFx(member?.TharnDbId ?? 0);
        if (settings is null) Log.Error($"FactonFx is missing for {member?.TharnBalancePrefix} (DbId: {member?.TharnDbId})");
        _dropTeamCache.Add(memberId, element = CreateViewElement(settings ?? new FactionFxSettings()));
        return element;
    }
}
