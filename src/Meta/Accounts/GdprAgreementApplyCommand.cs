/*
 * Writes the accepted version number into the profile's attributes under
 * TharnProfile.GdprVersionAttribute; a later acceptance overwrites the earlier number.
 */
using Nexarch.Sandbox;

namespace Tharn.Meta.Commands;

/// <summary>Accepts the agreement on personal data.</summary>
public sealed record GdprAgreementApplyCommand(int AgreementVersion) : ICommand;

public static partial class Command
{
    public static ICommand GdprAgreementApply(int version) => new GdprAgreementApplyCommand(version);
}

internal sealed class GdprAgreementApplyCommandHandler : TharnCommandHandler<GdprAgreementApplyCommand>
{
    protected override void Execute(GdprAgreementApplyCommand command) =>
        Profile.Attributes.Set(TharnProfile.GdprVersionAttribute, command.AgreementVersion);
}
