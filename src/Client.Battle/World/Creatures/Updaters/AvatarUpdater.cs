/*
 * Walks the players on each update, pairs each with the body data at the same index, and brings
 * that body into line with the player's state. A body is made in two stages: first a resource
 * container, then, once its loading is complete, the creature itself. Only a living body reaches
 * the smaller updaters, which therefore may rely on data.Body.
 */
using Engine;
using Tharn.Net.Gameplay;

namespace Client.Battle;

/// <summary>Keeps a body for every creature in the fight and lets smaller updaters show what each one does.</summary>
public sealed class AvatarUpdater(TharnBodyView tharnBodyView, ITargetingController targeting, Camera camera)
{
    private readonly AvatarAnimationUpdater _animation = new();
    private readonly AvatarSelectionUpdater _selection = new(targeting);
    private readonly AvatarVisibilityUpdater _visibility = new(camera);
    private readonly AvatarGunsUpdater _guns = new(tharnBodyView.Count);
    private readonly AvatarMaterialUpdater _materials = new();
    private readonly AvatarInjuryUpdater _injuries = new(tharnBodyView.Count);
    private bool _isCrowdReported;

    public void Update(GameStateModel gsm)
    {
        tharnBodyView.Update(gsm.GameState);
        var count = gsm.Players.Count;
        if (count > tharnBodyView.Count)
        {
            // The smaller updaters hold arrays of this size, so a larger index must not reach
            // them.
            count = tharnBodyView.Count;
            if (!_isCrowdReported) Tharn.Common.Logger.Log.Warning($"Only the first {count} of {gsm.Players.Count} creatures are shown.");
            _isCrowdReported = true;
        }

        for (var index = 0; index < count; index++) Update(gsm, ref gsm.Players[index], tharnBodyView[index]);
    }

    public void RemoveAllSurfaces() => tharnBodyView.RemoveAllSurfaces();

    private void Update(GameStateModel gsm, ref PlayerModel player, TharnBodyData data)
    {
        if (data.DropTeamId != player.DropTeamId)
        {
            if (data.IsAlive)
            {
                // The player is shown ahead of what the server has said; it may still take the change back.
                if (data.ServerSpawnTick > gsm.GameState.ServerTime) return;
                // Both death handlers run before DestroyTharn, while the body that they act on
                // still exists.
                _injuries.OnDeath(gsm, player, data);
                _animation.OnDeath(data);
                tharnBodyView.DestroyTharn(player.AvatarIndex);
            }

            // Only starts the second stage's loading; the data is replaced so that the checks
            // below see the new container.
            if (player.IsAlive) data = tharnBodyView.CreateResourceContainer(player);
        }

        if (!player.IsAlive) return;
        if (!data.IsAlive)
        {
            // Still loading, or the container belongs to another DropTeamId: nothing is shown, and
            // the next update asks again.
            if (data.DropTeamId != player.DropTeamId || data.ResourcesContainer?.AsyncResultType != AsyncResultType.Complete) return;
            data = tharnBodyView.CreateTharn(player);
        }

        if (!data.IsAlive) return;
        tharnBodyView.Place(player);
        _animation.OnUpdate(gsm, player, data);
        _guns.OnUpdate(gsm, player, data);
        _injuries.OnUpdate(gsm, player, data);
        _selection.OnUpdate(player, data);
        _visibility.OnUpdate(gsm, player, data);
        _materials.OnUpdate(player, data);
    }
}
