using Nexarch.Domain.Model.Players;

namespace Tharn.Meta;

/// <summary>What a player was at one moment, as client, match server and squads read him. Nothing can be changed through it.</summary>
public sealed class TharnPlayerSnapshot : TharnPlayerView
{
    public readonly PlayerDataVersion Version;

    private readonly Lazy<IReadOnlyCollection<Joker>> _jokers;

    public TharnPlayerSnapshot(PlayerSnapshot player, PlayerDataVersion version, ITharnCatalog catalog)
        : this(player, version, catalog, new ProfileUnion(player.Profile), new InventoryUnion(catalog.Raw, player.Inventory))
    {
    }

    private TharnPlayerSnapshot(
        PlayerSnapshot player, PlayerDataVersion version, ITharnCatalog catalog, ProfileUnion profile, InventoryUnion inventory)
        : base(catalog, profile, player.Experiments, inventory, new WalletUnion(player.Wallet), new ScheduleUnion(player.Schedule))
    {
        Raw = player;
        Version = version;
        _jokers = new(() => Joker.FindAll(catalog, profile, VideoAdGlobal, inventory));
    }

    public PlayerSnapshot Raw { get; }

    public IReadOnlyCollection<GachaLine> Gacha => PlayerGacha.Lines;

    public IReadOnlyCollection<Joker> Jokers => _jokers.Value;
}
