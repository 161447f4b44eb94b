using Nexarch.Sandbox;

namespace Tharn.Meta.Commands;

/// <summary>The player has seen that the leagues began anew.</summary>
public sealed record AcknowledgeResetRatingCommand : ICommand;

public static partial class Command
{
    public static ICommand AcknowledgeResetRating() => new AcknowledgeResetRatingCommand();
}
