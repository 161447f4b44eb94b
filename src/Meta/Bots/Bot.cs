using Nexarch.Domain.Model.Players;
using Nexarch.Sandbox;

namespace Tharn.Meta;

/// <summary>Bots are players whose ids say so.</summary>
public static class Bot
{
    private const string Prefix = TwoTeamsMatchmaker.BotPrefix;

    /// <summary>For whoever brings a bot into a match by himself: the matchmaker's own have theirs.</summary>
    public static PlayerId GenerateId() => new($"{Prefix}{Guid.NewGuid():N}");

    public static bool IsBot(PlayerId id) => IsBot(id.Value);

    public static bool IsBot(string id) => id.StartsWith(Prefix, StringComparison.Ordinal);
}
