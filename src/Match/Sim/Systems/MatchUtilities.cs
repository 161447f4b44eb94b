using Tharn.Common.Logger;
using Tharn.Common.RuleBook;
using Tharn.Common.WorldState;

namespace Tharn.Sim.Systems;

/// <summary>The match-wide rows, which all stand on entity 1 of the world state and of the rule book.</summary>
public static class SingletonUtils
{
    public const uint EntityId = 1;

    public static MatchMode GetMatchMode(GameState gs) => gs.RuleBook.Match[EntityId]!.Mode;

    public static GamePlay GetGamePlaySettings(GameState gs) => gs.RuleBook.GamePlay[EntityId]!;

    public static Score GetScore(GameState gs) => gs.RuleBook.Score[EntityId]!;

    public static bool MatchInProgress(GameState gs) =>
        gs.WorldState.Match.Count > 0 && gs.WorldState.Match[EntityId]!.StateId == MatchState.Combat;

    public static bool MatchEnded(GameState gs) =>
        gs.WorldState.Match.Count > 0 && gs.WorldState.Match[EntityId]!.StateId is MatchState.PostCombat or MatchState.ReadyToDispose;
}

/// <summary>Seconds to ticks and back; a tick is 0.05 s.</summary>
public static class TimeUtils
{
    public static int GetTimeInTicks(float timeInS) => Engine.Numbers.ToInt32(timeInS * GameState.Hz);
    public static float GetTimeInSeconds(int finalTick, int currentTick) => (finalTick - currentTick) * GameState.TickDurationSec;
    public static float GetTimeInSeconds(int timeInTicks) => timeInTicks * GameState.TickDurationSec;
    public static float GetValuePerTick(float valuePerS) => valuePerS * GameState.TickDurationSec;
    public static float GetValuePerSquaredTick(float valuePerSquaredS) => valuePerSquaredS * 0.0025f;
    public static float GetProgressPerTick(float progressDurationS) => GameState.TickDurationSec / progressDurationS;
    public static float GetProgress(int currentTick, int endTick, int durationTicks) => 1 - (float)(endTick - currentTick) / durationTicks;
    public static float GetProgress(int remainingTicks, int durationTicks) => 1 - (float)remainingTicks / durationTicks;
}

/// <summary>Who is whose enemy, and who sees whom.</summary>
public static class AvatarHelpers
{
    public static bool AreTeamsDifferent(GameState gs, uint viewerId, uint otherId) =>
        gs.WorldState.TeamRef[viewerId]!.TeamId != gs.WorldState.TeamRef[otherId]!.TeamId;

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

    public static bool IsVisibleByEnemy(GameState gs, uint viewerId, uint otherId) =>
        !AreTeamsDifferent(gs, viewerId, otherId) || IsVisible(gs, viewerId, otherId);

    public static bool IsInVisibleByAbility(GameState gs, uint avatarId) =>
        gs.WorldState.EffectModifiers[avatarId] is { InvisibleByAbility: true };
}

public static class RuleBookUtils
{
    /// <summary>For tools and tests that get along with few damage types.</summary>
    public static bool ReportsUnknownDamageTypes { get; set; } = true;

    public static int GetVersion(Common.RuleBook.TableSet ruleBook) => (int)ruleBook.Version[SingletonUtils.EntityId]!.Version;

    /// <summary>The position of the damage type named <paramref name="damageId"/>, or the first one where there is none.</summary>
    public static int FindDamageTypeIndex(Common.RuleBook.TableSet ruleBook, string damageId)
    {
        var types = ruleBook.DamageType;
        for (var i = 0; i < types.Count; i++)
        {
            if (types.CmpAt(i).Id == damageId) return i;
        }

        if (ReportsUnknownDamageTypes)
            Log.Error("Damage type '" + damageId + "' was not found in catalog. Falling back to default damage type...");
        return 0;
    }
}
