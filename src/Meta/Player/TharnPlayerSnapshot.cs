using Nexarch.Domain.Model.Players;
using Nexarch.Sandbox;

namespace Tharn.Meta;

/// <summary>What a player was at one moment, as client, match server and squads read him. Nothing can be changed through it.</summary>
public sealed class TharnPlayerSnapshot : TharnPlayerView
{
    public readonly PlayerDataVersion Version;

    private readonly Lazy<IReadOnlyCollection<Joker>> _jokers;

    public TharnPlayerSnapshot(PlayerSnapshot player, PlayerDataVersion version, ITharnCatalog catalog)
        : base(
            catalog,
            new ProfileUnion(player.Profile),
            player.Experiments,
            new InventoryUnion(catalog.Raw, player.Inventory),
            new WalletUnion(player.Wallet),
            new ScheduleUnion(player.Schedule))
    {
        (Raw, Version, _jokers) = (player, version, new(FindJokers));
    }

    public PlayerSnapshot Raw { get; }

    public IReadOnlyCollection<GachaLine> Gacha => PlayerGacha.Lines;

    public IReadOnlyCollection<Joker> Jokers => _jokers.Value;
}
