namespace Tharn.Meta.Tests;

public sealed class PlayerRecordTests
{
    private static readonly DateTimeOffset Start = new(2027, 1, 1, 12, 0, 0, TimeSpan.Zero);

    private readonly TestPlayer _player = new(new TestCatalog());

    [Fact]
    public void PaymentsMoveBackDayByDay()
    {
        var payments = _player.Live.Profile.Payments;
        Assert.Equal(0, payments.GetPaymentSumPeriod(30, Start));
        payments.AddPayment("4.99 USD", Start);
        payments.AddPayment("1.5", Start.AddHours(30));
        payments.AddPayment("free", Start.AddHours(31));
        Assert.Equal((6.49, 4.99), (Math.Round(payments.PaymentSum, 2), payments.PaymentMax));
        Assert.Equal([1, 6, 6], new[] { 1, 2, 90 }.Select(days => payments.GetPaymentSumPeriod(days, Start.AddHours(30))));

        // A clock that went back must not break the history.
        payments.AddPayment("10", Start.AddDays(-5));
        payments.AddPayment("1", Start.AddDays(200));
        Assert.Equal(1, payments.GetPaymentSumPeriod(90, Start.AddDays(200)));
    }

    /// <summary>Whoever plays with him gets the rest of his profile.</summary>
    [Fact]
    public void WhatAPlayerBuysIsPrivate()
    {
        var profile = _player.Live.Profile;
        var before = Known();
        profile.Payments.AddPayment("4.99 USD", Start);
        profile.IncrementBuyCount(ProductId.ValueOf("chest"));
        Assert.Equal(6, Known().Except(before).Count(TharnProfile.IsPrivate));
        Assert.Equal(before, Known().Where(path => !TharnProfile.IsPrivate(path)));

        BundlePath[] Known() => [.. _player.Stored().Raw.Profile.Attributes.Select(one => one.Key).OrderBy(path => path.Value)];
    }

    [Fact]
    public void BattlesAddUpAndTheBestStays()
    {
        var statistics = _player.Live.Profile.BattleStatistics;
        statistics.UpdateDamage(int.MaxValue);
        statistics.UpdateDamage(300);
        statistics.IncAchievementCount("Top_Kills");
        statistics.IncAchievementCount("top_kills");
        Assert.Equal((int.MaxValue, int.MaxValue + 300L, 1), (statistics.TopDamage, statistics.TotalDamage, statistics.IncGamesCount()));
        Assert.Equal([new PlayerBattleStatistics.Achievement("top_kills", 2)], statistics.GetAchievements());
    }

    [Fact]
    public void AnExperimentMayGiveItsGroupsOtherCreaturesToBeginWith()
    {
        var catalog = TharnCatalog.Create(new TestCatalog().Set("initial/tharn", "alpha_initial;BETA_showcase,")
            .Set("initial/tharn_B", "beta_showcase").Raw());
        var settings = Settings.Create(catalog).Value;
        Assert.Equal("Player", settings.InitialPlayerName);
        Assert.Equal(["alpha_initial", "beta_showcase"], Begin(default));
        Assert.Equal(["beta_showcase"], Begin(Option.Some(ExperimentGroup.B)));
        Assert.Equal(["alpha_initial", "beta_showcase"], Begin(Option.Some(ExperimentGroup.C)));

        var unknown = new TestCatalog().Set("initial/tharn", "gamma").Raw();
        Assert.Equal(
            ["Tharn blueprint with ID 'gamma' does not found", "Catalog settings should contains default drop team setting"],
            Settings.ValidateInitialTharns(unknown.Settings, catalog.Tharns).Errors.Select(error => error.ErrorMessage));

        IEnumerable<string> Begin(Option<ExperimentGroup> group) => settings.InitialTharnsFor(group).Select(tharn => tharn.Id.Value);
    }
}
