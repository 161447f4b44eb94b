/*
 * Holds the tuned defaults of a match and writes them into rows of the rule book, letting a
 * catalog bundle override them key by key. The CopyTo overloads are told apart by the type of
 * their first argument: general play, scores, match phases, the ending of an idle match, and
 * tokens. They set up a KeyReader over the bundle and give it a key together with a default from
 * here, and the reader converts seconds, per-second values and percent into what the row holds.
 * The settings are read and not changed by this, so one instance can serve many matches.
 */
using Engine;
using Nexarch.Domain.Model.Bundles;
using Tharn.Common.RuleBook;
using Tharn.Sim.Systems;

namespace Tharn.Sim.Rules;

/// <summary>Tokens that a player starts with who joins a match at the given time or later.</summary>
public struct TokensOnGameJoin(uint time, uint tokens)
{
    /// <summary>Seconds since the match world began.</summary>
    public uint Time = time;
    /// <summary>
    /// Belongs to the time beside it. The token overload of CopyTo splits the pairs into two
    /// arrays, so index i of one goes with index i of the other.
    /// </summary>
    public uint Tokens = tokens;
}

/// <summary>The designers' file with the game-play settings.</summary>
public sealed class GamePlaySettingsScript : Asset
{
    /// <summary>
    /// Starts with the numbers written in GamePlaySettings, so a setting that nothing assigns keeps
    /// its default from there.
    /// </summary>
    public GamePlaySettings Settings = new();
}

/// <summary>
/// What is tuned for all matches at once: durations in seconds, shares in percent, amounts of health, score and tokens. The settings of
/// a catalog override them match by match, under the keys below.
/// </summary>
public sealed class GamePlaySettings
{
    public float TimeToLeaveCombatS = 15;
    public float FireDisclosureCooldownS = 5;
    public float KillStreakTimeOutS = 60;
    /// <summary>
    /// Its catalog key is core_ProjectileDamageZoneIntervalS, while core_DamageZoneIntervalS
    /// belongs to WeaponDamageZoneIntervalS. The names do not match, so follow the key when tracing
    /// a catalog value.
    /// </summary>
    public float PoisonCloudDamageIntervalS = 0.2f;
    public float WeaponDamageZoneIntervalS = 0.2f;
    public int TimeOfDeathS = 3;
    public int TimeKillCamS = 2;
    public int TimeMaxKillCamS = 12;
    /// <summary>
    /// Percent, not a share: KeyReader.Fraction multiplies by 0.01, so 2 reaches the row as 0.02. A
    /// catalog value has to be in percent too.
    /// </summary>
    public float HealOnSpawnPerIntervalPercent = 2;
    public float HealOnSpawnIntervalS = 1;
    /// <summary>
    /// Seconds for the whole way from start to end. The row holds the progress of one tick instead,
    /// so a longer time means smaller steps.
    /// </summary>
    public int CapturePointTimeS = 10;
    public int NeutralizePointTimeS = 10;
    public int ResetPointTimeS = 20;
    public float HealOnPointPerIntervalPercent = 2;
    public float HealOnPointIntervalS = 1;
    /// <summary>
    /// Seconds, though the name lacks the S of its neighbours.
    /// </summary>
    public float TimeToStartHeal = 3;
    public float TowerMaxHealth = 20000;

    /// <summary>Shares of the damage that towers and their weak spots ignore.</summary>
    public float TowerDamageResistance = 0.5f;
    /// <summary>
    /// Without an initializer this is 0, so weak spots ignore no damage until something sets it. It
    /// is a share, with 0.5 for half, and not percent.
    /// </summary>
    public float TowerWeakSpotDamageResistance;
    public float TowerHealthRegenIntervalS = 1;
    public float TowerWeakSpotHealthRegenIntervalS = 1;
    /// <summary>
    /// Health for one interval, not for one second. At an interval of 1 s the two agree, but 200 at
    /// an interval of 2 s would be 100 a second.
    /// </summary>
    public float TowerHealthRegenPerInterval = 200;
    public float TowerWeakSpotHealthRegenPerInterval = 100;
    public float TowerHealthRegenDelayS = 5;
    public float TowerWeakSpotHealthRegenDelayS = 5;
    public int MinPlayersToStartMatch = 1;
    public int MaxPlayersPerMatch = 12;
    public int MaxPreCombatDurationS = 5;
    public int MaxCombatPreparationDurationS = 15;
    public int MaxCombatDurationS = 600;
    public float AllowConnectionsForS = 300;
    public float ReplaceNotYetConnectedPlayerByBotAfterS = 30;
    public float ReplaceDisconnectedPlayerByBotAfterS = 10;
    public int PostCombatDurationS = 10;

    /// <summary>Seconds, as <see cref="StopMatchDelay"/>.</summary>
    public int InactiveNotifyDelay = 10;
    public int StopMatchDelay = 10;
    public int MaxScore = 100000;

    /// <summary>Per second, whatever the name says.</summary>
    public int TeamScorePerCapturePointPerTick = 100;
    public int TeamScorePerPointCapture = 5000;
    public int TeamScorePerKill = 5000;
    public float PointAddingInterval = 10;
    public float TokensPerInterval = 0.5f;
    public float TokensPerCapturedPointPerS = 0.5f;
    public float TokensPerPointCapture = 100;
    public float MarkRemoveIntervalS = 20;

    /// <summary>Times ascending.</summary>
    public TokensOnGameJoin[] TokensOnGameJoinArray = [new(29, 4), new(59, 7), new(89, 10), new(179, 15), new(600, 20)];
    public float TokensPerTowerKill = 80;
    public float TokenAddingInterval = 10;

    /// <summary>By the length of the streak.</summary>
    public uint[] TokensPerKillStreakSize = [0, 10, 20, 30, 40, 50];
    public float TokensPerTowerWeakSpotKill = 50;
    public float TokensForContest = 60;
    public float TokenAddingForContestTimeS = 3;
    /// <summary>
    /// Seconds, also under its key gameplay_DamageZoneTickInterval, whose name speaks of ticks: a
    /// catalog value of 2 means two seconds.
    /// </summary>
    public float DamageZoneIntervalS = 1;

    /// <summary>What the map's damage zones do at each interval, by the creature's size class.</summary>
    public uint[] DamagePerSlot = [100, 200, 300];

    /// <summary>
    /// Reads without a match mode, so the same keys count whatever mode is played. Whole-number
    /// defaults widen to float on their way through the reader, which is exact up to 16,777,216.
    /// </summary>
    public void CopyTo(GamePlay gamePlay, IReadonlyBundle? meta)
    {
        var read = new KeyReader(meta);
        gamePlay.TicksOfDeath = read.Ticks("gameplay_TimeOfDeathS", TimeOfDeathS);
        gamePlay.TicksKillCam = read.Ticks("gameplay_TimeKillCamS", TimeKillCamS);
        gamePlay.TicksMaxKillCam = read.Ticks("gameplay_TimeMaxKillCamS", TimeMaxKillCamS);
        gamePlay.SpawnHealPerInterval = read.Fraction("gameplay_HealOnSpawnPerIntervalPercent", HealOnSpawnPerIntervalPercent);
        gamePlay.SpawnHealTickInterval = read.Ticks("gameplay_HealOnSpawnIntervalS", HealOnSpawnIntervalS);
        gamePlay.TicksToLeaveCombat = read.Ticks("gameplay_TimeToLeaveCombatS", TimeToLeaveCombatS);
        gamePlay.FireDisclosureCooldown = read.Ticks("gameplay_FireDisclosureCooldownS", FireDisclosureCooldownS);
        // The setting is a duration, so it needs ProgressPerTick. PerTick would take the 10 for an
        // amount per second.
        gamePlay.CapturePointProgressPerTick = read.ProgressPerTick("gameplay_CapturePointTimeS", CapturePointTimeS);
        gamePlay.NeutralizePointProgressPerTick = read.ProgressPerTick("gameplay_NeutralizePointTimeS", NeutralizePointTimeS);
        gamePlay.ResetPointProgressPerTick = read.ProgressPerTick("gameplay_ResetPointTimeS", ResetPointTimeS);
        gamePlay.CapturePointHealPerInterval = read.Fraction("gameplay_HealOnPointPerIntervalPercent", HealOnPointPerIntervalPercent);
        gamePlay.CapturePointHealTickInterval = read.Ticks("gameplay_HealOnPointIntervalS", HealOnPointIntervalS);
        gamePlay.TicksToStartHeal = read.Ticks("gameplay_TimeToStartHeal", TimeToStartHeal);
        gamePlay.TicksToExpiredKillStreak = read.Ticks("gameplay_KillStreakTimeOutS", KillStreakTimeOutS);
        gamePlay.TowerMaxHealth = read.Number("tower_TowerMaxHealth", TowerMaxHealth);
        // Already a share, so it passes through unconverted; Fraction would shrink 0.5 to 0.005.
        gamePlay.TowerDamageResistance = read.Number("tower_TowerDamageResistance", TowerDamageResistance);
        gamePlay.TowerHealthRegen = read.Number("tower_TowerHealthRegenPerInterval", TowerHealthRegenPerInterval);
        gamePlay.TowerHealthRegenTickInterval = read.Ticks("tower_TowerHealthRegenIntervalS", TowerHealthRegenIntervalS);
        gamePlay.TowerHealthRegenDelayTicks = read.Ticks("tower_TowerHealthRegenDelayS", TowerHealthRegenDelayS);
        gamePlay.TowerWeakSpotDamageResistance = read.Number("tower_TowerWeakSpotDamageResistance", TowerWeakSpotDamageResistance);
        gamePlay.TowerWeakSpotHealthRegen = read.Number("tower_TowerWeakSpotHealthRegenPerInterval", TowerWeakSpotHealthRegenPerInterval);
        gamePlay.TowerWeakSpotHealthRegenTickInterval =
            read.Ticks("tower_TowerWeakSpotHealthRegenIntervalS", TowerWeakSpotHealthRegenIntervalS);
        gamePlay.TowerWeakSpotHealthRegenDelayTicks = read.Ticks("tower_TowerWeakSpotHealthRegenDelayS", TowerWeakSpotHealthRegenDelayS);
        gamePlay.PoisonCloudTickInterval = read.Ticks("core_ProjectileDamageZoneIntervalS", PoisonCloudDamageIntervalS);
        gamePlay.TempDamageZoneTickInterval = read.Ticks("core_DamageZoneIntervalS", WeaponDamageZoneIntervalS);
        gamePlay.DamageZoneTickInterval = read.Ticks("gameplay_DamageZoneTickInterval", DamageZoneIntervalS);
        // The row gets an array of its own, so filling it leaves the defaults untouched. The
        // length is that of the default array: a catalog can change these amounts but cannot add
        // another.
        gamePlay.DamagePerSlot = new uint[DamagePerSlot.Length];
        // Keys count from 1 and the array from 0: slot 0 is read as
        // gameplay_DamageZoneDmgPerInterval(1), with 100 as its default. Unsigned cuts fractions,
        // so 150.9 gives 150.
        for (var slot = 0; slot < DamagePerSlot.Length; slot++)
            gamePlay.DamagePerSlot[slot] = read.Unsigned($"gameplay_DamageZoneDmgPerInterval({slot + 1})", DamagePerSlot[slot]);

        gamePlay.MarkDamageDecayIntervalTicks = read.Ticks("gameplay_MarkRemoveIntervalS", MarkRemoveIntervalS);
    }

    /// <summary>Each match mode has its own scores.</summary>
    public void CopyTo(Score score, MatchMode mode, IReadonlyBundle? meta)
    {
        // The reader hands the mode on with each number it looks up. Its conversions build on
        // Number, so the scores, intervals and factors below can differ by mode.
        var read = new KeyReader(meta, mode);
        score.TeamScorePerCapturePointPerTick = read.PerTick("score_TeamScorePerCapturePointPerTick", TeamScorePerCapturePointPerTick);
        score.TeamScorePerPointCapture = read.Number("score_TeamScorePerPointCapture", TeamScorePerPointCapture);
        score.TeamScorePerKill = read.Number("score_TeamScorePerKill", TeamScorePerKill);
        score.PointAddingInterval = read.Ticks("score_PointAddingInterval", PointAddingInterval);
        // This default of 10 seconds and the factor 5 below are literals without a field, so a
        // designers' file cannot change them, but the catalog can.
        score.ScoreDominationDelayTicks = read.Ticks("score_EmergencyTimeout", 10);
        score.ScoreDominationMultiplier = read.Number("score_EmergencyCoeff", 5);
    }

    public void CopyTo(Common.RuleBook.Match match, IReadonlyBundle? meta)
    {
        var read = new KeyReader(meta);
        // Cut toward zero, so 1.9 in the catalog counts as 1 player.
        match.MinPlayersToStartMatch = read.Whole("match_MinPlayersToStartMatch", MinPlayersToStartMatch);
        match.MaxPreCombatDurationTicks = read.Ticks("match_MaxPreCombatDurationS", MaxPreCombatDurationS);
        match.MaxCombatPreparationDurationTicks = read.Ticks("match_MaxCombatPreparationDurationS", MaxCombatPreparationDurationS);
        match.MaxCombatDurationTicks = read.Ticks("match_MaxCombatDurationS", MaxCombatDurationS);
        match.PostCombatDurationTicks = read.Ticks("match_PostCombatDurationS", PostCombatDurationS);
        match.MaxScore = read.Number("match_MaxScore", MaxScore);
    }

    /// <summary>Adds the row by which a match ends when nobody plays any more, where the catalog wants that.</summary>
    public void CopyTo(TableSet result, IReadonlyBundle? meta)
    {
        var read = new KeyReader(meta);
        // Leaves before anything is added, so a rule book gets no inactivity row from here unless
        // the catalog switches it on.
        if (!read.Flag("match_end_by_inactivity/enabled", false)) return;
        // The entity with the single rows must be in the table set before this call; the
        // exclamation mark silences the compiler and checks nothing at run time.
        var inactivity = result[SingletonUtils.EntityId]!.AddMatchInactivity();
        inactivity.InactiveNotifyDelay = read.Ticks("match_end_by_inactivity/notify_delay", InactiveNotifyDelay);
        inactivity.StopMatchDelay = read.Ticks("match_end_by_inactivity/stop_match_delay", StopMatchDelay);
    }

    public void CopyTo(Tokens tokens, IReadonlyBundle? meta)
    {
        var read = new KeyReader(meta);
        // Keys come in two styles in this method, with a slash or an underscore after "tokens",
        // and must be kept exactly. This default and the 5 below have no field in the settings.
        tokens.EnableCharity = read.Flag("tokens/charity_tokens", true);
        tokens.SpawnPriceIncreaseOnDeathLimit = read.Whole("tokens/max_step", 5);
        tokens.TokensOnGameJoinValue =
            Own(BundleReader.ExtractUintArray(
                meta, "tokens_OnGameJoin_Values", Array.ConvertAll(TokensOnGameJoinArray, join => join.Tokens)));
        // The times that go with the amounts above, still in seconds. The two keys are read apart,
        // so a catalog that adds a step has to lengthen both lists.
        var joinTimes =
            BundleReader.ExtractFloatArray(
                meta, "tokens_OnGameJoin_Seconds", Array.ConvertAll(TokensOnGameJoinArray, join => (float)join.Time));
        // ConvertAll makes a new array, so the row owns it without a call to Own.
        tokens.TokensOnGameJoinTime = Array.ConvertAll(joinTimes, time => (uint)TimeUtils.GetTimeInTicks(time));
        tokens.TokensPerPointCapture = read.Number("tokens_TokensPerPointCapture", TokensPerPointCapture);
        tokens.TokensPerCapturedPointPerTick = read.PerTick("tokens_TokensPerCapturedPointPerS", TokensPerCapturedPointPerS);
        tokens.TokensPerInterval = read.Number("tokens_TokensPerInterval", TokensPerInterval);
        tokens.TokenAddingInterval = read.Ticks("tokens_TokenAddingInterval", TokenAddingInterval);
        tokens.TokensPerTowerKill = read.Number("tokens_TokensPerTowerKill", TokensPerTowerKill);
        // Here the settings' own array is passed as the default, so the copy keeps later writes to
        // the row away from it.
        tokens.TokensPerKillStreakSize = Own(BundleReader.ExtractUintArray(meta, "tokens_KillStreakRewards", TokensPerKillStreakSize));
        tokens.TokensPerTowerWeakSpotKill = read.Number("tokens_TokensPerTowerWeakSpotKill", TokensPerTowerWeakSpotKill);
        tokens.TokensForTowerContest = read.Number("tokens_TokensForContest", TokensForContest);
        tokens.TokensForTowerContestTicks = read.Ticks("tokens_TokensForContestTimeS", TokenAddingForContestTimeS);
    }

    /// <summary>Rows are pooled and written over; a default must not be written over with them.</summary>
    private static uint[] Own(uint[] values) => [.. values];
}
