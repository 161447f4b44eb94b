using Client.Samples;
using Nexarch.Domain.Model.Items;
using Nexarch.Domain.Model.Wallets;
using Nexarch.Sandbox;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>A made-up player's creatures, for the samples of screens.</summary>
public static class SampleInventory
{
    public const int Scutes = 20000, Amber = 440;

    /// <summary>Nearly all creatures are open to him.</summary>
    private const int Level = 100;

    private static readonly (string Name, int Level)[] Team = [("clubtail", 8), ("quillback", 10), ("fenwalker", 8)];

    /// <summary>Enough for the first; the second can be paid in scutes, the third in neither.</summary>
    private static readonly (string Name, int Amount)[] Strands = [("ripsaw", 40), ("emberjaw", 9), ("thrummer", 212)];

    /// <summary>He has three creatures and the money for more.</summary>
    public static IPlayerInventoryViewModel Create(ITharnCatalog catalog) => Read(catalog, Assemble(catalog));

    /// <summary>He has played for years: sixty creatures, and four hundred modules for them.</summary>
    public static IPlayerInventoryViewModel CreateCrowded(ITharnCatalog catalog)
    {
        var player = Assemble(catalog);
        var inventory = player.Create().Inventory;
        foreach (var tharn in Repeat(catalog.Tharns, 60 - Team.Length))
            inventory.Adopt(inventory.BackedInventory.GrantItem(tharn.Id, checkBlueprint: true));
        foreach (var detail in Repeat(catalog.WeaponDetails, 200)) inventory.GrantWeaponDetail(detail);
        foreach (var detail in Repeat(catalog.ArmorDetails, 200)) inventory.GrantArmorDetail(detail);
        return Read(catalog, player);

        static IEnumerable<T> Repeat<T>(IEnumerable<T> all, int count) =>
            Enumerable.Repeat(all, count).SelectMany(static part => part).Take(count);
    }

    private static BotBuilder Assemble(ITharnCatalog catalog)
    {
        var builder = BotBuilder.With(catalog);
        for (var index = 0; index < Team.Length; index++)
        {
            var (name, level) = Team[index];
            builder.InstallTharn(FindForSale(name), index + 1, tharn => tharn.UpgradeToLevel(level));
        }

        var player = builder.Create();
        PlayerLevelProgression.SetLevel(player.Profile.Attributes, Level);
        player.Wallet.Grant(Scutes, TharnCurrency.Soft, CurrencySource.Free);
        player.Wallet.Grant(Amber, TharnCurrency.Hard, CurrencySource.Free);
        foreach (var (name, amount) in Strands)
        {
            player.Wallet.Grant(
                amount, catalog.GetTharnBlueprint(FindForSale(name)).ShardCurrency, CurrencySource.Free);
        }
        return builder;
    }

    private static ItemBlueprintId FindForSale(string name) => ItemBlueprintId.ValueOf(name + "_showcase");

    private static PlayerInventoryViewModel Read(ITharnCatalog catalog, BotBuilder player)
    {
        var inventory = new PlayerInventoryViewModel();
        var snapshot = player.CreateSnapshot(SamplePlayer.Names[0]);
        inventory.Update(new TharnPlayerSnapshot(snapshot, PlayerDataVersion.Initial, catalog), catalog);
        return inventory;
    }
}
