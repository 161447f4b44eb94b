namespace Tharn.Meta;

/// <summary>A task for players: what it counts, how far that must get, when it comes and goes, and what it pays.</summary>
public sealed class QuestBlueprint
{
    public static readonly Tag Tag = "quest";

    private static readonly BundlePath QuestGroupAttr = "QuestGroup";
    private static readonly BundlePath CounterFamilyAttr = "CounterFamily";

    public readonly ItemBlueprintId Id = Attributes.Custom(blueprint => blueprint.Id);
    public readonly IReadOnlyCollection<Tag> Tags = Attributes.Custom(blueprint => blueprint.Tags).Value;
    public readonly ItemBlueprintId QuestGroupId;

    /// <summary>It comes only with a new period of its group.</summary>
    public readonly bool GlobalTimerAffected;

    public readonly string CounterLuaScript;
    public readonly CounterFamily CounterFamily;
    public readonly int TargetCounterValue;
    public readonly string ActivateConditionLuaScript;
    public readonly string CompleteConditionLuaScript;

    /// <summary>Retires a quest that never began.</summary>
    public readonly string InvalidateConditionLuaScript;

    /// <summary>From its activation on; without one it never runs out.</summary>
    public readonly Option<TimeSpan> Duration;

    /// <summary>Those with the lowest come first, one of each priority at a time.</summary>
    public readonly int Priority;

    public readonly QuestContent Content;
    public readonly int UiOrder;
    public readonly string Rarity;
    public readonly int QuestDbId;

    /// <summary>A page that the quest sends its player to.</summary>
    public readonly Option<string> UrlRedirection;

    private QuestBlueprint(
        IReadOnlySet<ItemBlueprintId> groups,
        Func<Tag, Validated<QuestContent>> readContent,
        Action<string> tryCondition,
        Action<string> tryCounter)
    {
        // The order is that of the errors.
        QuestGroupId = Text(QuestGroupAttr, (blueprint, text) => ItemBlueprintId.ValueOf(text) is var id && groups.Contains(id)
            ? Validated.Success(id)
            : Validated.Fail<ItemBlueprintId>(QuestGroupAttr.Value, $"Unknown quest group with id '{id}'", blueprint));
        GlobalTimerAffected = Attributes.Bool("GlobalTimerAffected", true);
        CounterLuaScript = Script("Counter", tryCounter);
        CounterFamily = Text(CounterFamilyAttr, (_, text) => CounterFamily.TryGetValueOf(text, out var family)
            ? Validated.Success(family)
            : Validated.Fail<CounterFamily>(CounterFamilyAttr.Value, $"Unknown counter family '{text}'"));
        TargetCounterValue = Attributes.Int("TargetCounterValue");
        ActivateConditionLuaScript = Script("ActivateCondition", tryCondition);
        CompleteConditionLuaScript = Script("CompleteCondition", tryCondition);
        InvalidateConditionLuaScript = Script("InvalidateCondition", tryCondition);
        Duration = Attributes.Custom(blueprint => Validate.ShouldHasOptTimeSpanAttr(blueprint.Attributes, "Duration", blueprint));
        Priority = Attributes.Int("Priority");
        Content = Text("Content", (_, tag) => readContent(tag));
        UiOrder = Attributes.Int("ui/order");
        Rarity = Attributes.String("ui/rarity");
        QuestDbId = Attributes.Int("QuestDbId");
        UrlRedirection = Attributes.StringOpt("UrlRedirection");
    }

    public static bool IsQuestBlueprint(ItemBlueprint blueprint) => blueprint.HasTag(Tag);

    /// <summary>With the last argument, each script is run once, so that its author hears of a mistake.</summary>
    public static Validated<QuestBlueprint> CreateFrom(
        ICatalog catalog,
        IEnumerable<QuestGroupBlueprint> questGroups,
        TharnBlueprintCollection tharns,
        DetailsCollection<WeaponDetailBlueprint> weaponDetails,
        DetailsCollection<ArmorDetailBlueprint> armorDetails,
        IReadOnlyCollection<PremiumBlueprint> premiums,
        ItemBlueprint blueprint,
        bool validateConditions)
    {
        var conditions = validateConditions ? QuestContext.CreateValidating(catalog, tharns) : null;
        var counters = validateConditions ? CounterContext.CreateValidating(catalog, tharns) : null;
        return Parsers.Parse(catalog, blueprint, _ => new QuestBlueprint(
            questGroups.Select(group => group.Id).ToHashSet(),
            tag => QuestContent.Create(catalog, tharns, weaponDetails, armorDetails, premiums, tag),
            script => conditions?.Eval(script),
            script => counters?.Eval(script)));
    }

    private static Custom<T> Text<T>(BundlePath path, Func<ItemBlueprint, string, Validated<T>> read) => Attributes.Custom(blueprint =>
        Validate.ShouldHasStringAttr(blueprint, path).FlatMap(text => read(blueprint, text)));

    private static Custom<string> Script(BundlePath path, Action<string> tryOut) => Text(path, (blueprint, script) =>
    {
        try
        {
            tryOut(script);
            return Validated.Success(script);
        }
        catch (Exception error)
        {
            return Validated.Fail<string>($"Quest '{blueprint.Id}'", $"Failed evaluating script '{path}': {error.Message}", blueprint);
        }
    });
}
