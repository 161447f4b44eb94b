namespace Tharn.Meta;

/// <summary>What an item costs: its catalog price, or the test price of the player's group in an experiment.</summary>
public sealed class PriceResolver
{
    public static readonly BundlePath ExperimentEnabledPath = "buy_price_experiment_enabled";

    public static readonly IReadOnlyList<ExperimentGroup> PriceExperimentGroups =
    [
        ExperimentGroup.A, ExperimentGroup.B, ExperimentGroup.C, ExperimentGroup.D,
        ExperimentGroup.E, ExperimentGroup.F, ExperimentGroup.G, ExperimentGroup.H,
    ];

    private readonly bool _experimentsEnabled;
    private readonly Option<Price> _defaultPrice;
    private readonly Dictionary<ExperimentGroup, Price> _testPrices;

    private PriceResolver(bool experimentsEnabled, Option<Price> defaultPrice, Dictionary<ExperimentGroup, Price> testPrices) =>
        (_experimentsEnabled, _defaultPrice, _testPrices) = (experimentsEnabled, defaultPrice, testPrices);

    /// <summary>The price at which the shop sells an item. One without a price can't be bought.</summary>
    public static Validated<PriceResolver> ForItem(ICatalog catalog, ItemBlueprint blueprint) =>
        Create(catalog, blueprint, blueprint.Prices.Values.FirstOption(), blueprint.Attributes, "buy_price");

    public static Validated<PriceResolver> Create(
        ICatalog catalog, IErrorLocation location, Option<Price> defaultPrice, IReadonlyBundle attributes, BundlePath testPricePathPrefix)
    {
        var enabled = Validate.ShouldHasBoolAttr(catalog.Settings, ExperimentEnabledPath, Settings.ErrorLocation, false);
        var errors = new List<ValidationError>(enabled.Errors);
        var testPrices = new Dictionary<ExperimentGroup, Price>();
        foreach (var group in PriceExperimentGroups)
        {
            var price = ParseExperimentGroupPrice(location, attributes, testPricePathPrefix, group);
            errors.AddRange(price.Errors);
            if (price.IsSuccess && price.Value.TryGetValue(out var testPrice)) testPrices.Add(group, testPrice);
        }

        return errors.Count > 0
            ? Validated.Fail<PriceResolver>(errors)
            : Validated.Success(new PriceResolver(enabled.Value, defaultPrice, testPrices));
    }

    public static Validated<Option<Price>> ParseExperimentGroupPrice(
        IErrorLocation location, IReadonlyBundle attributes, BundlePath prefix, ExperimentGroup group) =>
        PriceUtils.ParseTharnCurrencyPrice(location, attributes, $"{prefix}_amount/{group}", $"{prefix}_currency/{group}");

    /// <summary>
    /// The first of the shop's experiments that the player takes part in decides, even when it has no price for his group.
    /// </summary>
    public Option<Price> Resolve(Func<ExperimentId, Option<ExperimentGroup>> experiments) =>
        _experimentsEnabled
        && _defaultPrice.IsExists
        && ShopExperiments.FindGroup(experiments).TryGetValue(out var group)
        && _testPrices.TryGetValue(group, out var testPrice)
            ? Option.Some(testPrice)
            : _defaultPrice;
}
