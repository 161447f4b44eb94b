using Nexarch.Common;

namespace Nexarch.Infrastructure.Events;

/// <summary>
/// Base of the unions: the same code reads a stored snapshot and a player that is being changed. Changes need the live side.
/// </summary>
public abstract class AggregateUnion<TSnapshot, TLive>(Either<TSnapshot, TLive> held, string readonlyMessage)
{
    public bool IsReadonly => held.IsLeft;

    protected TSnapshot Snapshot => held.LeftValue;

    protected TLive Live => held.RightValue;

    protected TLive Mutable => held.IsRight ? held.RightValue : throw new NexarchException(readonlyMessage);
}
