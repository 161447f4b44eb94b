using Engine;
using Match.Testing;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Catalogs;
using Tharn.Common;
using Tharn.Meta;
using Tharn.Net;
using Tharn.Net.Bots;
using Tharn.Sim.Physics;
using Tharn.Sim.Rules;

namespace Match.Tests.Matches;

/// <summary>Whatever slips into the numbers of a fight: the check of the content names it, or everybody fights on.</summary>
public sealed class OddNumbersTests(ContentFixture content, ITestOutputHelper output) : IClassFixture<ContentFixture>
{
    private const int Bots = 12;
    private const int OfEach = 4;
    private const int Seconds = 60;

    /// <summary>In place of what it can't read a match has numbers of its own, and says so.</summary>
    private static readonly string[] Unread = ["Parameter '", "Failed to parse '", "Multiplication is not defined"];

    private static readonly BundleValue[] Odd = [-1, -0.5, 0, 0.5, 999_999, int.MaxValue, "many"];

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void WhatTheCheckLetsPassStopsNoMatch(int seed)
    {
        using var runtime = new Runtime();
        using var log = EngineLog.Record();
        var random = new Random(seed);
        var names = content.Catalog.Tharns.Select(tharn => tharn.Name).Distinct().ToArray();
        random.Shuffle(names);
        var creatures = Array.ConvertAll(names[..Bots], name => Spoil(content.CreateTharn(name), random));
        var settings = Spoil("settings", content.Catalog.GetGameSettings(ReadonlyBundle.Empty), random);
        var map = content.Content.MapDb.GetSettings("Map01")!.EcsId;
        var rules = content.Content.GamePlaySettings;
        using var game = new GameInstanceBuilder(
            new GameServices(new SpeedUpTimeService(), content.Templates, new RuleBookFactory(rules), rules),
            new GameSetup("odd", map, MatchMode.Conquest, seed)
            {
                DamageTypes = content.Catalog.DamageTypes,
                Settings = settings,
                Teams = state => new DebugTeams(state, bots: Bots),
                DropTeams = (_, _) => content.CreateDropTeamBuilder(new OneEach(creatures)),
                BotSettings = _ => new BotSettingProvider(content.Catalog),
                Navigation = _ => new BotNavigation(MapNavigation.GetWorld(content.Templates.GetMapPrefab(map))),
            }).Complete();
        for (var tick = 0; tick < Seconds * 20; tick++) game.Tick();
        Assert.Equal(Bots, game.ClientManager.ConnectedClients.Count);
        Assert.DoesNotContain(log.Errors, error => !Unread.Any(error.StartsWith));
    }

    private DropTeamTharn Spoil(DropTeamTharn tharn, Random random) => tharn with
    {
        Stats = tharn.Stats with { Bundle = Spoil($"{tharn.Stats.TharnDbId}", tharn.Stats.Bundle!, random) },
        Abilities = Array.ConvertAll(
            tharn.Abilities, ability => ability with { Bundle = Spoil(ability.Name!, ability.Bundle!, random) }),
    };

    /// <summary>The check looks at numbers of a fight wherever they stand.</summary>
    private IReadonlyBundle Spoil(string name, IReadonlyBundle sheet, Random random)
    {
        var numbers = sheet.Where(one => one.Value.AsObject() is int or long or double).Select(one => one.Key).ToArray();
        random.Shuffle(numbers);
        var spoilt = sheet.ToDictionary(BundlePathComparer.Instance);
        foreach (var path in numbers[..OfEach]) spoilt[path] = Odd[random.Next(Odd.Length)];
        var raw = content.Catalog.Raw;
        var catalog = new Catalog(raw.Version, raw.With(new ReadonlyBundle(spoilt, copyOnWrite: false)), raw.Parts);
        foreach (var mistake in PlayCheck.FindMistakes(catalog))
        {
            if (sheet.GetOptional(mistake.PropertyName).TryGetValue(out var sound)) spoilt[mistake.PropertyName] = sound;
        }

        output.WriteLine($"{name}: {string.Join(", ", numbers[..OfEach].Select(path => $"{path} = {spoilt[path]}"))}");
        return new ReadonlyBundle(spoilt, copyOnWrite: false);
    }

    private sealed class OneEach(DropTeamTharn[] creatures) : IDropTeamBuilderStrategy
    {
        private int _next;

        public void GatherDropTeam(List<DropTeamTharn> dropTeam, string clientProfileId) =>
            dropTeam.Add(creatures[_next++ % creatures.Length]);

        public ClientProfileInfo GatherClientProfileInfo(string clientProfileId) => default;
    }
}
