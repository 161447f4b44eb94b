using Engine;
using Nexarch.Common.Threading;

namespace Session.Results;

/// <summary>Shows a future of the backend framework as a result that frame code polls. It takes the future's one callback.</summary>
public sealed class FutureAdapter<T> : IAsyncResult<T>
{
    private volatile int _type;

    public FutureAdapter(Future<T> future) => future.OnComplete(Execute.OnLastThread, result =>
    {
        // The type last: whoever sees it sees the value too.
        if (result.IsFail)
        {
            Exception = result.Error;
            _type = (int)AsyncResultType.Error;
        }
        else
        {
            Result = result.Value;
            _type = (int)AsyncResultType.Complete;
        }
    });

    public AsyncResultType AsyncResultType => (AsyncResultType)_type;

    public T? Result { get; private set; }

    public Exception? Exception { get; private set; }
}
