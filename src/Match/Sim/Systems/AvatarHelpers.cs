/*
 * Answers questions about teams and visibility from the current world state, without changing it.
 */
namespace Tharn.Sim.Systems;

/// <summary>Who is whose enemy, and who sees whom.</summary>
public static class AvatarHelpers
{
    /// <summary>
    /// Both entities need a TeamRef.
    /// </summary>
    public static bool AreTeamsDifferent(GameState gs, uint viewerId, uint otherId) =>
        gs.WorldState.TeamRef[viewerId]!.TeamId != gs.WorldState.TeamRef[otherId]!.TeamId;

    /// <summary>
    /// Teams play no part here, so a teammate hidden by an ability is reported as invisible too. An
    /// entity without EffectModifiers counts as visible.
    /// </summary>
    public static bool IsVisible(GameState gs, uint viewerId, uint otherId)
    {
        if (viewerId == otherId) return true;
        var mods = gs.WorldState.EffectModifiers[otherId];
        if (mods is null || !mods.Invisible) return true;
        if (mods.InvisibleByAbility) return false;

        // Hidden in a bush: only somebody in the same bush sees the other.
        var viewerBush = gs.WorldState.InBush[viewerId];
        var otherBush = gs.WorldState.InBush[otherId];
        return viewerBush is not null && otherBush is not null && viewerBush.BushIndex == otherBush.BushIndex;
    }

    /// <summary>
    /// Teammates pass at once, and only for a viewer of another team does IsVisible decide.
    /// </summary>
    public static bool IsVisibleByEnemy(GameState gs, uint viewerId, uint otherId) =>
        !AreTeamsDifferent(gs, viewerId, otherId) || IsVisible(gs, viewerId, otherId);

    public static bool IsInVisibleByAbility(GameState gs, uint avatarId) =>
        gs.WorldState.EffectModifiers[avatarId] is { InvisibleByAbility: true };
}
