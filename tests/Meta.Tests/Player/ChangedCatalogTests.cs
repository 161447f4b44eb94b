/*
 * Checks that a player keeps his team when the catalog stops knowing parts of it and later knows
 * them again. The theory runs once for each entry in a table of catalog edits. It builds a team on
 * the full content, swaps in an edited catalog, signs in and plays on, then puts the first catalog
 * back. The team is written down as text at the start and at the end, and the two texts must be
 * equal.
 */
using Tharn.Meta.Commands;

namespace Tharn.Meta.Tests;

public class ChangedCatalogTests
{
    /// <summary>
    /// The key names the test case and finds the edit again inside the test. An edit works on a
    /// fresh `Content()`, so cases don't disturb each other.
    /// </summary>
    private static readonly Dictionary<string, Action<TestCatalog>> Changes = new()
    {
        ["a basic module has another name"] = catalog => catalog.Rename("alpha_weapon_1", "alpha_weapon_new"),
        ["a creature has left"] = catalog => catalog.Without("beta_showcase"),
        ["all that he has have left"] = catalog => catalog.Without("beta_showcase").Rename("alpha_initial", "alpha_new_initial")
            .With("old_initial", ("old_tharn_id", "alpha_new_initial")).Set("initial/tharn", "alpha_new_initial"),
        ["creatures have a level less"] = catalog => catalog.Without("beta_3"),
        ["a place for an ability has left"] = catalog => catalog.Without("beta_as2"),
        ["their own ability has another name"] = catalog => catalog
            .Rename("ram_base", "bite_base").Rename("ram_1", "bite_1").Rename("ram_2", "bite_2").Rename("ram_3", "bite_3")
            .With("alpha_base", ("ability", "bite")).With("alpha_as1", ("default_ability", "bite"))
            .With("beta_base", ("ability", "bite")).With("beta_as1", ("default_ability", "bite")),
    };

    public static TheoryData<string> Names => [.. Changes.Keys];

    /// <summary>The second creature has a place for an ability more, and is on no offer.</summary>
    private static TestCatalog Content() => new TestCatalog().With("beta_as2", ("coming_soon", false))
        .Without("beta_offer", "beta_bundle_detail", "beta_bundle_money", "beta_bundle_tharn");

    /// <summary>Meanwhile he can play with all the rest.</summary>
    [Theory]
    [MemberData(nameof(Names))]
    public void WhatTheCatalogDoesntKnowIsBackWhenItDoes(string change)
    {
        using var game = new TestGame(Content());
        var player = game.SignIn();
        game.Change(player, live =>
        {
            // The second creature must stand in the team, because several edits touch only its
            // entries and the checks below look at installed creatures.
            var beta = live.Inventory.GrantTharn(new TestPlayer(new TestCatalog()), ItemBlueprintId.ValueOf("beta_showcase"), 3, null);
            live.DropTeam.InstallTharnToSlot(2, beta.Id);
        });
        var (known, before) = (game.Catalog, Describe());

        var changed = Content();
        Changes[change](changed);
        game.Catalog = changed.Raw();
        player = game.SignIn();
        game.Send(player, Command.ChangeName("Rexford"));
        var team = game.View(player).DropTeam.FindAllInstalledTharn().ToList();
        // `Assert.All` passes on an empty list, so without this line an emptied team would go
        // unnoticed.
        Assert.NotEmpty(team);
        Assert.All(team, tharn => Assert.True(tharn.FullPower.FullPower > 0 && tharn.AbilitySlots[0].Ability.IsExists));
        Assert.All(team, tharn => Assert.All(tharn.WeaponSlots, slot => Assert.True(slot.IsDetailInstalled)));

        game.Catalog = known;
        // `Describe` reads the captured `player`, so the new sign-in has to be assigned before it
        // is called again.
        player = game.SignIn();
        Assert.Equal(before, Describe());

        string Describe()
        {
            var view = game.View(player);
            return string.Join("; ", view.DropTeam.FindAllInstalledTharn().Select(tharn =>
                $"{tharn.TharnBlueprintId} {tharn.Level}: {string.Join(' ', tharn.WeaponSlots.Select(slot => slot.Detail.Id))}"));
        }
    }
}
