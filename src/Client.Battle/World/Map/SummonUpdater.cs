/*
 * Gives each row of the summon table a pooled body, updates it, and lets it play out its death
 * before it goes back to its pool. Update stores the state and then runs the collection updater,
 * which calls back into the interface methods here. Bodies of ended summons wait in a delayed
 * queue, which returns them to the pool of their type. Templates load asynchronously, so a type
 * has no body to give until its pool is ready.
 */
using Client.View;
using Common.ECS;
using Engine;
using Tharn.Common;
using Tharn.Content;
using Tharn.Sim;
using Tharn.Sim.Physics.Objects;

namespace Client.Battle;

/// <summary>Shows what abilities called into the fight, and its end after that.</summary>
public sealed class SummonUpdater : IUpdateImplementer<SummonUpdater.SummonData>, IDisposable
{
    private const int PoolSize = 10;

    private readonly Func<SummonType, Task<SceneObject?>> _loadTemplate;
    /// <summary>
    /// Indexed by the numeric value of SummonType, so those values have to run from 0 without gaps.
    /// A slot stays null until its type is first asked for.
    /// </summary>
    private readonly AsyncComponentPool<SummonBody>?[] _summonPools =
        new AsyncComponentPool<SummonBody>?[Enum.GetValues<SummonType>().Length];
    private readonly CollectionUpdater<SummonData> _collectionUpdater = new(32);
    private readonly DelayedQueue<SummonData> _disposeQueue;
    /// <summary>
    /// Set by Update before the collection updater runs, since the callbacks read it and get no
    /// state of their own.
    /// </summary>
    private GameState _state = null!;
    private uint _clientId;

    public SummonUpdater(ITharnDb tharnDb, IResourceProvider resourceProvider, SceneObject referrer, ITime time)
        : this(type => LoadTemplate(tharnDb, resourceProvider, referrer, type), time)
    {
    }

    /// <param name="loadTemplate">Brings the shown body of a kind of summon.</param>
    /// <param name="time">Real time ends them.</param>
    public SummonUpdater(Func<SummonType, Task<SceneObject?>> loadTemplate, ITime time)
    {
        _loadTemplate = loadTemplate;
        _disposeQueue = new DelayedQueue<SummonData>(time, ReturnToPool, 10, 1, 8);
    }

    /// <summary>Makes a body for each summon that the rule book knows, as far as a pool holds.</summary>
    public void Preload(GameState gameState)
    {
        var bodies = new List<SummonData>();
        foreach (var (_, rules) in gameState.RuleBook.SummonRules)
        {
            // The size check comes first, so nothing is taken once the list is full. Even a Take
            // that gives null has begun loading that type's template.
            if (bodies.Count < PoolSize && Take(rules.SummonType) is { } body) bodies.Add(new SummonData(body, (int)rules.SummonType));
        }

        // Returned only after all are taken; given back at once, the same body could serve the
        // next rule and fewer would be made.
        bodies.ForEach(ReturnToPool);
    }

    public void Update(GameState gameState, uint clientId)
    {
        (_state, _clientId) = (gameState, clientId);
        _collectionUpdater.ProcessUpdate(this);
        _disposeQueue.Update();
    }

    public void Dispose()
    {
        _collectionUpdater.Dispose(this);
        _disposeQueue.Dispose();
        // The pools go last, because the queue hands its bodies back to them through ReturnToPool.
        foreach (var pool in _summonPools) pool?.Dispose();
        Array.Clear(_summonPools);
    }

    ITable IUpdateImplementer<SummonData>.GetTable() => _state.WorldState.Summon;

    CreationResult<SummonData> IUpdateImplementer<SummonData>.Factory(uint entityId, int entityIndex)
    {
        var summon = _state.WorldState.Summon.CmpAt(entityIndex);
        if (_state.RuleBook.SummonRules[summon.RulesId] is not { } rules) return CreationResult<SummonData>.None;
        // No body yet, as the template may still be loading.
        if (Take(rules.SummonType) is not { } body) return CreationResult<SummonData>.None;
        body.InitView(_state, _clientId, entityId, summon);
        // Shown only after InitView, so a reused body does not appear with the state of its last
        // summon.
        body.SceneObject.Active = true;
        return new SummonData(body, (int)rules.SummonType);
    }

    void IUpdateImplementer<SummonData>.Update(uint entityId, int entityIndex, SummonData view) => view.Body.UpdateView(_state, entityId);

    void IUpdateImplementer<SummonData>.Dispose(uint entityId, SummonData view)
    {
        view.Body.KillView();
        // The body stays out of its pool for DeathDuration, so that its end can be seen before
        // another summon takes it.
        _disposeQueue.Add(view, view.Body.DeathDuration);
    }

    bool IUpdateImplementer<SummonData>.HasEntityWithId(uint entityId, int entityIndex) => true;

    private static Task<SceneObject?> LoadTemplate(
        ITharnDb tharnDb, IResourceProvider resourceProvider, SceneObject referrer, SummonType type)
    {
        // Without settings or a prefab name there is nothing to load, and the template is null.
        var loading = tharnDb.GetSummonSettings(type) is { RenderPrefabName: { Length: > 0 } name }
            ? resourceProvider.GetPrefabAsync(name, referrer)
            : null;
        // A load that has already ended gives a finished task at once; only one in progress is
        // polled, every 20 milliseconds.
        return loading is null ? Task.FromResult<SceneObject?>(null)
            : loading.AsyncResultType != AsyncResultType.InProgress ? Task.FromResult(loading.Result)
            : Wait(loading);

        static async Task<SceneObject?> Wait(IAsyncResult<SceneObject> loading)
        {
            while (loading.AsyncResultType == AsyncResultType.InProgress) await Task.Delay(20);
            return loading.Result;
        }
    }

    /// <summary>Null while its template is on the way.</summary>
    private SummonBody? Take(SummonType type)
    {
        // The first request for a type creates its pool and starts the load; later ones find the
        // same pool and do not load again.
        var pool = _summonPools[(int)type] ??= new AsyncComponentPool<SummonBody>(_loadTemplate(type), PoolSize, false, null);
        return pool.IsReady ? pool.Get() : null;
    }

    /// <summary>
    /// The slot is null once Dispose has cleared the array, and the body is then not returned.
    /// </summary>
    private void ReturnToPool(SummonData summon) => _summonPools[summon.PoolIndex]?.Return(summon.Body);

    /// <param name="Body">What is seen.</param>
    /// <param name="PoolIndex">The kind of summon whose pool it goes back to.</param>
    public readonly record struct SummonData(SummonBody Body, int PoolIndex);
}
