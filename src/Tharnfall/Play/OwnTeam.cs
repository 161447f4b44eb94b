using Client.Battle;
using Client.Lobby;
using Client.Texts;
using Session.Models;
using IPlayerInventoryViewModel = Client.Battle.IPlayerInventoryViewModel;
using SlotState = Client.Battle.SlotState;

namespace Tharnfall.Play;

/// <summary>Tells a battle of the player's own team what the lobby knows of it.</summary>
internal sealed class OwnTeam(IMetaData metaData) : IPlayerInventoryViewModel
{
    public IReadOnlyList<DropTeamSlotLevel> DropTeam => [.. metaData.Inventory.DropTeam.Select(static slot => new DropTeamSlotLevel(
        (SlotState)slot.State, slot.Content is { IsMaxLevelInRank: true }, slot.Content is { IsMaxLevelInProgression: true },
        FindLock(slot.Lock)))];

    private static SlotLock? FindLock(LockInfo info) => info.LockReason switch
    {
        LockReason.LockedByPlayerLevel => new(LocalizationKeys.ProfileTharnLockedByProfileLevel, info.RequiredPlayerLevel),
        LockReason.LockedBySlotNumber => new(LocalizationKeys.MessageLockedSlotSubheader, info.RequiredSlotNumber),
        _ => null,
    };
}
