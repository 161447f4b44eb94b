using Nexarch.Domain.Model.Items;
using Nexarch.Sandbox;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>A made-up player's creatures, for the samples of screens.</summary>
public static class SampleInventory
{
    private static readonly (string Name, int Level)[] Team = [("bruiser", 8), ("glasshorn", 5), ("sprinter", 2)];

    /// <summary>He has three creatures and the money for more.</summary>
    public static IPlayerInventoryViewModel Create(ITharnCatalog catalog)
    {
        var player = BotBuilder.With(catalog);
        for (var index = 0; index < Team.Length; index++)
        {
            var (name, level) = Team[index];
            player.InstallTharn(ItemBlueprintId.ValueOf(name + "_showcase"), index + 1, tharn => tharn.UpgradeToLevel(level));
        }

        var inventory = new PlayerInventoryViewModel();
        inventory.Update(new TharnPlayerSnapshot(player.CreateSnapshot("Kestrel"), PlayerDataVersion.Initial, catalog), catalog);
        return inventory;
    }
}
