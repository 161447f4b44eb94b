/*
 * Holds the account levels in order and turns total experience into a level. From reads the
 * entries of the catalog, sorts them, and builds a progression only if the levels run 1, 2, 3 and
 * so on. The constructor then sums their experience into lower bounds, which the lookups share.
 * Nothing changes after construction.
 */
namespace Tharn.Meta;

/// <summary>
/// The account levels of the catalog, from 1 on without gaps. The last one is never left, so its experience does not count.
/// </summary>
public sealed class PlayerProgression
{
    private const string Property = "Player progression";

    private static readonly Tag Tag = "player_progression";
    private static readonly BundlePath InitialExpPerBattlePath = "player_initial_exp_per_battle";

    private readonly IReadOnlyList<PlayerProgressionEntry> _levels;
    /// <summary>
    /// Total experience at which each level starts, at index level - 1. Levels that take 100, 200
    /// and 50 start at 0, 100 and 300; the final 50 is not used.
    /// </summary>
    private readonly int[] _loBounds;

    public PlayerProgression(IReadOnlyList<PlayerProgressionEntry> levels, int initialExpPerBattle)
    {
        (_levels, InitialExpPerBattle) = (levels, initialExpPerBattle);
        _loBounds = new int[levels.Count];
        // The sum is made in long and capped, since an int overflow would give negative bounds and
        // break the search by experience.
        for (var position = 1; position < levels.Count; position++)
            _loBounds[position] = (int)Math.Min(int.MaxValue, (long)_loBounds[position - 1] + levels[position - 1].Exp);
    }

    public int MaxLevel => _levels[^1].Level;

    public int MaxExp => _loBounds[^1];

    /// <summary>What an account that is older than the levels gets for each match that it has played.</summary>
    public int InitialExpPerBattle { get; }

    /// <summary>Nothing for a catalog without levels.</summary>
    public static Validated<Option<PlayerProgression>> From(ICatalog catalog)
    {
        var parsed = catalog.FindItemBlueprints(Tag).Select(blueprint => PlayerProgressionEntry.From(catalog, blueprint)).ToList();
        var levels = parsed.Where(level => level.IsSuccess).Select(level => level.Value).OrderBy(level => level.Level).ToList();
        if (levels.Count == 0) return Validated.Success(Option.None<PlayerProgression>());

        // Errors are gathered rather than returned at once, so one run reports bad entries, a
        // wrong start, the setting and holes together.
        var errors = parsed.SelectMany(level => level.Errors).ToList();
        if (levels[0].Level != 1)
        {
            errors.Add(new ValidationError(
                Property, $"Player progression should start from level 1, but {levels[0].Level} was found"));
        }

        var initialExp = Validate
            .ShouldHasIntAttr(
                catalog.Settings,
                InitialExpPerBattlePath,
                Settings.ErrorLocation,
                "Player level progression should has initial exp per battle")
            .And(
                exp => exp >= 0,
                InitialExpPerBattlePath.Value,
                "Player level progression initial exp per battle should be eq or greater then zero",
                Settings.ErrorLocation);
        errors.AddRange(initialExp.Errors);
        // Neighbours in the sorted list must differ by exactly one: 1, 2, 4 fails at the pair 2
        // and 4, and a duplicate 2, 2 fails as well. Lookups rely on this, because they take level
        // - 1 as the index.
        errors.AddRange(levels.Zip(levels.Skip(1))
            .Where(pair => pair.Second.Level != pair.First.Level + 1)
            .Select(pair => new ValidationError(
                Property, $"Player progression hole was found between levels {pair.First.Level} and  {pair.Second.Level}")));
        return errors.Count == 0
            ? Validated.Success(Option.Some(new PlayerProgression(levels, initialExp.Value)))
            : Validated<Option<PlayerProgression>>.Fail(errors);
    }

    public PlayerProgressionEntry GetLevelEntry(int level) => _levels[IndexOf(level)];

    public int GetLevelLoExpBound(int level) => _loBounds[IndexOf(level)];

    /// <summary>
    /// The upper bound is where the next level starts, so experience equal to it is already past
    /// this level.
    /// </summary>
    public int GetLevelHiExpBound(int level) => _loBounds[IndexOf(level) + 1];

    /// <summary>The level that so much experience leads to; a bound belongs to the higher one.</summary>
    public PlayerProgressionEntry GetLevelEntryByExp(int exp)
    {
        // With bounds 0, 100 and 300, experience 99 stays on level 1 and 100 gives level 2.
        // Anything from 300 up stops at the last entry, and a level that takes 0 is passed over at
        // once.
        var position = 0;
        while (position < _levels.Count - 1 && exp >= _loBounds[position + 1]) position++;

        return _levels[position];
    }

    private int IndexOf(int level) => level >= 1 && level < _levels.Count
        ? level - 1
        : throw new InvalidOperationException($"Unexpected player level: {level}");
}
