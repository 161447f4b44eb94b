using Common.ECS;
using Tharn.Sim;

namespace Client.View;

/// <summary>
/// The plain form of <see cref="CollectionUpdater{T}"/> for short tables: one behaviour for each row, in the order in which the
/// rows came.
/// </summary>
public sealed class EntityCache<TBehaviour, TData>(
    Func<uint, TData, GameState?, TBehaviour> factory, Action<uint, TBehaviour, TData, GameState?> updater) : IDisposable
    where TBehaviour : IDisposable
    where TData : class, IComponent, new()
{
    private readonly List<(uint Id, TBehaviour Behaviour)> _entities = [];

    public void Process(Table<TData> table, GameState? state)
    {
        for (var index = 0; index < _entities.Count;)
        {
            if (table[_entities[index].Id] is not null)
            {
                index++;
                continue;
            }

            _entities[index].Behaviour.Dispose();
            _entities.RemoveAt(index);
        }

        for (var row = 0; row < table.Count; row++)
        {
            var id = table.IdAt(row);
            if (!Has(id)) _entities.Add((id, factory(id, table.CmpAt(row), state)));
        }

        foreach (var (id, behaviour) in _entities) updater(id, behaviour, table[id]!, state);
    }

    public void Dispose()
    {
        foreach (var (_, behaviour) in _entities) behaviour.Dispose();
        _entities.Clear();
    }

    private bool Has(uint id)
    {
        foreach (var entity in _entities)
        {
            if (entity.Id == id) return true;
        }

        return false;
    }
}
