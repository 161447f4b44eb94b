using System.Text;
using System.Text.Json;
using Client.Screens;
using Client.Texts;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Bundles;
using Session.Models;
using Tharn.Common.Logger;
using Tharn.Content;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>An entry of the inbox, with its texts as they are shown.</summary>
/// <param name="Id">Null for what the game itself tells.</param>
/// <param name="Link">Empty for none.</param>
public sealed record ShortNewsData(string? Id, string DbId, string Title, string SubTitle, string Link, string DescriptionInbox)
{
    public bool IsUnread { get; init; }
}

/// <summary>The page that the present catalog names.</summary>
/// <param name="findMetaData">Screens are there before anybody has signed in.</param>
public sealed class CompensationLink(Func<IMetaData> findMetaData) : ICompensationLink
{
    public string GetCompensationLink() => CompensationUtils.GetCompensationLink(findMetaData());
}

/// <summary>
/// Tells players what they got for equipment that a change of the game took away. The signs in it are those of the inbox's list.
/// </summary>
public static class CompensationUtils
{
    private const string ForThis = " <sprite=8> ";
    private const string Count = " <sprite=9> ";
    private const string Heading = "<alpha=#e6>", Faded = "<alpha=#8c>";

    public static ShortNewsData GetCompensationNewsData(IMetaData metaData) => new(
        null, "compensation", LocalizationWrapper.Localize("factionsnews.inbox.header"),
        LocalizationWrapper.Localize("factionsnews.inbox.subheader"),
        GetCompensationLink(metaData), LocalizationWrapper.Localize("factionsnews.inbox.text"));

    /// <summary>Empty where the catalog names none.</summary>
    public static string GetCompensationLink(IMetaData metaData) =>
        metaData.Catalog.Raw.Settings.GetStringOptional("news016_migrationlink").GetOrElse("")!;

    /// <param name="metaData">Knows the creatures and their shards.</param>
    /// <param name="tharnDb">Knows what everything is called.</param>
    /// <param name="report">JSON, as the player's profile has it.</param>
    /// <returns>Null for a report that can't be read; the log says why.</returns>
    public static string? GenerateCompensationList(IMetaData metaData, ITharnDb tharnDb, string report)
    {
        try
        {
            return new Writer(metaData, tharnDb).Write(JsonSerializer.Deserialize<RediriCompensationReport>(report)!);
        }
        catch (Exception exception)
        {
            Log.Exception(exception);
            return null;
        }
    }

    private sealed class Writer(IMetaData metaData, ITharnDb tharnDb)
    {
        private readonly StringBuilder _text = new();
        private readonly ILookup<int, TharnSize> _sizes = metaData.Catalog.Tharns.ToLookup(tharn => tharn.TharnDbId,
            tharn => tharn.InitialBalance.Size);

        public string Write(RediriCompensationReport report)
        {
            if (report.Perks is { Count: > 0 })
            {
                _text.Append(LocalizationWrapper.Localize("factionsnews.compensation.modules"));
                WriteThings(report.Perks, perk => Name(((IItemUiDescription?)tharnDb.GetPerk(perk.DbId))?.DisplayName)
                    + Count + LocalizationWrapper.Localize("common.level.plain", perk.Level is { } level ? level : ""));
                _text.Append('\n');
            }

            if (report.Gems is { Count: > 0 }) WriteGems(report.Gems);
            if (report.Weapons is { Count: > 0 })
            {
                _text.Append('\n').Append(LocalizationWrapper.Localize("factionsnews.compensation.weapons"));
                WriteThings(report.Weapons, weapon => Name(tharnDb.GetWeaponSettingsById(weapon.DbId)?.UiSettings?.DisplayName));
                _text.Append('\n');
            }

            if (report.Armors is { Count: > 0 })
            {
                _text.Append('\n').Append(LocalizationWrapper.Localize("factionsnews.compensation.armor"));
                WriteThings(report.Armors, armor => Name(tharnDb.GetArmorSettings(armor.DbId)?.UiSettings?.DisplayName));
            }

            return _text.ToString();
        }

        /// <summary>Small creatures first.</summary>
        private void WriteThings(
            Dictionary<int, List<RediriCompensationReport.ThingCompensation>> things,
            Func<RediriCompensationReport.ThingCompensation, string> describe)
        {
            foreach (var (tharnDbId, lost) in things.OrderBy(pair => _sizes[pair.Key].FirstOrDefault()).ThenBy(pair => pair.Key))
            {
                _text.Append('\n').Append(Heading).Append(LocalizationWrapper.Localize(tharnDb.GetUi(tharnDbId)?.DisplayName))
                    .Append(Faded);
                foreach (var thing in lost)
                    _text.Append('\n').Append(describe(thing)).Append(ForThis).Append(Describe(thing.Currency, thing.Amount));
            }
        }

        private void WriteGems(List<RediriCompensationReport.GemCompensation> gems)
        {
            _text.Append('\n').Append(LocalizationWrapper.Localize("factionsnews.compensation.charges")).Append(Faded);
            foreach (var gem in gems.OrderBy(gem => gem.Kind).ThenBy(gem => gem.Size))
            {
                _text.Append('\n')
                    .Append(LocalizationWrapper.Localize(gem.Kind == PerkGemKind.Red ? "gem.red" : "gem.green",
                        new SlotNumber(gem.Size).Name))
                    .Append(Count).Append(LocalizationWrapper.Localize("shards.count", gem.Count))
                    .Append(ForThis).Append(Describe(gem.Currency, gem.Amount));
            }

            _text.Append('\n');
        }

        /// <summary>What has left the game may have left its databases, too.</summary>
        private static string Name(string? key) =>
            LocalizationWrapper.Localize(string.IsNullOrEmpty(key) ? "factionsnews.compensation.gone" : key);

        /// <summary>Empty for a currency that the game does not know.</summary>
        private string Describe(string currencyName, int amount)
        {
            if (string.IsNullOrEmpty(currencyName)) return "";
            var currency = Currency.ValueOf(currencyName);
            if (currency == TharnCurrency.Soft) return $"<sprite=4> {amount}";
            if (currency == TharnCurrency.Hard) return $"<sprite=3> {amount}";
            if (!metaData.Catalog.Shards.FindBy(currency).TryGetValue(out var shard)) return "";
            var sign = shard.Rarity switch { Rarity.Base => 10, Rarity.Common => 5, Rarity.Rare => 6, Rarity.Epic => 7, _ => 11 };
            return $"<sprite={sign}> {amount} {LocalizationWrapper.Localize("shards.dna.tharn", "@" + tharnDb.GetUi(shard.TharnDbId)?.DisplayName)}";
        }
    }
}
