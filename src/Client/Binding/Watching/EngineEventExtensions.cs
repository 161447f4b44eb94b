using Engine;

namespace ReactiveBindings;

/// <summary>Listens to the events of controls with a token, so that it ends like everything else here.</summary>
public static class EngineEventExtensions
{
    public static IDisposable Subscribe(this AuthoredEvent source, Action listener)
    {
        source.AddListener(listener);
        return new Token(() => source.RemoveListener(listener));
    }

    public static IDisposable Subscribe<T>(this AuthoredEvent<T> source, Action<T> listener)
    {
        source.AddListener(listener);
        return new Token(() => source.RemoveListener(listener));
    }

    private sealed class Token(Action end) : IDisposable
    {
        private Action? _end = end;

        public void Dispose()
        {
            var ended = _end;
            _end = null;
            ended?.Invoke();
        }
    }
}
