namespace Client.Battle;

public enum SlotState
{
    Locked = 0,
    Empty = 1,
    Full = 2,
}

/// <summary>How far the creature in one place of the player's own team has come.</summary>
public readonly record struct DropTeamSlotLevel(SlotState State, bool IsMaxLevelInRank, bool IsMaxLevelInProgression);

/// <summary>What the player owns, as far as a battle asks.</summary>
public interface IPlayerInventoryViewModel
{
    IReadOnlyList<DropTeamSlotLevel> DropTeam { get; }
}
