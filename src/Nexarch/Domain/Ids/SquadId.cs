using Nexarch.Common.Logging;

namespace Nexarch.Domain.Model.Squads;

/// <summary>A squad of players.</summary>
public sealed class SquadId(string id) : StringId<SquadId>(id), ILoggable
{
    public static SquadId ValueOf(string text) => new(text);

    public LogPair ToLogPair() => new("squad_id", Value);
}
