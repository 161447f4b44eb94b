using System.Globalization;
using Engine;
using Nexarch.Common;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Domain.Model.Experiments;
using Nexarch.Domain.Model.Items;
using Nexarch.Domain.Model.LootBoxes;
using Nexarch.Domain.Model.News;
using Nexarch.Domain.Model.PushNotification;
using Text = Nexarch.Domain.Model.PushNotification.Text;

namespace Tharn.Content;

/// <summary>Makes a catalog of authored files. A mistake leaves out what it is in, and the rest goes on.</summary>
internal sealed class CatalogCompiler(AuthoredCatalog source)
{
    /// <summary>A file that is listed twice counts once.</summary>
    private readonly AuthoredCatalogPart[] _parts = [.. source.Parts.Distinct()];

    private readonly List<ContentProblem> _problems = [];
    private readonly Dictionary<ItemBlueprintId, (string File, AuthoredAttributes Attributes)> _items = [];
    private readonly Dictionary<BundlePath, string> _settings = new(BundlePathComparer.Instance);

    /// <summary>Where all that is neither item nor setting stands, by the id that the framework makes of its name.</summary>
    private readonly Dictionary<object, string> _others = [];
    private readonly HashSet<string> _currencies =
        new(source.Parts.SelectMany(part => part.Currencies.Keys), StringComparer.OrdinalIgnoreCase);

    private AuthoredCatalogPart _part = new();

    public CompiledCatalog Run()
    {
        // Loot may be an item of any file.
        var items = _parts.ToDictionary(part => part, Items);
        var parts = _parts.ToDictionary(
            part => CatalogPartId.ValueOf(Path.GetFileNameWithoutExtension(part.Name)), part => Data(part, items[part]));
        return new CompiledCatalog(
            parts,
            [.. _problems.Distinct()],
            _items,
            _parts.ToDictionary(part => part.Name, part => part.Settings),
            _parts.SelectMany(part => part.LootBoxes, (part, box) => (Place: $"LootBox(id={box.Key})", part.Name, box.Value.Line))
                .DistinctBy(box => box.Place, StringComparer.OrdinalIgnoreCase)
                .ToDictionary(box => box.Place, box => (box.Name, box.Line), StringComparer.OrdinalIgnoreCase));
    }

    private ICatalogData Data(AuthoredCatalogPart part, Dictionary<ItemBlueprintId, ItemBlueprint> items)
    {
        _part = part;
        var settings = part.Settings.ToBundle();
        foreach (var (path, _) in settings)
        {
            if (!_settings.TryAdd(path, part.Name))
                Report(part.Settings.LineOf(path), "Settings", path.Value, $"stands in {_settings[path]} too");
        }

        return new CatalogData(
            new ReadonlyBundle(settings.Where(one => _settings[one.Key] == part.Name).ToDictionary(BundlePathComparer.Instance),
                copyOnWrite: false),
            part.HiddenSettings.Select(path => (BundlePath)path),
            [.. Make(part.Experiments, Experiment, experiment => experiment.ExperimentId)],
            items,
            [.. Make(part.LootBoxes, LootBox, box => box.Id)],
            [],
            [.. Make(part.Currencies, (id, currency) => new CurrencyDescription(
                Currency.ValueOf(id), currency.Initial, currency.Limit > 0 ? Option.Some(currency.Limit) : default, currency.Type),
                description => description.Currency)],
            Make(part.Messages, Message, message => message.Id).ToDictionary(message => message.Id),
            [.. Make(part.News, (id, news) => new NewsItemDescription(
                new NewsItemId(id),
                news.Languages.ToDictionary(language => new Locale(language.Key), language => language.Value.ToBundle()),
                news.Attributes.ToBundle()), item => item.Id)],
            CatalogProgressionsFactory.CreateFrom(items));
    }

    private Dictionary<ItemBlueprintId, ItemBlueprint> Items(AuthoredCatalogPart part)
    {
        _part = part;
        var made = new Dictionary<ItemBlueprintId, ItemBlueprint>();
        foreach (var (tag, items) in part.Items)
        {
            foreach (var (id, item) in items.Named) Add(id, item.Name, [tag, .. item.Tags], item.Prices, Merge(item, items.Common));

            foreach (var (index, row) in items.Rows.Index())
            {
                var attributes = Merge(row, items.Common);
                if (items.Number.Length > 0) attributes.AddMissing(items.Number, index + 1);
                Add($"{tag}_{index + 1}", row.Name, [tag, .. row.Tags], row.Prices, attributes);
            }
        }

        foreach (var (name, line) in part.Progressions)
        {
            var displayName = line.DisplayName.Length > 0 ? line.DisplayName : name;
            var (baseId, @base) = (name + CatalogProgressionsFactory.BaseBlueprintSuffix, Merge(line.Attributes, part.Common));
            Add(baseId, displayName, line.Tags, [], @base);
            for (var level = 0; level < Math.Max(line.Levels.Length, part.CommonLevels.Length); level++)
            {
                var common = part.CommonLevels.ElementAtOrDefault(level);
                var attributes = Merge(line.Levels.ElementAtOrDefault(level), line.EveryLevel, common);
                foreach (var (told, number) in part.CardNumbers)
                {
                    if (attributes.AddMissing(told, number, @base)) continue;
                    Report(@base.Line, baseId, number, "is missing");
                    // Else whoever reads the level would complain, too.
                    attributes.AddMissing(told, 0);
                }

                Add($"{name}_{level + 1}", displayName, part.LevelTags, [], attributes);
            }
        }

        return made;

        void Add(string id, string name, IEnumerable<string> tags, AuthoredMoney[] prices, AuthoredAttributes attributes)
        {
            var blueprintId = ItemBlueprintId.ValueOf(id);
            foreach (var price in prices)
            {
                CheckCurrency(price.Currency, price.Line, id);
                if (price.Amount < 0) Report(price.Line, id, "price", "nobody can pay less than nothing");
            }

            if (_items.TryAdd(blueprintId, (part.Name, attributes)))
            {
                made.Add(blueprintId, new ItemBlueprint(
                    blueprintId,
                    name.Length > 0 ? name : id,
                    [.. tags.Select(Tag.ValueOf)],
                    attributes.ToBundle(),
                    new Prices(prices.Select(price => price.ToPrice()))));
            }
            else
            {
                var (file, first) = _items[blueprintId];
                Report(attributes.Line, id, "", $"this id is taken by {file}({first.Line})");
            }
        }
    }

    private static AuthoredAttributes Merge(params ReadOnlySpan<AuthoredAttributes?> layers)
    {
        var merged = new AuthoredAttributes();
        foreach (var layer in layers)
        {
            if (layer is not null) merged.AddMissing(layer);
        }

        return merged;
    }

    private LootBox LootBox(string id, AuthoredLootBox box) => new(
        LootBoxId.ValueOf(id),
        [],
        default,
        [
            .. from @group in GroupsOf(id, box)
               let entries = @group.Value.Of.Select(loot => new LootBoxGroup.Entry(Thing(id, box, loot), loot.Weight, 1))
               select new LootBoxGroup(new LootBoxGroupId(@group.Key), @group.Value.Draws, entries),
        ]);

    private IEnumerable<KeyValuePair<string, AuthoredDraw>> GroupsOf(string id, AuthoredLootBox box)
    {
        if (box.Like.Length == 0) return box.Groups;
        if (_part.LootBoxes.GetValueOrDefault(box.Like) is { Like: "" } model)
            return model.Groups.Where(group => !box.Groups.ContainsKey(group.Key)).Concat(box.Groups);
        Report(box.Line, id, "like", $"no box \"{box.Like}\" stands alone in this file");
        return box.Groups;
    }

    /// <summary>An amount that can't be drawn as it is written would be drawn otherwise in play.</summary>
    private ILootBoxThing Thing(string id, AuthoredLootBox box, AuthoredLoot loot)
    {
        var line = loot.Line > 0 ? loot.Line : box.Line;
        if (loot.Min > loot.Max)
            Report(line, id, loot.Thing, $"the least amount {loot.Min} is above the greatest {loot.Max}");
        else if (loot.Step < 1 || (loot.Max - loot.Min) % loot.Step != 0)
            Report(line, id, loot.Thing, $"steps of {loot.Step} don't lead from {loot.Min} to {loot.Max}");

        if (loot.Thing == "nothing") return LootBoxThingNothing.Instance;
        if (_currencies.Contains(loot.Thing))
            return new LootBoxThingCurrency(Currency.ValueOf(loot.Thing), loot.Min, loot.Max, loot.Step, loot.ToBundle());
        var item = ItemBlueprintId.ValueOf(loot.Thing);
        if (!_items.ContainsKey(item))
            Report(line, id, loot.Thing, "is neither a currency nor an item" + Spelling.Suggest(loot.Thing, _currencies));
        return new LootBoxThingItem(item, loot.Min, loot.Max, loot.Step, loot.ToBundle());
    }

    private void CheckCurrency(string currency, int line, string id)
    {
        if (!_currencies.Contains(currency))
            Report(line, id, "price", $"there is no currency \"{currency}\"" + Spelling.Suggest(currency, _currencies));
    }

    private static ExperimentDescription Experiment(string id, AuthoredExperiment experiment)
    {
        return new ExperimentDescription(
            new ExperimentId(id),
            experiment.Groups.Select(group => new ExperimentRule(group.Key, group.Value)),
            experiment.NewPlayersOnly,
            Time(experiment.Start),
            Time(experiment.End));

        static Option<DateTimeOffset> Time(string text) => text.Length == 0 ? default : Option.Some(DateTimeOffset.ParseExact(
            text, ["dd-MM-yyyy", "dd-MM-yyyy HH:mm:ss"], CultureInfo.InvariantCulture, DateTimeStyles.AssumeUniversal));
    }

    private static PushNotificationDescription Message(string id, AuthoredMessage message)
    {
        return new PushNotificationDescription(
            new PushNotificationDescriptionId(id),
            message.Icon.Length > 0 ? Option.Some(message.Icon) : default,
            Words(message.Title),
            Words(message.Body),
            message.Attributes.ToBundle());

        static Option<Text> Words(Dictionary<string, string> words) => words.Count == 0 ? default : Option.Some(new Text(
            words.GetValueOrDefault("", ""),
            words.Where(one => one.Key.Length > 0).ToDictionary(one => new Locale(one.Key), one => one.Value)));
    }

    /// <summary>What a section of the file stands for, without the entries that the framework refuses.</summary>
    private IEnumerable<T> Make<TAuthored, T>(
        Dictionary<string, TAuthored> section, Func<string, TAuthored, T> make, Func<T, object> idOf)
        where T : class
    {
        foreach (var (id, authored) in section)
        {
            var line = (authored as AuthoredLootBox)?.Line ?? 0;
            T? made = null;
            try
            {
                made = make(id, authored);
            }
            catch (Exception mistake)
                when (mistake is NexarchException or ArgumentException or InvalidOperationException or FormatException)
            {
                Report(line, id, "", mistake.Message);
            }

            if (made is null) continue;
            if (_others.TryAdd(idOf(made), $"\"{id}\" in {_part.Name}")) yield return made;
            else Report(line, id, "", $"this id is taken by {_others[idOf(made)]}");
        }
    }

    private void Report(int line, string id, string field, string message) =>
        _problems.Add(new ContentProblem(_part.Name, line, id, field, message));
}
