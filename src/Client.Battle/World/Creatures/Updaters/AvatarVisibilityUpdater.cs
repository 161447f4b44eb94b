using System.Numerics;
using Client.Creatures;
using Engine;
using Tharn.Net.Gameplay;
using Tharn.Sim.Systems;

namespace Client.Battle;

/// <summary>
/// Hides who hides. Nobody shows what he holds right before the lens. Friends walk through each other and must not fill the view: whoever
/// comes as near to the lens as the player's creature is gone as a whole, since half a body is hollow. An enemy there has to be seen.
/// When the match is over, the camera looks for a place with nobody before it, and everybody is whole.
/// </summary>
internal sealed class AvatarVisibilityUpdater(Camera camera)
{
    /// <summary>Of the way from the lens to the player's creature.</summary>
    private const float LensShare = 0.5f;

    /// <summary>Enough for the longest one.</summary>
    private const float WholeShare = 3;

    public void OnUpdate(GameStateModel gsm, in PlayerModel player, in TharnBodyData data)
    {
        var body = data.Body!;
        body.UpdateVisibility(player.IsShown);
        var share = player.IsCurrentPlayer || SingletonUtils.MatchEnded(gsm.GameState) ? 0 : LensShare;
        if (share > 0 && player.IsAlly == gsm.CurrentPlayer.IsAlly && body.CenterTransform is { } centre)
        {
            var way = Vector3.Distance(camera.Transform.Position, centre.Position) / MathF.Max(camera.Clearing, 0.1f);
            share = float.Lerp(WholeShare, LensShare, Math.Clamp((way - 1) * 8, 0, 1));
        }

        (body.Materials as TharnMaterialManager)?.SetGivesWay(share);
    }
}
