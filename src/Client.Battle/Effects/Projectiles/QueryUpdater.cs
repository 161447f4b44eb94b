using Tharn.Common.Projectiles.Ecs;
using Tharn.Sim;

namespace Client.Battle;

/// <summary>
/// Keeps one piece of view data for each projectile of a query: what <c>CollectionUpdater</c> does for tables of the world state.
/// </summary>
public abstract class QueryUpdaterBase<TViewData>(int capacity) : IDisposable
    where TViewData : class
{
    private Entity[] _entities = new Entity[capacity];
    private TViewData?[] _data = new TViewData?[capacity];
    private IEntityQuery? _query;

    public int Count { get; private set; }

    public void Update(GameState gs)
    {
        if (gs.Projectiles is not { } world) return;
        if (_query is null || _query.WorldId != world.SequenceNumber)
        {
            _query = world.CreateQuery(_entities.Length);
            InitQuery(_query);
        }

        _query.Update();
        Prepare(_query);
        Merge(gs, _query.GetEntities());
    }

    public void Dispose()
    {
        for (var index = 0; index < Count; index++) Destroy(_data[index]);
        Array.Clear(_data);
        Count = 0;
    }

    protected abstract void InitQuery(IEntityQuery query);

    /// <summary>Fetches the components of the query's result.</summary>
    protected abstract void Prepare(IEntityQuery query);

    protected abstract TViewData? Create(GameState gs, Entity entity, int index);

    protected abstract void Update(GameState gs, Entity entity, int index, TViewData? data);

    protected abstract void Destroy(TViewData? data);

    /// <summary>Both lists ascend, so one pass finds who came, stayed and left.</summary>
    private void Merge(GameState gs, EntitySegment entities)
    {
        for (var index = 0; index < entities.Count; index++)
        {
            var entity = entities[index];
            while (index < Count && _entities[index] < entity) RemoveAt(index);
            if (index < Count && _entities[index] == entity) Update(gs, entity, index, _data[index]);
            else Insert(index, entity, Create(gs, entity, index));
        }

        for (var index = entities.Count; index < Count; index++)
        {
            Destroy(_data[index]);
            _data[index] = null;
        }

        Count = Math.Min(Count, entities.Count);
    }

    private void RemoveAt(int index)
    {
        Destroy(_data[index]);
        Count--;
        Array.Copy(_entities, index + 1, _entities, index, Count - index);
        Array.Copy(_data, index + 1, _data, index, Count - index);
        _data[Count] = null;
    }

    private void Insert(int index, Entity entity, TViewData? data)
    {
        if (Count == _entities.Length)
        {
            var larger = (int)MathF.Max(Count * 1.5f, Count + 20);
            Array.Resize(ref _entities, larger);
            Array.Resize(ref _data, larger);
        }

        Array.Copy(_entities, index, _entities, index + 1, Count - index);
        Array.Copy(_data, index, _data, index + 1, Count - index);
        (_entities[index], _data[index]) = (entity, data);
        Count++;
    }
}

/// <summary>For views that need one component of each projectile.</summary>
public sealed class QueryUpdater<TViewData, TComponent>(IQueryView<TViewData, TComponent> view, int capacity)
    : QueryUpdaterBase<TViewData>(capacity)
    where TViewData : class
    where TComponent : struct, IComponentData
{
    private TableSegment<TComponent> _components;

    protected override void InitQuery(IEntityQuery query)
    {
        query.Include<TComponent>();
        view.InitQuery(query);
    }

    protected override void Prepare(IEntityQuery query) => _components = query.GetComponents<TComponent>();

    protected override TViewData? Create(GameState gs, Entity entity, int index) => view.Create(gs, entity, _components[index]);

    protected override void Update(GameState gs, Entity entity, int index, TViewData? data) =>
        view.Update(gs, entity, _components[index], data);

    protected override void Destroy(TViewData? data) => view.Destroy(data);
}

/// <summary>For views that need two.</summary>
public sealed class QueryUpdater<TViewData, TComponent1, TComponent2>(IQueryView<TViewData, TComponent1, TComponent2> view, int capacity)
    : QueryUpdaterBase<TViewData>(capacity)
    where TViewData : class
    where TComponent1 : struct, IComponentData
    where TComponent2 : struct, IComponentData
{
    private TableSegment<TComponent1> _components1;
    private TableSegment<TComponent2> _components2;

    protected override void InitQuery(IEntityQuery query)
    {
        query.Include<TComponent1>();
        query.Include<TComponent2>();
        view.InitQuery(query);
    }

    protected override void Prepare(IEntityQuery query) =>
        (_components1, _components2) = (query.GetComponents<TComponent1>(), query.GetComponents<TComponent2>());

    protected override TViewData? Create(GameState gs, Entity entity, int index) =>
        view.Create(gs, entity, _components1[index], _components2[index]);

    protected override void Update(GameState gs, Entity entity, int index, TViewData? data) =>
        view.Update(gs, entity, _components1[index], _components2[index], data);

    protected override void Destroy(TViewData? data) => view.Destroy(data);
}

/// <summary>For views that need three; none does yet.</summary>
public sealed class QueryUpdater<TViewData, TComponent1, TComponent2, TComponent3>(
    IQueryView<TViewData, TComponent1, TComponent2, TComponent3> view, int capacity) : QueryUpdaterBase<TViewData>(capacity)
    where TViewData : class
    where TComponent1 : struct, IComponentData
    where TComponent2 : struct, IComponentData
    where TComponent3 : struct, IComponentData
{
    private TableSegment<TComponent1> _components1;
    private TableSegment<TComponent2> _components2;
    private TableSegment<TComponent3> _components3;

    protected override void InitQuery(IEntityQuery query)
    {
        query.Include<TComponent1>();
        query.Include<TComponent2>();
        query.Include<TComponent3>();
        view.InitQuery(query);
    }

    protected override void Prepare(IEntityQuery query) => (_components1, _components2, _components3) =
        (query.GetComponents<TComponent1>(), query.GetComponents<TComponent2>(), query.GetComponents<TComponent3>());

    protected override TViewData? Create(GameState gs, Entity entity, int index) =>
        view.Create(gs, entity, _components1[index], _components2[index], _components3[index]);

    protected override void Update(GameState gs, Entity entity, int index, TViewData? data) =>
        view.Update(gs, entity, _components1[index], _components2[index], _components3[index], data);

    protected override void Destroy(TViewData? data) => view.Destroy(data);
}
