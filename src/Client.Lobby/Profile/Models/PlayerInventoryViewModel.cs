using Tharn.Meta;

namespace Client.Lobby;

/// <summary>The player's creatures, those that he can get, and his team.</summary>
public interface IPlayerInventoryViewModel
{
    /// <summary>All five slots, also those that the player does not have yet.</summary>
    IReadOnlyList<TharnSlotViewModel> DropTeam { get; }

    IReadOnlyList<TharnViewModel> AllTharnInStore { get; }

    IReadOnlyList<TharnViewModel> AllTharnInBag { get; }

    TharnViewModel? FindTharn(ContentId id);
}

/// <inheritdoc/>
public sealed class PlayerInventoryViewModel : IPlayerInventoryViewModel
{
    private readonly TharnViewModelCache _cache = new();
    private readonly TharnSlotViewModel[] _dropTeam;

    public PlayerInventoryViewModel() =>
        _dropTeam = [.. Enumerable.Range(0, TharnSlotViewModel.MaxCount).Select(index => new TharnSlotViewModel(_cache, index))];

    public IReadOnlyList<TharnSlotViewModel> DropTeam => _dropTeam;

    public IReadOnlyList<TharnViewModel> AllTharnInStore => _cache.TharnBlueprints;

    public IReadOnlyList<TharnViewModel> AllTharnInBag => _cache.TharnItems;

    public TharnViewModel? FindTharn(ContentId id) => _cache.FindTharn(id);

    public void Update(TharnPlayerSnapshot player, ITharnCatalog catalog)
    {
        _cache.UpdateProfile(player, catalog);
        var slots = player.DropTeam.FindAllSlots().OrderBy(slot => slot.Number).ToList();
        for (var index = 0; index < _dropTeam.Length; index++)
        {
            if (index < slots.Count) _dropTeam[index].Update(player, slots[index]);
            else _dropTeam[index].UpdateUnavailable(player, index + 1, catalog.FindSlotDescription(index + 1).GetOrElse(null));
        }
    }
}
