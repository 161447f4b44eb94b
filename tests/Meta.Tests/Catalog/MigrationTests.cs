namespace Tharn.Meta.Tests;

public sealed class MigrationTests
{
    [Theory]
    [InlineData("alpha_initial", "ALPHA_initial", "new_tharn_id/old_tharn_id: Values must be different")]
    [InlineData("alpha_showcase", "gone", "old_tharn_id: Migrated tharn id must be ended with '_initial'")]
    [InlineData("alpha_initial", "gone", "new_tharn_id: Tharn not exists 'gone'")]
    [InlineData("alpha_initial", "beta_showcase",
        "new_tharn_id/old_tharn_id: Both tharns must have the same base balance, but they have: alpha, beta")]
    public void AStartingCreatureBecomesItsTwin(string old, string @new, string mistake)
    {
        var errors = Errors(new TestCatalog().With("old_initial", ("old_tharn_id", old), ("new_tharn_id", @new)));
        Assert.Equal([mistake], errors);
    }

    [Fact]
    public void EachCreatureIsReplacedOnce()
    {
        var twice = new TestCatalog().Item(
            "again", "migration_THARN6790", ("old_tharn_id", "alpha_initial"), ("new_tharn_id", "alpha_showcase"));
        Assert.Equal(["old_tharn_id: Duplicate tharn id 'alpha_initial'"], Errors(twice));
    }

    [Theory]
    [InlineData("Weapon", "cannon", 0, null)]
    [InlineData("gem", "green", 5, null)]
    [InlineData("gem", "purple", 5, "thing: Unexpected gem 'purple'. Valid values: Red,Green,Blue")]
    [InlineData("perk", "Gone", 5, "thing: Perk not found 'Gone'")]
    [InlineData("Boots", "x", 5, "category: Unknown value 'boots'. Valid values: weapon, armor, perk")]
    [InlineData("armor", "gone", -1, "compensation/amount: Value must be >= 0")]
    public void WhatWasTakenOutIsPaidFor(string category, string thing, int amount, string? mistake)
    {
        var errors = Errors(new TestCatalog().Item("taken", "migration_THARN7222",
            ("category", category), ("thing", thing), ("compensation/currency", "soft"), ("compensation/amount", amount)));
        Assert.Equal(mistake is null ? [] : [mistake], errors);
    }

    private static IEnumerable<string> Errors(TestCatalog catalog) =>
        TharnCatalog.CreateWithValidation(catalog.Raw(), validateOfferConditions: false).Errors
        .Select(error => $"{error.PropertyName}: {error.ErrorMessage}");
}
