using Nexarch.Sandbox;

namespace Nexarch.TestGame;

/// <summary>What every player does, step by step, so that anybody can tell what they must have after any step.</summary>
public static class Script
{
    public static ICommand CommandOf(int step) => step % 5 == 4 ? new RenameCommand($"Name {step}") : new BuyCommand("sword");

    public static int CountSwords(int steps) => steps - steps / 5;
}
