using Engine;
using Nexarch.Common.Validation;
using Nexarch.Domain.Model.Catalogs;
using Tharn.Meta;

namespace Tharn.Content;

/// <summary>Finds all mistakes of an authored catalog at once, each with its file and line.</summary>
public static class CatalogAudit
{
    private const int MostRounds = 8;

    /// <summary>Parsed progressions are kept by version, so each attempt needs one of its own.</summary>
    private static int _attempt = int.MinValue;

    /// <summary>
    /// A piece with a mistake hides those that build on it: offers can't be read without creatures. So what is wrong gets the value that
    /// similar items have, and the catalog is read again.
    /// </summary>
    /// <param name="authored">What players are to have.</param>
    /// <param name="published">What they have. They live with its mistakes, which are therefore only warnings.</param>
    public static IReadOnlyList<ContentProblem> Run(AuthoredCatalog authored, ICatalog? published = null)
    {
        var compiled = authored.Compile();
        var parts = compiled.Parts.ToDictionary();
        var (mistakes, warnings) = (PlayCheck.FindMistakes(Join(parts)).ToList(), PlayCheck.FindWarnings(Join(parts)).ToList());
        var mender = new CatalogMender(Join(parts).Settings);
        for (var round = 0; round < MostRounds; round++)
        {
            var catalog = TharnCatalog.CreateWithValidation(Join(parts), validateOfferConditions: true);
            Add(mistakes, catalog.IsSuccess ? PlayCheck.FindMistakes(catalog.Value) : catalog.Errors);
            if (catalog.IsSuccess) Add(mistakes, TryAsClient(catalog.Value.Raw));
            if (catalog.IsSuccess) Add(warnings, PlayCheck.FindWarnings(catalog.Value));
            if (catalog.IsSuccess || !mender.Mend(parts, catalog.Errors)) break;

            void Add(List<ValidationError> all, IEnumerable<ValidationError> found) =>
                all.AddRange(round == 0 ? found : found.Where(mender.IsFresh));
        }

        var known = FindMistakes(published).Select(compiled.Locate).ToHashSet();
        // All levels of a creature can have one mistake.
        return
        [
            .. compiled.Problems
                .Concat(mistakes.Select(compiled.Locate).Select(mistake => mistake with { IsWarning = known.Contains(mistake) }))
                .Concat(warnings.Select(compiled.Locate).Select(warning => warning with { IsWarning = true }))
                .DistinctBy(problem => (problem.File, problem.Line, problem.Field, problem.Message)),
        ];
    }

    /// <summary>What players may have of a published catalog that the authored one takes away, by the files that had it.</summary>
    public static IReadOnlyList<ContentProblem> FindLosses(AuthoredCatalog authored, ICatalog published) =>
    [
        .. PlayCheck.FindLosses(published, Join(authored.Compile().Parts.ToDictionary()))
            .Select(loss => new ContentProblem($"{loss.Location}.asset", 0, loss.PropertyName, "", loss.ErrorMessage)),
    ];

    /// <summary>Clients read the catalog too, and get it without some settings.</summary>
    private static IEnumerable<ValidationError> TryAsClient(ICatalog whole)
    {
        if (whole.SettingsHiddenFromClient.Count == 0) return [];
        var known = new Catalog(NextVersion(), whole.ForClients(whole.SettingsHiddenFromClient), whole.Parts);
        return TharnCatalog.CreateWithValidation(known, validateOfferConditions: false).Errors.Select(error => new ValidationError(
            error.PropertyName, $"clients can't do without what is hidden from them: {error.ErrorMessage}", error.Location));
    }

    /// <summary>Of a catalog that can't be read, players have nothing.</summary>
    private static IEnumerable<ValidationError> FindMistakes(ICatalog? published) =>
        published is not null && TharnCatalog.CreateWithValidation(published, validateOfferConditions: false) is { IsSuccess: true } catalog
            && !TryAsClient(published).Any()
            ? PlayCheck.FindMistakes(published).Concat(PlayCheck.FindMistakes(catalog.Value))
            : [];

    private static Catalog Join(Dictionary<CatalogPartId, ICatalogData> parts)
    {
        var version = NextVersion();
        return Catalog.FromParts(parts.Select(part => new CatalogPart(part.Key, version, part.Value, deleted: false)));
    }

    private static CatalogVersion NextVersion() => CatalogVersion.ValueOf(Interlocked.Increment(ref _attempt));
}
