using VX.Common.Collections;

namespace VX.Common.Collections
{
    /// <summary>
    /// A list that tells when it was added to or removed from. Sorting and assigning by index tell nothing, so that a handler may
    /// sort.
    /// </summary>
    public class ObservableList<T> : List<T>
    {
        public event Action? ListModified;

        public bool ListModifiedEventEnabled { get; set; } = true;

        public new void Add(T item)
        {
            base.Add(item);
            OnListModified();
        }

        public new bool Remove(T item)
        {
            var removed = base.Remove(item);
            OnListModified();
            return removed;
        }

        public new void RemoveAt(int index)
        {
            base.RemoveAt(index);
            OnListModified();
        }

        public new void Insert(int index, T item)
        {
            base.Insert(index, item);
            OnListModified();
        }

        public new void AddRange(IEnumerable<T> items)
        {
            base.AddRange(items);
            OnListModified();
        }

        public new void InsertRange(int index, IEnumerable<T> items)
        {
            base.InsertRange(index, items);
            OnListModified();
        }

        public new void Clear()
        {
            base.Clear();
            OnListModified();
        }

        public virtual void OnListModified()
        {
            if (ListModifiedEventEnabled) ListModified?.Invoke();
        }
    }
}

namespace VX.Common.Extensions
{
    public static class ObservableListExtensions
    {
        /// <summary>Keeps the list quiet until the scope ends, which tells once.</summary>
        public static IDisposable BatchOperation<T>(this ObservableList<T> list) => new ObservableListBatchOperation<T>(list);

        private sealed class ObservableListBatchOperation<T> : IDisposable
        {
            private readonly ObservableList<T> _observableList;

            public ObservableListBatchOperation(ObservableList<T> observableList)
            {
                _observableList = observableList;
                observableList.ListModifiedEventEnabled = false;
            }

            public void Dispose()
            {
                _observableList.ListModifiedEventEnabled = true;
                _observableList.OnListModified();
            }
        }
    }
}
