using Nexarch.Sandbox;

namespace Tharn.Meta.Commands;

/// <summary>Takes rewards of the battle pass: one, all of a line, or all.</summary>
public sealed record CollectBattlepassRewardCommand(BattlepassLineKind? LineKind, int? Level) : ICommand;

/// <summary>Buys the battle pass's next level.</summary>
public sealed record BuyBattlepassLevelCommand : ICommand;

/// <summary>Gives points for nothing, which only testers may do.</summary>
public sealed record AddBattlepassPointsCommand(int Amount) : ICheatCommand;

public static partial class Command
{
    public static partial class Battlepass
    {
        public static ICommand CollectReward(BattlepassLineKind lineKind, int level) => new CollectBattlepassRewardCommand(lineKind, level);

        public static ICommand CollectReward(BattlepassLineKind lineKind) => new CollectBattlepassRewardCommand(lineKind, null);

        public static ICommand CollectReward() => new CollectBattlepassRewardCommand(null, null);

        public static ICommand BuyLevel() => new BuyBattlepassLevelCommand();
    }
}
