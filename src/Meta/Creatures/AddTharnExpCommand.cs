/*
 * Adds experience to one owned creature through Tharn.AddExp, which caps the gift at what the
 * level still needs. The null passed for analytics means that no income is tracked.
 */
using Nexarch.Sandbox;

namespace Tharn.Meta.Commands;

/// <summary>Gives a creature experience for nothing, which only testers may do.</summary>
public sealed record AddTharnExpCommand(int TharnId, int ExpAmount) : ICheatCommand;

public static partial class Command
{
    public static ICommand AddTharnExp(int tharnId, int expAmount) => new AddTharnExpCommand(tharnId, expAmount);
}

internal sealed class AddTharnExpCommandHandler : TharnCommandHandler<AddTharnExpCommand>
{
    /// <summary>
    /// An amount of zero or less changes nothing, and the amount really added, which AddExp
    /// returns, is dropped.
    /// </summary>
    protected override void Execute(AddTharnExpCommand command) =>
        Inventory.GetTharn(ItemId.ValueOf(command.TharnId)).AddExp(command.ExpAmount, null);
}
