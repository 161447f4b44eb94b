using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Bundles;
using Tharn.Meta;
using Tharn.Sim;

namespace Tharn.Net;

/// <summary>A match that the client runs by itself.</summary>
/// <param name="MapId">The map's meta id.</param>
/// <param name="PlayerId">Which member of the teams sits at this machine.</param>
public sealed record LocalGame(string GameId, string MapId, string PlayerId)
{
    /// <summary>How the others see the player; empty for his id.</summary>
    public string PlayerName { get; init; } = "";

    public IReadOnlyList<Team> Teams { get; init; } = [];

    /// <summary>Null for the content's own.</summary>
    public TharnCatalog? Catalog { get; init; }

    /// <summary>What the matchmaking says of the match.</summary>
    public IReadonlyBundle Attributes { get; init; } = ReadonlyBundle.Empty;

    public bool RestartOnFinish { get; init; }
}

/// <summary>Puts a local match together, one step a frame.</summary>
public interface IGameInstanceFactory
{
    GameInstanceBuilder CreateSequential(LocalGame game, GameState.GameStatePools pools);
}
