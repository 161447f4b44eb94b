using Client.View;
using Tharn.Content;

namespace Client.Lobby;

public enum BattleChestState
{
    None = 0,

    /// <summary>A chest waits to be opened.</summary>
    Available = 1,

    /// <summary>The player has had all chests of this round; the next begins later.</summary>
    Locked = 2,

    /// <summary>Battles fill the next chest.</summary>
    BattleProgress = 3,
    Idle = 4,
}

/// <summary>A screen with the chest that battles fill.</summary>
public interface IChestScreen
{
    IBattleChestWindow BattleGiftWindow { get; }
}

/// <summary>The chest that battles fill. Call it every frame.</summary>
public interface IBattleChestWindow
{
    UIMessage CollectChest { get; }

    /// <summary>False where battles bring no chests.</summary>
    void SetEnabled(bool isEnabled);

    void UpdateGiftState(BattleChestState state, BattleChestData battleChestData, LeagueSettings? currentLeague, bool legacyChestView);

    void SetTimer(BattleChestState state, TimeSpan remainingTimer);
}
