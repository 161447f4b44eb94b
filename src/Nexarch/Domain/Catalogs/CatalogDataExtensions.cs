using Nexarch.Common;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Items;

namespace Nexarch.Domain.Model.Catalogs;

/// <summary>Joins and changes catalog data.</summary>
public static class CatalogDataExtensions
{
    /// <summary>The same data with other settings or other items.</summary>
    public static CatalogData With(
        this ICatalogData data,
        IReadonlyBundle? settings = null,
        IReadOnlyDictionary<ItemBlueprintId, ItemBlueprint>? items = null,
        IEnumerable<BundlePath>? hiddenFromClient = null) =>
        new(
            settings ?? data.Settings,
            hiddenFromClient ?? data.SettingsHiddenFromClient,
            data.Experiments,
            items ?? data.ItemBlueprintsById,
            data.LootBoxes,
            data.StackableItems,
            data.Currencies,
            data.PushNotificationMessages,
            data.News,
            items is null ? data.Progressions : CatalogProgressionsFactory.CreateFrom(items));

    /// <summary>What clients get to know: neither hidden settings, nor which there are.</summary>
    /// <param name="hidden">By any part: one may hide what another one sets.</param>
    public static CatalogData ForClients(this ICatalogData data, IEnumerable<BundlePath> hidden) => data.With(
        settings: new ReadonlyBundle(
            data.Settings.ExceptBy(hidden, setting => setting.Key).ToDictionary(BundlePathComparer.Instance), copyOnWrite: false),
        hiddenFromClient: []);

    /// <summary>Joins the data of several parts. An entry must be in one part only; hidden settings may be named by several.</summary>
    public static CatalogData Join(IEnumerable<ICatalogData> datas)
    {
        var parts = datas.ToList();
        if (parts.Count == 0) throw new NexarchException("No catalogs");

        Dictionary<TKey, TValue> Unique<TKey, TValue>(
            Func<ICatalogData, IEnumerable<TValue>> entries, Func<TValue, TKey> key)
            where TKey : notnull => parts.SelectMany(entries).ToDictionary(key);

        return new CatalogData(
            new ReadonlyBundle(
                parts.SelectMany(part => part.Settings)
                    .ToDictionary(setting => setting.Key, setting => setting.Value, BundlePathComparer.Instance),
                copyOnWrite: false),
            parts.SelectMany(part => part.SettingsHiddenFromClient).Distinct(),
            Unique(part => part.Experiments, experiment => experiment.ExperimentId).Values,
            parts.SelectMany(part => part.ItemBlueprintsById).ToDictionary(),
            parts.SelectMany(part => part.LootBoxes),
            parts.SelectMany(part => part.StackableItems),
            Unique(part => part.Currencies, description => description.Currency).Values,
            parts.SelectMany(part => part.PushNotificationMessages).ToDictionary(),
            Unique(part => part.News, item => item.Id).Values,
            new CatalogProgressions(parts.SelectMany(part => part.Progressions)));
    }
}
