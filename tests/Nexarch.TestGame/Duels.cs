using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Domain.Model.Inventories;
using Nexarch.Domain.Model.Players;
using Nexarch.Domain.Model.Wallets;
using Nexarch.Infrastructure.Ephemeral;
using Nexarch.Sandbox;

namespace Nexarch.TestGame;

/// <summary>What a duel counts: who won, and who never came.</summary>
public sealed record DuelStatistics(string Winner, string? Missing = null) : IGameStatistics
{
    public bool TellsOf(PlayerId player) => player.Value != Missing;
}

/// <summary>Gives the winner a hundred pieces of gold, and everybody else ten.</summary>
internal sealed class DuelHandler(IWallet wallet) : IFinishedGameHandler<DuelStatistics>
{
    public PlayerGameResultScoreline Handle(ICommandContext context, FinishedGame<DuelStatistics> game)
    {
        var reward = game.Statistics.Winner == context.PlayerId.Value ? 100 : 10;
        wallet.Grant(reward, Game.Gold, CurrencySource.Free, null);
        return new(new DetachedBundle { ["reward"] = reward }.ToReadonly());
    }
}

/// <summary>One against one, or two against two for friends. Whoever waits for a second plays a bot.</summary>
public sealed class DuelMatchmaker : TwoTeamsMatchmaker
{
    protected override int GetTeamSize(ICatalog catalog, Searcher first) => first.Member.TicketId.IsExists ? 2 : 1;

    protected override TimeSpan GetPatience(ICatalog catalog, Searcher first) => TimeSpan.FromSeconds(1);

    protected override IReadonlyBundle CreateAttributes(ICatalog catalog, IReadOnlyList<GameMemberPlayer> players) =>
        new DetachedBundle { ["map"] = players[0].Attributes.GetStringOptional("map").GetOrElse("arena") }.ToReadonly();

    protected override GameMemberBot CreateBot(ICatalog catalog, PlayerId id, BotPlace place) =>
        new(id, EphemeralPlayer.Create(catalog, InventorySnapshot.Empty).CreateSnapshot(), ReadonlyBundle.Empty);
}
