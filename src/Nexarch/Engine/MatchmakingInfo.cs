using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Domain.Model.Players;

namespace Nexarch.Sandbox;

/// <summary>A player as the matchmaker sees them.</summary>
public sealed record MatchmakingInfo(PlayerSnapshot Player, PlayerDataVersion PlayerVersion, IReadonlyBundle Data);

/// <summary>Computes what the matchmaker matches players by.</summary>
public interface IMatchmakingInfoProvider
{
    IReadonlyBundle GetMatchmakingInfo(IOperationContext context, ICatalog catalog, PlayerSnapshot player);
}
