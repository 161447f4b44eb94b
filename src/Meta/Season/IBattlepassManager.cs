namespace Tharn.Meta;

/// <summary>Gives the player's battle pass, if he has one.</summary>
public interface IBattlepassManager
{
    Option<Battlepass> Battlepass { get; }
}

/// <summary>For rewards that can't move the battle pass on, such as its own.</summary>
public sealed class NoBattlepass : IBattlepassManager
{
    public static readonly NoBattlepass Instance = new();

    private NoBattlepass()
    {
    }

    public Option<Battlepass> Battlepass => default;
}
