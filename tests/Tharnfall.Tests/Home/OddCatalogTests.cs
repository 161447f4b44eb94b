using Engine;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Domain.Model.Items;
using Tharn.Meta;
using Tharn.Meta.Tests;

namespace Tharnfall.Tests.Home;

/// <summary>
/// Whatever an operator writes: the check refuses it, or the lobby can show it. A hundred values are wrong at once, so that one visit tries
/// them all.
/// </summary>
public sealed class OddCatalogTests(ITestOutputHelper output)
{
    private const int Seed = 11;
    private const int Oddities = 150;
    private const int Clicks = 200;

    /// <summary>These are for the fight alone, or name a record, which another check looks up.</summary>
    private static readonly string[] Elsewhere =
        ["parameters/", "perkmod/", "weakspot/", "spawn/", "orto_", "match_", "gameplay_", "tower_", "tokens", "core_", "db_id", "dbid"];

    private readonly Random _random = new(Seed);

    [Fact]
    public void TheLobbyShowsWhatTheCheckLetsPass()
    {
        using var visitor = new Visitor(framesToAnswer: 0, change: Spoil);
        var map = new PressMap(_random);
        for (var click = 0; click < Clicks; click++)
        {
            var sight = visitor.Sight;
            var buttons = visitor.FindButtons().Where(static button => !WayHomeTests.LeadsAway(button.Key)).ToDictionary();
            if (click % 15 < 14 && map.Choose(sight, buttons.Keys) is { } chosen)
            {
                visitor.Click(buttons[chosen]);
                visitor.Wait(0.5);
                map.Learn(sight, chosen, visitor.Sight);
                continue;
            }

            for (var press = 0; press < 12 && !visitor.IsHome; press++)
            {
                visitor.Press(Key.Escape);
                visitor.Wait(0.3);
            }
        }

        Assert.Equal("", string.Join('\n', visitor.Errors.Distinct()));
    }

    private ICatalog Spoil(ICatalog catalog)
    {
        var oddities = FindOddities(catalog).ToArray();
        _random.Shuffle(oddities);
        var passed = Keep(catalog, [], oddities[..Oddities]);
        output.WriteLine(string.Join('\n', passed.Select(oddity => oddity.Name)));
        return Apply(catalog, passed);
    }

    /// <summary>Each setting, and each attribute of one item of a kind, with all that it should not be.</summary>
    private IEnumerable<Oddity> FindOddities(ICatalog catalog)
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
            var (item, path, value) = same[_random.Next(same.Count)];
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
    private static Oddity[] Keep(ICatalog catalog, Oddity[] kept, Oddity[] more)
    {
        if (more.Length == 0 || Passes(Apply(catalog, [.. kept, .. more]))) return [.. kept, .. more];
        if (more.Length == 1) return kept;
        var half = more.Length / 2;
        return Keep(catalog, Keep(catalog, kept, more[..half]), more[half..]);
    }

    private static bool Passes(ICatalog catalog) => PlayCheck.FindMistakes(catalog).Count == 0
        && TharnCatalog.CreateWithValidation(catalog, validateOfferConditions: true) is { IsSuccess: true } parsed
        && PlayCheck.FindMistakes(parsed.Value).Count == 0;

    private static ICatalog Apply(ICatalog catalog, Oddity[] oddities)
    {
        var spoilt = new TestCatalog(catalog);
        foreach (var oddity in oddities) oddity.Write(spoilt);
        return spoilt.Raw();
    }

    private sealed record Oddity(string Name, Action<TestCatalog> Write);
}
