/*
 * Keeps one view model for each owned creature and for each kind on sale, and brings them up to
 * date from a player snapshot and the catalog. UpdateProfile first works out the free details, the
 * team slots and the counts, because the models' Update calls take them in. It then runs a round
 * on each Models store: Begin, followed by a Take for each entry. A model taken in two successive
 * rounds is the same object, so references to it stay good across updates.
 */
using Tharn.Meta;

namespace Client.Lobby;

using Tharn = global::Tharn.Meta.Tharn;

/// <summary>The models of all creatures that a player has or can get. Each keeps its model for as long as it is there.</summary>
public sealed class TharnViewModelCache
{
    private readonly FreeDetails _freeDetails = new([], []);
    private readonly Models<TharnItemViewModel> _items = new();
    private readonly Models<TharnBlueprintViewModel> _blueprints = new();

    /// <summary>In the order in which the player got them.</summary>
    public IReadOnlyList<TharnItemViewModel> TharnItems => _items.InOrder;

    /// <summary>In the catalog's order.</summary>
    public IReadOnlyList<TharnBlueprintViewModel> TharnBlueprints => _blueprints.InOrder;

    /// <summary>
    /// An item id below 1 stands for a kind on sale, anything higher for a creature the player
    /// owns. Gives null when the last update did not take that id.
    /// </summary>
    public TharnViewModel? FindTharn(ContentId id) => id.ItemId < 1 ? _blueprints.Find(id) : _items.Find(id);

    public void UpdateProfile(TharnPlayerSnapshot player, ITharnCatalog catalog)
    {
        var tharns = player.Inventory.FindAllTharn();
        UpdateFreeDetails(player.Inventory, tharns);
        // The index is given before empty slots are filtered out, so it is the place among all
        // slots. With slots 1, 2 and 3 and nothing in 2, the creature in 3 still gets index 2.
        // ToDictionary throws if one creature stands in two slots.
        var slots = player.DropTeam.FindAllSlots().OrderBy(slot => slot.Number)
            .Select((slot, index) => (Id: new SlotId(index, slot.Number), Tharn: slot.InstalledTharnId))
            .Where(slot => slot.Tharn.IsExists).ToDictionary(slot => slot.Tharn.Value, slot => slot.Id);
        var counts = tharns.CountBy(tharn => tharn.BalancePrefix).ToDictionary();
        _items.Begin();
        foreach (var tharn in tharns)
        {
            // A creature outside the team gets null here, not a default SlotId.
            SlotId? slot = slots.TryGetValue(tharn.Id, out var id) ? id : null;
            _items.Take(tharn.ToContentId()).Update(player, tharn, _freeDetails, counts[tharn.BalancePrefix], slot);
        }

        _blueprints.Begin();
        foreach (var blueprint in catalog.Tharns)
        {
            // A kind the player has none of counts as 0. Once the count reaches MaxCount the kind
            // is not taken, and so its sale model drops out of the list.
            var count = counts.GetValueOrDefault(blueprint.BalancePrefix);
            if (count < blueprint.MaxCount && blueprint.IsAvailableInShop(player.Experiments.GetExperimentGroup))
                _blueprints.Take(blueprint.ToContentId()).Update(player, blueprint, _freeDetails, count);
        }
    }

    private void UpdateFreeDetails(TharnInventory inventory, IReadOnlyList<Tharn> tharns)
    {
        Fill(_freeDetails.Weapon, inventory.WeaponDetails, tharns.SelectMany(tharn => tharn.WeaponSlots));
        Fill(_freeDetails.Armor, inventory.ArmorDetails, tharns.SelectMany(tharn => tharn.ArmorSlots));

        static void Fill<T>(List<ContentId> free, IEnumerable<Detail<T>> details, IEnumerable<DetailSlot<T>> slots)
            where T : IDetailBlueprint
        {
            // The lists are emptied and refilled in place, since the same FreeDetails object is
            // handed to the models at each update.
            free.Clear();
            var equipped = slots.SelectMany(slot => slot.TryGetDetail()).Select(detail => detail.Id).ToHashSet();
            free.AddRange(details.Where(detail => !equipped.Contains(detail.Id)).Select(static detail => detail.ToContentId()));
        }
    }

    /// <summary>Whoever is not taken between two beginnings has gone.</summary>
    private sealed class Models<T> where T : TharnViewModel, new()
    {
        private readonly List<T> _inOrder = new(100);
        private Dictionary<ContentId, T> _current = new(100);
        private Dictionary<ContentId, T> _previous = new(100);

        public IReadOnlyList<T> InOrder => _inOrder;

        public T? Find(ContentId id) => _current.GetValueOrDefault(id);

        /// <summary>
        /// Starts a round. The last round's models move to _previous, where Take can find them, and
        /// those of the round before are let go. A creature that misses one whole round therefore
        /// gets a new model if it returns.
        /// </summary>
        public void Begin()
        {
            (_current, _previous) = (_previous, _current);
            _current.Clear();
            _inOrder.Clear();
        }

        /// <summary>Whoever is taken twice is there once.</summary>
        public T Take(ContentId id)
        {
            if (_current.TryGetValue(id, out var taken)) return taken;
            var model = _previous.GetValueOrDefault(id) ?? new T();
            _current.Add(id, model);
            _inOrder.Add(model);
            return model;
        }
    }
}
