namespace Tharn.Meta;

/// <summary>What scripts and rules read of a player, be he live or a snapshot.</summary>
public interface ITharnPlayer
{
    TharnProfile Profile { get; }

    TharnInventory Inventory { get; }

    TharnWallet Wallet { get; }

    DropTeam DropTeam { get; }

    ExperimentsSnapshot Experiments { get; }

    Shop Shop { get; }

    TharnQuests Quests { get; }

    BattlepassManager BattlepassManager { get; }

    TharnPremium Premium { get; }
}
