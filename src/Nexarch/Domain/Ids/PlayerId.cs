using Nexarch.Common.Logging;

namespace Nexarch.Domain.Model.Players;

/// <summary>A player. Trailing white space is cut off, letter case is kept.</summary>
public sealed class PlayerId(string id) : StringId<PlayerId>(id?.TrimEnd()!, lowerCase: false), ILoggable
{
    public LogPair ToLogPair() => new("player_id", Value);
}
