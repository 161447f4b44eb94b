/*
 * Plays the spawn effect at most once per body; the flag is set even if the spawn has already
 * finished, so it cannot start later.
 */
using Client.Creatures;
using Tharn.Net.Gameplay;

namespace Client.Battle;

/// <summary>Shows a creature's arrival, once.</summary>
internal sealed class AvatarMaterialUpdater
{
    public void OnUpdate(in PlayerModel player, in TharnBodyData data)
    {
        if (data.Body!.IsAlreadySpawned) return;
        data.Body.IsAlreadySpawned = true;
        if (!player.IsSpawnFinished) (data.Body.Materials as TharnMaterialManager)?.PlaySpawnFx(player.SpawnProgress);
    }
}
