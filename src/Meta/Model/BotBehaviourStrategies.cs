namespace Tharn.Meta.Model;

using global::Nexarch.Common.Validation;
using Validate = global::Nexarch.Domain.Validate;
using global::Nexarch.Domain.Model.Bundles;
using global::Nexarch.Domain.Model.Catalogs;
using global::Nexarch.Domain.Model.Items;

/// <summary>How well a bot aims and what it likes to do. Times in seconds, offsets in world units beside the target.</summary>
public sealed record BotBehaviourStrategy
{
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
    public const string PatrolWeight = "patrol_weight";
    public const string CaptureWeight = "capture_weight";
    public const string AttackWeight = "attack_weight";
    public const string OrtoOffsetInitial = "orto_offset/initial";
    public const string OrtoOffsetDecreaseTime = "orto_offset/decrease_time";
    public const string OrtoOffsetRandomizeIntervalMin = "orto_offset/randomize_interval_min";
    public const string OrtoOffsetRandomizeIntervalMax = "orto_offset/randomize_interval_max";
    public const string OrtoOffsetRandomizeMin = "orto_offset/randomize_min";
    public const string OrtoOffsetRandomizeMax = "orto_offset/randomize_max";
    public const string CanForceKillPlayer = "force_kill";

    public static Validated<BotBehaviourStrategies> LoadFrom(ICatalog catalog)
    {
        var strategies = new BotBehaviourStrategies();
        var errors = new List<ValidationError>();
        foreach (var item in catalog.FindItemBlueprints("bot_behaviour"))
        {
            var strategy = Create(item);
            if (strategy.IsFail) errors.AddRange(strategy.Errors);
            else strategies.Add(item.Id.Value, strategy.Value);
        }

        return errors.Count > 0 ? Validated.Fail<BotBehaviourStrategies>(errors) : Validated.Success(strategies);
    }

    public static Validated<BotBehaviourStrategy> Create(ItemBlueprint item)
    {
        var errors = new List<ValidationError>();
        var strategy = new BotBehaviourStrategy
        {
            PatrolWeight = Number(PatrolWeight),
            CaptureWeight = Number(CaptureWeight),
            AttackWeight = Number(AttackWeight),
            OrtoOffsetInitial = Number(OrtoOffsetInitial),
            OrtoOffsetDecreaseTime = Number(OrtoOffsetDecreaseTime),
            OrtoOffsetRandomizeIntervalMin = Number(OrtoOffsetRandomizeIntervalMin),
            OrtoOffsetRandomizeIntervalMax = Number(OrtoOffsetRandomizeIntervalMax),
            OrtoOffsetRandomizeMin = Number(OrtoOffsetRandomizeMin),
            OrtoOffsetRandomizeMax = Number(OrtoOffsetRandomizeMax),
            CanForceAttackPlayer = Take(Validate.ShouldHasBoolAttr(item, CanForceKillPlayer, false)),
        };
        return errors.Count > 0 ? Validated.Fail<BotBehaviourStrategy>(errors) : Validated.Success(strategy);

        float Number(BundlePath path) => (float)Take(Validate.ShouldHasDoubleAttr(item, path));

        T? Take<T>(Validated<T> result)
        {
            if (result.IsSuccess) return result.Value;
            errors.AddRange(result.Errors);
            return default;
        }
    }
}
