namespace Client.Battle;

public enum SlotState
{
    Locked = 0,
    Empty = 1,
    Full = 2,
}

/// <summary>One place of the player's own team, and how far the creature in it has come.</summary>
/// <param name="Lock">What opens it while it is locked; null where nobody knows.</param>
public readonly record struct DropTeamSlotLevel(
    SlotState State, bool IsMaxLevelInRank, bool IsMaxLevelInProgression, SlotLock? Lock = null);

/// <param name="TextKey">Of a text that names the number.</param>
public sealed record SlotLock(string TextKey, int Number);

/// <summary>What the player owns, as far as a battle asks.</summary>
public interface IPlayerInventoryViewModel
{
    IReadOnlyList<DropTeamSlotLevel> DropTeam { get; }
}
