namespace Nexarch.Sandbox;

/// <summary>An operator gives a player money, or takes some with a negative amount.</summary>
public sealed record AddCurrencyCommand(string Currency, int Amount) : IAdminPanelCommand, ICheatCommand;

/// <summary>An operator gives and takes several currencies at once: all of it happens, or nothing.</summary>
public sealed record AddManyCurrenciesCommand(IReadOnlyCollection<AddCurrencyCommand> SubCommands) : IAdminPanelCommand, ICheatCommand;

/// <summary>Counts one more match in the player's attributes.</summary>
public sealed record TrackMatchedGameCommand : IAdminPanelCommand;
