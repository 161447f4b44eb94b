using Nexarch.Sandbox;

namespace Tharn.Meta.Commands;

/// <summary>Buys premium after a match, so that the match still pays as with premium.</summary>
public sealed record MarkPremiumPurchaseForGameCommand(string GameId) : ICommand;

public static partial class Command
{
    public static ICommand MarkPremiumPurchaseForGame(GameId gameId) => MarkPremiumPurchaseForGame(gameId.Value);

    public static ICommand MarkPremiumPurchaseForGame(string gameId) => new MarkPremiumPurchaseForGameCommand(gameId);
}

internal sealed class MarkPremiumPurchaseForGameCommandHandler : TharnCommandHandler<MarkPremiumPurchaseForGameCommand>
{
    private const int MaxIdLength = 64;

    protected override void Execute(MarkPremiumPurchaseForGameCommand command)
    {
        Ensure.That(command.GameId.Length <= MaxIdLength, nameof(command), "Unknown game");
        Player.Premium.SetPendingPremiumForGame(new GameId(command.GameId));
    }
}
