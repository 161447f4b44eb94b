using Engine;
using Tharn.Content;
using Tharn.Meta;
using Tharn.Meta.Tests;

namespace Client.Lobby.Tests;

/// <summary>Twelve months of the game's own content, changed as operators change it, with players of every habit.</summary>
public sealed class YearTests
{
    private static readonly DateTime FirstDay = new(2026, 12, 20, 18, 0, 0, DateTimeKind.Utc);

    /// <summary>Each on top of those before.</summary>
    private static readonly (DateTime Day, Action<TestCatalog> Change)[] Changes =
    [
        // Everybody has the first of these, and some have bought the second.
        (new(2027, 1, 10), static catalog => catalog.Rename("barrel_long", "barrel_longer").Without("scope_far")),
        (new(2027, 2, 10), static catalog => catalog.Rename("horned_showcase", "horned_spring")
            .Set("initial/tharn", "sprinter_showcase,horned_spring,clubtail_showcase")),
        (new(2027, 3, 10), static catalog => catalog.Without("premium_30", "amber_520").With("sprinter_showcase", ("shard_amount", 20))),
        // An account had a hundred levels, and has eight.
        (new(2027, 4, 10), static catalog => catalog.Without([.. Enumerable.Range(9, 92).Select(level => $"player_progression_{level}")])),
        // The creature of this offer is too young for the ability that comes with it.
        (new(2027, 6, 1), static catalog => catalog.With("nova_base", ("required_tharn_level", 5)).Item(
            "gift", "content_offer_stormcrest", ("category", "ability"), ("thing", "nova/stormcrest/slot=2"), ("quantity", 1),
            ("IconSlotId", 4), ("Free", false), ("Bonus", false))),
        // A league goes with its chests, and a shop loses its visitors.
        (new(2027, 6, 10), static catalog => catalog.Without(["league_ancient", .. Enumerable.Range(21, 5).Select(row => $"battlechest_{row}")])
            .With("league_runner", ("rating", 400)).With("daily_shop_large", ("AvailableForLeague", "league_hunter,league_warden"))),
        (new(2027, 7, 10), static catalog => catalog
            .With("season_6", ("end_at", "10-09-2027")).With("season_7", ("start_at", "10-09-2027"))),
        (new(2027, 8, 10), static catalog => catalog.Without("offer_keys", "day_battles")),
    ];

    /// <summary>On the first day a backend starts that nobody has updated since December; on the second it is noticed.</summary>
    private static readonly (DateTime Day, DateTime Noticed)[] Relapses =
        [(new(2027, 5, 10), new(2027, 5, 17)), (new(2027, 9, 2), new(2027, 9, 4)), (new(2027, 11, 10), new(2027, 11, 20))];

    [Fact]
    public void NobodyIsLockedOutOrLosesWhatIsHis()
    {
        var editions = Publish();
        Resident[] residents =
        [
            new("plays every day", static _ => true),
            new("plays at weekends", static day => day.DayOfWeek is DayOfWeek.Saturday or DayOfWeek.Sunday),
            new("is away for four months", static day => day.Month is < 3 or > 6 && day.Day % 3 == 0)
            {
                OnlyFights = static day => day.Month == 2,
            },
            new("closes the game at every notice", static day => day.Day % 3 == 0) { ClosesAtNotices = true },
            new("pays before midnight", static day => day.Day % 2 == 0) { Pays = BuyPassAtTheLastMoment },
            new("buys each season's pass", static day => day.Day % 5 == 0) { Pays = BuyPass },
            new("buys an offer", static day => day.Day % 7 == 0) { Pays = static (now, _) => now.Month == 7 ? "offer_stormcrest" : null },
            new("owns everything", static day => day.Day % 4 == 0)
            {
                Begins = OwnEverything, Pays = static (now, _) => now.Day == 4 ? "amber_520" : now.Day == 8 ? "premium_30" : null,
            },
            new("had a clock a year ahead for a day", static _ => true) { ClockError = static day => OnTwelfthNight(day, 400) },
            new("had a clock years behind for a day", static _ => true) { ClockError = static day => OnTwelfthNight(day, -4000) },
        ];
        Parallel.ForEach(residents, resident => resident.Live(FirstDay, editions));
        foreach (var resident in residents) resident.Dispose();
        var complaints = string.Join(Environment.NewLine, residents.SelectMany(resident => resident.Complaints));
        Assert.True(complaints.Length == 0, complaints);
    }

    private static TimeSpan OnTwelfthNight(DateTime day, int error) =>
        TimeSpan.FromDays(day is { Month: 1, Day: 5 } ? error : 0);

    private static List<Edition> Publish()
    {
        var library = new ContentLibrary(new TypeCatalog(typeof(GameContent).Assembly), FolderSource.FindAbove("content"));
        var content = new TestCatalog(library.Load<AuthoredCatalog>("catalog.asset").ToCatalog());
        List<Edition> editions = [new(FirstDay, Check(content.Raw()))];
        foreach (var (day, change) in Changes)
        {
            change(content);
            editions.Add(new Edition(day, Check(content.Raw())));
        }

        var relapses = Relapses.SelectMany(relapse => new[]
        {
            editions[0] with { From = relapse.Day }, editions.Last(edition => edition.From < relapse.Day) with { From = relapse.Noticed },
        });
        return [.. editions.Concat(relapses.ToList()).OrderBy(edition => edition.From)];
    }

    /// <summary>An operator publishes nothing that the check refuses.</summary>
    private static ICatalog Check(ICatalog catalog)
    {
        var parsed = TharnCatalog.CreateWithValidation(catalog, validateOfferConditions: true);
        Assert.Empty(parsed.Errors);
        Assert.Empty(PlayCheck.FindMistakes(catalog).Concat(PlayCheck.FindMistakes(parsed.Value)));
        return catalog;
    }

    private static string? BuyPass(DateTimeOffset now, TharnPlayerSnapshot player) =>
        player.BattlepassManager.Battlepass.Filter(pass => pass.IsActive(now) && !pass.Purchased).TryGetValue(out var own)
            ? own.SeasonDescription.Sku
            : null;

    private static string? BuyPassAtTheLastMoment(DateTimeOffset now, TharnPlayerSnapshot player) =>
        BuyPass(now, player) is { } sku && BuyPass(now.AddDays(2), player) is null ? sku : null;

    private static void OwnEverything(TharnCatalog catalog, TharnPlayer player, ITharnAnalytics analytics)
    {
        foreach (var kind in catalog.Tharns.Where(kind => player.Inventory.TharnCount(kind) == 0))
            player.Inventory.GrantTharn(analytics, kind.Id, kind.Progression.LastLevel, null);
        var bearer = player.Inventory.FindAllTharn()[0];
        foreach (var detail in catalog.WeaponDetails) player.Inventory.GrantWeaponDetail(detail).InstallTo(bearer);
        foreach (var detail in catalog.ArmorDetails) player.Inventory.GrantArmorDetail(detail).InstallTo(bearer);
        player.Profile.Progression.Value.AddExp(analytics, int.MaxValue);
    }
}
