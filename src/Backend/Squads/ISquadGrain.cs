namespace Backend.Squads;

/// <summary>A player as their squad knows them.</summary>
/// <param name="Snapshot">Encoded, without what is nobody else's business.</param>
[GenerateSerializer, Immutable]
public sealed record SquadPlayer([property: Id(0)] byte[] Snapshot, [property: Id(1)] int Version);

/// <summary>Players who look for matches together.</summary>
public interface ISquadGrain : IGrainWithStringKey
{
    /// <summary>False if the id is taken.</summary>
    Task<bool> Create(string playerId, string lobby);

    /// <summary>Takes an encoded squad Request of a player, and gives the Response. What the rules forbid is a Response too.</summary>
    /// <param name="player">Given by whoever joins.</param>
    Task<byte[]> Answer(string playerId, byte[] request, SquadPlayer? player);
}
