using Client.Creatures;
using Tharn.Net.Gameplay;

namespace Client.Battle;

/// <summary>Hides who hides. Friends walk through each other and must not fill the view; an enemy in the back has to be seen.</summary>
internal sealed class AvatarVisibilityUpdater
{
    public void OnUpdate(GameStateModel gsm, in PlayerModel player, in TharnBodyData data)
    {
        data.Body!.UpdateVisibility(player.Visibility == PlayerVisibility.Visible);
        (data.Body.Materials as TharnMaterialManager)?.SetGivesWay(!player.IsCurrentPlayer && player.IsAlly == gsm.CurrentPlayer.IsAlly);
    }
}
