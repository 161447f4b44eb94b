using Engine;
using Nexarch.Common.Validation;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Domain.Model.Items;
using Tharn.Common.RuleBook;
using Tharn.Content;
using Tharn.Meta;
using Tharn.Sim.Rules;
using Tharn.Sim.Systems;
using WorldState = Tharn.Common.WorldState;

namespace Tharn.Net;

/// <summary>
/// Finds numbers of a catalog that are too large for the messages of a match, so that players would see others, and those that no match
/// reads. It writes down the rules of all matches and creatures as a match does, and asks the schema whether they fit.
/// </summary>
public sealed class WidthCheck(ITharnDb tharnDb, GamePlaySettings settings)
{
    private readonly RuleBookFactory _rules = new(settings);
    private readonly TableSet.Pools _pools = new();
    private readonly HashSet<int> _known = [.. Enumerable.Range(0, tharnDb.EntryCount).Select(tharnDb.GetTharnIdByIndex)];

    /// <summary>Which numbers of creatures and abilities matches have asked for.</summary>
    private readonly HashSet<BundlePath> _asked = new(BundlePathComparer.Instance);

    /// <param name="authored">What players are to have. It has no other mistakes.</param>
    /// <param name="published">What they have. They live with its mistakes, which are therefore only warnings.</param>
    public IEnumerable<ContentProblem> Run(AuthoredCatalog authored, ICatalog? published = null)
    {
        var compiled = authored.Compile();
        var known = published is not null
            && TharnCatalog.CreateWithValidation(published, validateOfferConditions: false) is { IsSuccess: true } readable
                ? FindMistakes(readable.Value).Select(compiled.Locate).ToHashSet()
                : [];
        var catalog = TharnCatalog.Create(compiled.ToCatalog());
        return
        [
            .. FindMistakes(catalog).Select(compiled.Locate).Distinct()
                .Select(mistake => mistake with { IsWarning = known.Contains(mistake) }),
            .. FindUnread(catalog).Select(compiled.Locate).Distinct().Select(unread => unread with { IsWarning = true }),
        ];
    }

    private IReadOnlyList<ValidationError> FindMistakes(TharnCatalog catalog)
    {
        // A match tells its log of what it can't read, and others tell the author.
        using var log = EngineLog.Record();
        var settings = catalog.Raw.Settings;
        return
        [
            .. Check(settings, _ => Meta.Settings.ErrorLocation, numbers => Write(catalog, numbers)),
            .. from league in catalog.Raw.FindItemBlueprints("league").Concat(catalog.Raw.FindItemBlueprints(GearScoreGroup.Tag))
               from mistake in Check(league.Attributes, _ => league, numbers => Write(catalog, new MergedAttributes(settings, numbers)))
               select mistake,
            .. FindKnown(catalog).SelectMany(tharn => CheckCreature(catalog, tharn)),
        ];
    }

    /// <summary>
    /// In place of a misspelt number a match takes one of its own. What it reads of any creature is spelt right, also where this one has no
    /// use for it.
    /// </summary>
    private IEnumerable<ValidationError> FindUnread(TharnCatalog catalog) =>
        from tharn in FindKnown(catalog)
        from name in tharn.Abilities.Select(ability => ability.Type.Value).Append(tharn.BalancePrefix.Value)
        from line in catalog.Raw.Progressions.FindProgression(name)
        from item in line.Levels.Concat(line.Base)
        from path in item.Attributes.Select(number => number.Key)
        where path.Value.Contains("parameters/", StringComparison.Ordinal) && !_asked.Contains(path)
        let meant = Spelling.Suggest(path.Value, _asked.Select(static asked => asked.Value))
        select new ValidationError(path.Value, "no match reads this number" + meant, item);

    private IEnumerable<TharnBlueprint> FindKnown(TharnCatalog catalog) =>
        catalog.Tharns.DistinctBy(tharn => tharn.BalancePrefix).Where(tharn => _known.Contains(tharn.TharnDbId));

    private IEnumerable<ValidationError> CheckCreature(TharnCatalog catalog, TharnBlueprint blueprint)
    {
        var levels = blueprint.Progression.Entries.Select(entry => entry.Balance).ToList();
        List<ValidationError> mistakes =
        [
            .. from level in levels
               from mistake in Check(
                   new HeardSettings(level.Attributes, _asked),
                   Locate(level.LevelBalanceBlueprint, level.BaseBalanceBlueprint.GetOrElse(null)),
                   numbers => Write(catalog, Describe(level, numbers)))
               select mistake,
            .. from ability in blueprint.Abilities
               from level in ability.Progression
               from mistake in Check(
                   new HeardSettings(level.Balance.Attributes, _asked), Locate(level.Balance.LevelBlueprint, level.Balance.BaseBlueprint),
                   numbers => Write(catalog, Describe(levels[0], null) with { Abilities = [Describe(ability, numbers)] }))
               select mistake,
        ];
        if (mistakes.Count > 0) return mistakes;

        // What it wears changes its numbers.
        var best = Describe(levels[^1], levels[^1].Attributes) with
        {
            Abilities = [.. blueprint.Abilities.Select(ability => Describe(ability, ability.Progression[^1].Balance.Attributes))],
        };
        return
            from detail in blueprint.WeaponSlots.SelectMany(slot => slot.Details).Concat<IDetailBlueprint>(
                blueprint.ArmorSlots.SelectMany(slot => slot.Details))
            from mistake in Check(
                detail.Attributes, _ => catalog.Raw.GetItemBlueprint(detail.BlueprintId),
                numbers => Write(catalog, best with { WeaponDetails = [new(true, detail.DbId, detail.Slot, numbers)] }))
            select mistake;
    }

    private static Func<BundlePath, IErrorLocation> Locate(ItemBlueprint level, ItemBlueprint? @base) =>
        path => @base is null || level.Attributes.GetOptional(path).IsExists ? level : @base;

    private static DropTeamTharn Describe(TharnBalance level, IReadonlyBundle? numbers) => new()
    {
        Stats = new()
        {
            TharnDbId = level.TharnDbId, Size = level.Size, Level = level.Level, Grade = level.Grade, Bundle = numbers,
            Power = new KeyReader(numbers).Whole("stats/power", 0, isOptional: true),
        },
    };

    private static DropTeamTharnAbility Describe(AbilityDescription ability, IReadonlyBundle numbers) =>
        new() { AbilityDbId = ability.AbilityDbId, Name = ability.Name, Rarity = ability.Rarity, Bundle = numbers };

    /// <summary>Names all that doesn't fit of the rules of a match, and of what it comes to by them.</summary>
    private List<string> Write(TharnCatalog catalog, IReadonlyBundle numbers)
    {
        var oversized = new List<string>();
        foreach (var mode in Enum.GetValues<MatchMode>())
        {
            var rules = _rules.CreateWithoutMap("", _pools, catalog.DamageTypes, mode, numbers);
            rules.FindOversized(oversized);
            var match = rules.Match[SingletonUtils.EntityId]!;
            new WorldState.TeamScore { Score = match.MaxScore }.FindOversized(oversized);
            // Its last second. Players are there long before the time to wait for them is up.
            new WorldState.Match
            {
                StateTimeout = match.MaxCombatPreparationDurationTicks + match.MaxCombatDurationTicks + match.PostCombatDurationTicks,
            }.FindOversized(oversized);
        }

        return oversized;
    }

    /// <inheritdoc cref="Write(TharnCatalog, IReadonlyBundle)"/>
    private List<string> Write(TharnCatalog catalog, DropTeamTharn tharn)
    {
        var oversized = new List<string>();
        foreach (var mode in Enum.GetValues<MatchMode>())
        {
            var rules = _rules.CreateWithoutMap("", _pools, catalog.DamageTypes, mode, null);
            new DropTeamBuilder(new One(tharn), tharnDb, null, catalog.Tharns).FillDropTeam(rules, "", 1, false);
            rules.FindOversized(oversized);
            new WorldState.Health { MaxHealth = rules.DropTeamMember.CmpAt(0).MaxHealth }.FindOversized(oversized);
        }

        return oversized;
    }

    private static IEnumerable<ValidationError> Check(
        IReadonlyBundle numbers, Func<BundlePath, IErrorLocation> locate, Func<IReadonlyBundle, List<string>> write) =>
        from wrong in WrongNumber.FindAll(numbers, changed => write(changed).Count)
        select new ValidationError(
            wrong.Path.Value, $"a match can't tell its players of {wrong.Value}; the nearest that it can is {wrong.Nearest}", locate(wrong.Path));

    private sealed class One(DropTeamTharn tharn) : IDropTeamBuilderStrategy
    {
        public void GatherDropTeam(List<DropTeamTharn> dropTeam, string clientProfileId) => dropTeam.Add(tharn);

        public ClientProfileInfo GatherClientProfileInfo(string clientProfileId) => default;
    }
}
