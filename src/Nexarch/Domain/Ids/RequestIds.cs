using Nexarch.Common.Logging;
using Nexarch.Domain.Model;

namespace Nexarch.Infrastructure;

/// <summary>One request to the backend.</summary>
public sealed class RequestId(string id) : StringId<RequestId>(id), ILoggable
{
    public static RequestId Generate() => new(Guid.NewGuid().ToString("N"));

    public LogPair ToLogPair() => new("request_id", Value);
}

/// <summary>One stored transaction.</summary>
public sealed class TransactionId(string id) : StringId<TransactionId>(id), ILoggable
{
    public static TransactionId Generate() => new(Guid.NewGuid().ToString("N"));

    /// <summary>The transaction that records a finished game carries the game's id, so that it is stored once.</summary>
    public static TransactionId For(GameId gameId) => new(gameId.Value);

    public LogPair ToLogPair() => new("tx", Value);
}
