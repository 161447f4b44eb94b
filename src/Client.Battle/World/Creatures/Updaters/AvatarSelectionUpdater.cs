/*
 * Marks a creature as selected only while it is the current target, has finished spawning and is
 * not the client's own, and clears the mark otherwise.
 */
using Client.Creatures;
using Tharn.Net.Gameplay;

namespace Client.Battle;

/// <summary>Outlines the creature that the player aims at.</summary>
internal sealed class AvatarSelectionUpdater(ITargetingController targeting)
{
    public void OnUpdate(in PlayerModel player, in TharnBodyData data)
    {
        var isTarget = !player.IsClient && player.IsSpawnFinished && targeting.CurrentTarget?.EntityId == player.AvatarId;
        (data.Body!.Materials as TharnMaterialManager)?.SetTharnAsSelection(isTarget);
    }
}
