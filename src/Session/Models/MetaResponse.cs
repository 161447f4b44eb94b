using System.Diagnostics.CodeAnalysis;
using Tharn.Meta;

namespace Session.Models;

/// <summary>The backend's answer to a command: the player as the command has left them.</summary>
public sealed record MetaResponse(TharnPlayerSnapshot? Player)
{
    public static readonly MetaResponse Failure = new(Player: null);

    [MemberNotNullWhen(true, nameof(Player))]
    public bool IsSuccess => Player is not null;
}
