using Nexarch.Domain.Model;

namespace Nexarch.Sandbox;

/// <summary>A place of a match that a bot takes.</summary>
/// <param name="First">Around whom the match was made.</param>
/// <param name="Allies">The people of the bot's team.</param>
/// <param name="Enemies">Those of the other one.</param>
/// <param name="TeamSize">With the bots.</param>
public sealed record BotPlace(Searcher First, IReadOnlyList<GameMemberPlayer> Allies, IReadOnlyList<GameMemberPlayer> Enemies, int TeamSize)
{
    /// <summary>Of the first one.</summary>
    public bool IsAlly => Allies.Contains(First.Member);

    /// <summary>In both teams.</summary>
    public int BotCount => (2 * TeamSize) - Allies.Count - Enemies.Count;
}
