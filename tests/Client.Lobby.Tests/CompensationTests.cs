using Tharn.Content;

namespace Client.Lobby.Tests;

public sealed class CompensationTests
{
    /// <summary>The smaller creature first, although its id is the higher one; an unknown currency is left out.</summary>
    [Fact]
    public void AReportNamesWhatWasLostAndWhatWasPaid()
    {
        using var meta = new PlayedMetaData(CreatureRoomContent.Create().With("alpha_base", ("weight", "XL")));
        var names = new ScriptableTharnDb(
            new GameDb
            {
                Tharn_Db = { Tharns = [Creature(1, "alpha"), Creature(2, "beta")] },
                Perk_Db = { Perks = [new PerkSettings { Id = 3, UiSettings = new PerkUiSettings { Name = "steady" } }] },
            },
            new GemsDb());

        var text = CompensationUtils.GenerateCompensationList(meta, names, """
            { "Weapons": {}, "Armors": {},
              "Perks": { "1": [{ "DbId": 3, "Level": 2, "Currency": "soft", "Amount": 70 }], "2": [{ "DbId": 3, "Level": null, "Currency": "beta_showcase_shard", "Amount": 5 }] },
              "Gems": [{ "Kind": 2, "Size": 3, "Count": 4, "Currency": "tin", "Amount": 9 }, { "Kind": 2, "Size": 4, "Count": 1, "Currency": "", "Amount": 9 }] }
            """);

        Assert.Equal(
            """
            factionsnews.compensation.modules
            <alpha=#e6>beta<alpha=#8c>
            steady <sprite=9> common.level.plain <sprite=8> <sprite=5> 5 shards.dna.tharn
            <alpha=#e6>alpha<alpha=#8c>
            steady <sprite=9> common.level.plain <sprite=8> <sprite=4> 70

            factionsnews.compensation.charges<alpha=#8c>
            gem.green <sprite=9> shards.count <sprite=8> 
            gem.green <sprite=9> shards.count <sprite=8> 

            """,
            text);
        Assert.Null(CompensationUtils.GenerateCompensationList(meta, names, "{ broken"));
    }

    private static TharnSettings Creature(int id, string name) =>
        new() { Id = id, UiSettings = new TharnUiSettings { DisplayName = name } };
}
