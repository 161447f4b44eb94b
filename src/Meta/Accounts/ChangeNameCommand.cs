/*
 * Renames the player. The factory refuses only blank names; the handler checks the characters
 * against the ranges that the catalog allows.
 */
using Nexarch.Sandbox;

namespace Tharn.Meta.Commands;

/// <summary>Takes another name.</summary>
public sealed record ChangeNameCommand(string Name) : ICommand;

public static partial class Command
{
    public static ICommand ChangeName(string name) =>
        new ChangeNameCommand(Ensure.NotBlank(name, nameof(name), "Name can't be null or empty."));
}

internal sealed class ChangeNameCommandHandler : TharnCommandHandler<ChangeNameCommand>
{
    /// <summary>
    /// The right side is worked out first, so a refused name throws and the old one stays.
    /// </summary>
    protected override void Execute(ChangeNameCommand command) => Profile.Name =
        new PlayerNameValidator(Catalog.ValidPlayerNameCharRanges).IsValid(command.Name)
            ? command.Name
            : throw new TharnException($"Wrong player name {command.Name}");
}
