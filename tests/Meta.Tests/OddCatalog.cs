namespace Tharn.Meta.Tests;

/// <summary>A catalog with a hundred wrong values at once: all that the check lets pass.</summary>
internal static class OddCatalog
{
    /// <summary>These are for the fight alone, or name a record, which another check looks up.</summary>
    private static readonly string[] Elsewhere =
        ["parameters/", "perkmod/", "weakspot/", "spawn/", "orto_", "match_", "gameplay_", "tower_", "tokens", "core_", "db_id", "dbid"];

    /// <param name="catalog">The sound one.</param>
    /// <param name="random">Draws what is wrong.</param>
    /// <param name="count">How many values are tried.</param>
    /// <param name="names">Told of each that is wrong now.</param>
    /// <param name="mayWarn">Also those that the author is only warned of.</param>
    public static ICatalog Spoil(ICatalog catalog, Random random, int count, Action<string> names, bool mayWarn = true)
    {
        var oddities = FindOddities(catalog, random).ToArray();
        random.Shuffle(oddities);
        var passed = Keep(catalog, [], oddities[..count], mayWarn);
        names(string.Join('\n', passed.Select(oddity => oddity.Name)));
        return Apply(catalog, passed);
    }

    /// <summary>Each setting, and each attribute of one item of a kind, with all that it should not be.</summary>
    private static IEnumerable<Oddity> FindOddities(ICatalog catalog, Random random)
    {
        foreach (var (path, value) in catalog.Settings.Where(setting => !IsElsewhere(setting.Key)))
        {
            yield return new Oddity($"without {path}", spoilt => spoilt.Unset(path));
            foreach (var wrong in Wrong(value)) yield return new Oddity($"{path} = {wrong}", spoilt => spoilt.Set(path, wrong));
        }

        var attributes =
            from item in catalog.ItemBlueprints
            from attribute in item.Attributes
            where !IsElsewhere(attribute.Key)
            group (Item: item, Path: attribute.Key, attribute.Value) by (string.Join(',', item.Tags), attribute.Key.Value);
        foreach (var same in attributes.Select(group => group.ToList()))
        {
            var (item, path, value) = same[random.Next(same.Count)];
            yield return new Oddity($"{item.Id} without {path}", spoilt => spoilt.Item(
                item.Id.Value, item.Name, string.Join(',', item.Tags), [.. item.Prices.Values],
                [.. item.Attributes.Where(one => !one.Key.Equals(path)).Select(one => (one.Key, one.Value))]));
            foreach (var wrong in Wrong(value))
                yield return new Oddity($"{item.Id}: {path} = {wrong}", spoilt => spoilt.With(item.Id.Value, (path, wrong)));
        }
    }

    private static bool IsElsewhere(BundlePath path) => Elsewhere.Any(path.Value.Contains);

    private static BundleValue[] Wrong(BundleValue value) => value.AsObject() switch
    {
        int or long => [-1, 0, 1_000_000],
        double => [-1.0, 0.0, 1e6],
        bool flag => [!flag],
        string => ["", "nothing"],
        _ => [],
    };

    /// <summary>Of those that the check refuses, halves are tried until each is found.</summary>
    private static Oddity[] Keep(ICatalog catalog, Oddity[] kept, Oddity[] more, bool mayWarn)
    {
        if (more.Length == 0 || Passes(Apply(catalog, [.. kept, .. more]), mayWarn)) return [.. kept, .. more];
        if (more.Length == 1) return kept;
        var half = more.Length / 2;
        return Keep(catalog, Keep(catalog, kept, more[..half], mayWarn), more[half..], mayWarn);
    }

    private static bool Passes(ICatalog catalog, bool mayWarn) => !PlayCheck.FindMistakes(catalog).Any()
        && TharnCatalog.CreateWithValidation(catalog, validateOfferConditions: true) is { IsSuccess: true } parsed
        && !PlayCheck.FindMistakes(parsed.Value).Any()
        && (mayWarn || !PlayCheck.FindWarnings(catalog).Concat(PlayCheck.FindWarnings(parsed.Value)).Any());

    private static ICatalog Apply(ICatalog catalog, Oddity[] oddities)
    {
        var spoilt = new TestCatalog(catalog);
        foreach (var oddity in oddities) oddity.Write(spoilt);
        return spoilt.Raw();
    }

    private sealed record Oddity(string Name, Action<TestCatalog> Write);
}
