using Engine;
using IAsyncResult = Engine.IAsyncResult;

namespace Client.Creatures;

/// <summary>Several loads that are waited for as one.</summary>
public sealed class ResourceContainer(params IAsyncResult[] asyncResults) : IAsyncResult
{
    /// <summary>One failure makes the whole a failure, even while others still load.</summary>
    public AsyncResultType AsyncResultType
    {
        get
        {
            var isComplete = true;
            foreach (var part in asyncResults)
            {
                if (part.AsyncResultType == AsyncResultType.Error) return AsyncResultType.Error;
                isComplete &= part.AsyncResultType == AsyncResultType.Complete;
            }

            return isComplete ? AsyncResultType.Complete : AsyncResultType.InProgress;
        }
    }

    /// <summary>That of the first load that has one.</summary>
    public Exception? Exception => Array.Find(asyncResults, part => part.Exception is not null)?.Exception;
}
