using Client.Creatures;
using Tharn.Net.Gameplay;

namespace Client.Battle;

/// <summary>
/// Hides who hides. Friends walk through each other and must not fill the view; an enemy in the back has to be seen, but for what he holds
/// right before the lens.
/// </summary>
internal sealed class AvatarVisibilityUpdater
{
    private const float EnemyShare = 0.5f;

    public void OnUpdate(GameStateModel gsm, in PlayerModel player, in TharnBodyData data)
    {
        data.Body!.UpdateVisibility(player.IsShown);
        (data.Body.Materials as TharnMaterialManager)?.SetGivesWay(
            player.IsCurrentPlayer ? 0 : player.IsAlly == gsm.CurrentPlayer.IsAlly ? 1 : EnemyShare);
    }
}
