using System.Diagnostics;
using Nexarch.Sandbox;

namespace LostGame;

/// <summary>A command of a game with a mistake.</summary>
public sealed record LostCommand : ICommand;

/// <summary>Asks for what no engine has.</summary>
public sealed class LostCommandHandler(Stopwatch watch) : CommandHandler<LostCommand>
{
    protected override void Execute(LostCommand command) => watch.Stop();
}
