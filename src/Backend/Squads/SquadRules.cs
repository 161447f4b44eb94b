using Nexarch.Matchmaking.Model.Squads;
using Nexarch.Persistence.Sql;

namespace Backend.Squads;

/// <summary>The rules for squads, as the catalog has them now.</summary>
public sealed class SquadRules(BackendSettings settings, SqlStorage storage)
{
    public SquadSettings Current => settings.Game.Squads?.Get(storage.Catalog.GetLatest()) ?? new SquadSettings();
}
