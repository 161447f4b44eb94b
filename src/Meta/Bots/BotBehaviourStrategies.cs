namespace Tharn.Meta;

/// <summary>How well a bot aims and what it likes to do. Times in seconds, offsets in world units beside the target.</summary>
public sealed record BotBehaviourStrategy
{
    /// <summary>Each step plays better than the one before; 0 for one that none is compared with.</summary>
    public int Skill { get; init; }

    public float PatrolWeight { get; init; } = 1;
    public float CaptureWeight { get; init; } = 1;
    public float AttackWeight { get; init; } = 1;

    /// <summary>How far off the first shot at a new target goes.</summary>
    public float OrtoOffsetInitial { get; init; } = 10;

    /// <summary>Until the aim has closed in on the target.</summary>
    public float OrtoOffsetDecreaseTime { get; init; } = 2;

    /// <summary>The hand slips again and again, after a time between these two …</summary>
    public float OrtoOffsetRandomizeIntervalMin { get; init; } = 1;
    public float OrtoOffsetRandomizeIntervalMax { get; init; } = 3;

    /// <summary>… and by a distance between these two.</summary>
    public float OrtoOffsetRandomizeMin { get; init; } = 10;
    public float OrtoOffsetRandomizeMax { get; init; } = 20;

    /// <summary>May hunt down a player.</summary>
    public bool CanForceAttackPlayer { get; init; }
}

/// <summary>The catalog's ways for bots to play, by name: every item tagged "bot_behaviour" is one.</summary>
public sealed class BotBehaviourStrategies : Dictionary<string, BotBehaviourStrategy>
{
    /// <summary>For bots without a way of their own.</summary>
    public const string Fallback = "behaviour_fallback";

    public static Validated<BotBehaviourStrategies> LoadFrom(ICatalog catalog) => catalog.FindItemBlueprints("bot_behaviour")
        .ReadAll(item => Create(item).Map(strategy => (item.Id, Strategy: strategy)))
        .Map(all =>
        {
            var strategies = new BotBehaviourStrategies();
            foreach (var (id, strategy) in all) strategies.Add(id.Value, strategy);
            return strategies;
        });

    /// <summary>The strategy that is better by so many steps, or the nearest. A part of a step is the chance of a whole one.</summary>
    public static string FindBetter(IReadOnlyDictionary<string, BotBehaviourStrategy> strategies, string name, double steps)
    {
        if (strategies.GetValueOrDefault(name) is not { Skill: > 0 } known) return name;
        var wanted = known.Skill + (int)Math.Floor(steps + Random.Shared.NextDouble());
        return strategies.Where(strategy => strategy.Value.Skill > 0).MinBy(strategy => Math.Abs(strategy.Value.Skill - wanted)).Key;
    }

    public static Validated<BotBehaviourStrategy> Create(ItemBlueprint item) => Protected.Result(protector =>
    {
        return new BotBehaviourStrategy
        {
            Skill = protector.Strip(Validate.ShouldHasIntAttr(item, "skill", 0)),
            PatrolWeight = Number("patrol_weight"),
            CaptureWeight = Number("capture_weight"),
            AttackWeight = Number("attack_weight"),
            OrtoOffsetInitial = Number("orto_offset/initial"),
            OrtoOffsetDecreaseTime = Number("orto_offset/decrease_time"),
            OrtoOffsetRandomizeIntervalMin = Number("orto_offset/randomize_interval_min"),
            OrtoOffsetRandomizeIntervalMax = Number("orto_offset/randomize_interval_max"),
            OrtoOffsetRandomizeMin = Number("orto_offset/randomize_min"),
            OrtoOffsetRandomizeMax = Number("orto_offset/randomize_max"),
            CanForceAttackPlayer = protector.Strip(Validate.ShouldHasBoolAttr(item, "force_kill", false)),
        };

        float Number(BundlePath path) => (float)protector.Strip(Validate.ShouldHasDoubleAttr(item, path));
    });
}
