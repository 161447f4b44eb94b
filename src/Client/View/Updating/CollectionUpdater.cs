using Tharn.Common.Logger;

namespace Client.View;

/// <summary>
/// Keeps one view element for each row of a table, for whatever has to look like the world state: health bars, markers, effects.
/// Its owner implements <see cref="IUpdateImplementer{T}"/> and passes itself each frame.
/// </summary>
public sealed class CollectionUpdater<T>(int capacity) : ICollectionUpdater<T>
{
    // Two sorted arrays side by side: one pass over them and the table's sorted ids finds everything that came, stayed or went.
    private uint[] _entities = new uint[capacity];
    private (T? View, int Life)[] _views = new (T?, int)[capacity];
    private int _count;

    public int Count => _count;

    public void ProcessUpdate(IUpdateImplementer<T> implementer)
    {
        if (implementer.GetTable() is not { } table) return;
        var rows = table.Count;
        var (view, row) = (0, 0);
        while (row < rows && view < _count)
        {
            var id = table.IdAt(row);
            while (view < _count && (_entities[view] < id || IsOver(view, id, row))) DeleteEntity(implementer, view);
            if (view == _count) break;
            if (implementer.HasEntityWithId(id, row))
            {
                if (_entities[view] == id) implementer.Update(id, row, _views[view++].View!);
                else if (AddNewEntity(implementer, view, id, row)) view++;
            }

            row++;
        }

        if (view < _count)
        {
            for (var index = view; index < _count; index++) DisposeEntity(implementer, index);
            _count = view;
            return;
        }

        for (; row < rows; row++)
        {
            var id = table.IdAt(row);
            if (implementer.HasEntityWithId(id, row) && AddNewEntity(implementer, view, id, row)) view++;
        }

        bool IsOver(int index, uint id, int at) => _entities[index] == id && _views[index].Life != implementer.GetLife(id, at);
    }

    public void Dispose(IUpdateImplementer<T> implementer)
    {
        for (var index = 0; index < _count; index++) DisposeEntity(implementer, index);
        _count = 0;
    }

    public T? GetById(uint entityId)
    {
        var index = Array.BinarySearch(_entities, 0, _count, entityId);
        if (index >= 0) return _views[index].View;
        Log.Warning("wrong entity id in collection updated");
        return default;
    }

    private bool AddNewEntity(IUpdateImplementer<T> implementer, int viewIndex, uint entityId, int entityIndex)
    {
        if (!implementer.HasEntityWithId(entityId, entityIndex)) return false;
        var creation = implementer.Factory(entityId, entityIndex);
        if (!creation.IsCreated) return false;
        if (_count == _entities.Length)
        {
            var larger = (int)Math.Max(_count * 1.5f, _count + 20);
            Array.Resize(ref _entities, larger);
            Array.Resize(ref _views, larger);
        }

        Array.Copy(_entities, viewIndex, _entities, viewIndex + 1, _count - viewIndex);
        Array.Copy(_views, viewIndex, _views, viewIndex + 1, _count - viewIndex);
        _entities[viewIndex] = entityId;
        _views[viewIndex] = (creation.Result, implementer.GetLife(entityId, entityIndex));
        _count++;
        implementer.Update(entityId, entityIndex, creation.Result!);
        return true;
    }

    private void DeleteEntity(IUpdateImplementer<T> implementer, int viewIndex)
    {
        implementer.Dispose(_entities[viewIndex], _views[viewIndex].View!);
        _count--;
        Array.Copy(_entities, viewIndex + 1, _entities, viewIndex, _count - viewIndex);
        Array.Copy(_views, viewIndex + 1, _views, viewIndex, _count - viewIndex);
        (_entities[_count], _views[_count]) = (0, default);
    }

    private void DisposeEntity(IUpdateImplementer<T> implementer, int index)
    {
        implementer.Dispose(_entities[index], _views[index].View!);
        (_entities[index], _views[index]) = (0, default);
    }
}
