using Nexarch.Domain.Model.Players;

namespace Tharn.Meta;

/// <summary>Bots are players whose ids say so.</summary>
public static class Bot
{
    private const string Prefix = "bot:";

    public static PlayerId GenerateId() => new($"{Prefix}{Guid.NewGuid():N}");

    public static bool IsBot(PlayerId id) => id.Value.StartsWith(Prefix, StringComparison.Ordinal);
}
