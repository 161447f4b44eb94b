namespace Nexarch.Sandbox;

/// <summary>Marks what a client or an operator may ask of a player's data; the game derives its commands from it.</summary>
public interface ICommand;

/// <summary>Marks commands that only operators may send.</summary>
public interface IAdminPanelCommand : ICommand;

/// <summary>Marks commands that clients may send in a test environment only.</summary>
public interface ICheatCommand : ICommand;
