using Nexarch.Common.Logging;

namespace Nexarch.Domain.Model.Matchmaking;

/// <summary>A matchmaking ticket; letter case counts.</summary>
public sealed class TicketId(string id) : StringId<TicketId>(id, lowerCase: false), ILoggable
{
    public LogPair ToLogPair() => new("ticket_id", Value);
}
