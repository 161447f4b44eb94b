using Tharn.Meta;

namespace Client.Lobby;

/// <summary>A kind of creature that the player can still get.</summary>
public sealed class TharnBlueprintViewModel : TharnViewModel
{
    public TharnBlueprint Blueprint { get; private set; } = null!;

    internal void Update(TharnPlayerSnapshot player, TharnBlueprint blueprint, FreeDetails freeDetails, int ownedCount)
    {
        Blueprint = blueprint;
        Lock = LockInfo.OfTharn(player, blueprint);
        State = ContentState.Locked;
        StoreOrder = blueprint.ShowcaseOrder.GetOrElse(0);
        ShardsOwnedAmount = player.Wallet[blueprint.ShardCurrency];
        Stats = new(blueprint.InitialBalance);
        NextLevelStats = new(blueprint[Math.Min(blueprint.InitialLevel + 1, blueprint.Progression.LastLevel)]);
        var power = blueprint.InitialFullPower;
        Update(new OfferedEquipment(player, blueprint, freeDetails), blueprint, ownedCount, power, power);
    }
}
