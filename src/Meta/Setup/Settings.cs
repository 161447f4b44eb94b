/*
 * Reads the starting name and creatures of new players from the catalog settings. Create validates
 * both through CatalogCache; InitialTharnConfigurationAttributes lists which path belongs to which
 * group, and ValidateInitialTharns reads each path into a dictionary. The entry under the empty
 * group is everybody's, and InitialTharnsFor falls back to it, so validation insists that it
 * exists.
 */
namespace Tharn.Meta;

/// <summary>What a new player begins with: his creatures, which an experiment may choose otherwise for its groups.</summary>
public sealed class Settings
{
    /// <summary>Where errors of the catalog's settings stand.</summary>
    public static readonly IErrorLocation ErrorLocation = new CustomErrorLocation("Settings");

    /// <summary>
    /// Either sign separates ids, also mixed: "a,b;c" holds three.
    /// </summary>
    public static readonly char[] InitialTharnDelimiters = [',', ';'];

    private const string InitialTharnAttr = "initial/tharn";

    private readonly IReadOnlyDictionary<Option<ExperimentGroup>, IReadOnlyList<TharnBlueprint>> _initialTharnsByExperiment;

    private Settings(
        string initialPlayerName, IReadOnlyDictionary<Option<ExperimentGroup>, IReadOnlyList<TharnBlueprint>> initialTharnsByExperiment) =>
        (InitialPlayerName, _initialTharnsByExperiment) = (initialPlayerName, initialTharnsByExperiment);

    public string InitialPlayerName { get; }

    /// <summary>
    /// The result is cached under this key, so nothing else kept for the same catalog may use it.
    /// </summary>
    public static Validated<Settings> Create(ITharnCatalog catalog) => CatalogCache.Get(catalog.Raw, "__settings_key", (raw, _) =>
        Validated.From(
            ValidatePlayerName(raw.Settings),
            ValidateInitialTharns(raw.Settings, catalog.Tharns),
            (name, tharns) => new Settings(name, tharns)));

    public static Validated<string> ValidatePlayerName(IReadonlyBundle settings) =>
        Validate.ShouldHasStringAttr(settings, "initial/name", "Player", ErrorLocation);

    public static Validated<IReadOnlyDictionary<Option<ExperimentGroup>, IReadOnlyList<TharnBlueprint>>> ValidateInitialTharns(
        IReadonlyBundle settings, TharnBlueprintCollection tharns) =>
        Protected.Result<IReadOnlyDictionary<Option<ExperimentGroup>, IReadOnlyList<TharnBlueprint>>>(protector =>
        {
            var initialTharns = new Dictionary<Option<ExperimentGroup>, IReadOnlyList<TharnBlueprint>>();
            foreach (var (group, key) in InitialTharnConfigurationAttributes())
            {
                // The protector gathers errors over all groups, so the count is noted here to tell
                // later whether this group added one.
                var errors = protector.Errors.Count;
                // A missing setting counts as an empty text, and blank pieces are dropped: "a,,b;"
                // gives two ids.
                var ids = protector.Strip(Validate.ShouldHasOptStringAttr(settings, key, ErrorLocation)).GetOrElse("")
                    .Split(InitialTharnDelimiters).Where(id => !string.IsNullOrWhiteSpace(id)).Select(ItemBlueprintId.ValueOf);
                // ToList makes the lookups run now. Left lazy, they would add their errors only
                // when the list is read. Order and repeated ids are kept.
                var found = ids.Select(id => protector.Strip(tharns.Find(id).TryGetValue(out var tharn)
                    ? Validated.Success(tharn)
                    : Validated.Fail<TharnBlueprint>(key.Value, $"Tharn blueprint with ID '{id}' does not found", ErrorLocation))).ToList();
                // A group with no ids gets no entry, which is no error: its players start with
                // everybody's creatures.
                if (found.Count > 0 && protector.Errors.Count == errors) initialTharns[group] = found;
            }

            // The default key is the empty group. Without its entry, InitialTharnsFor would throw
            // for groups that have none of their own.
            if (!initialTharns.ContainsKey(default))
            {
                protector.Errors.Add(new ValidationError(
                    InitialTharnAttr, "Catalog settings should contains default drop team setting", ErrorLocation));
            }

            return initialTharns;
        });

    /// <summary>The path of everybody's creatures, then those of each group.</summary>
    public static IEnumerable<(Option<ExperimentGroup> Group, BundlePath Key)> InitialTharnConfigurationAttributes() =>
    [
        (default, InitialTharnAttr),
        .. Enum.GetValues<ExperimentGroup>().Select(group => (Option.Some(group), (BundlePath)$"{InitialTharnAttr}_{group}")),
    ];

    /// <summary>They go into the slots of the drop team in this order.</summary>
    public IReadOnlyList<TharnBlueprint> InitialTharnsFor(Option<ExperimentGroup> group) =>
        _initialTharnsByExperiment.TryGetValue(group, out var tharns) ? tharns : _initialTharnsByExperiment[default];
}
