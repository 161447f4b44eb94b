using Client.Content;
using Client.Lobby;
using Client.Startup;
using Engine;
using Nexarch.Common.Validation;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Domain.Model.News;
using Tharn.Content;
using Tharn.Meta;
using Tharn.Net;
using Workshop;

namespace Tharnfall.Audit;

/// <summary>Finds where databases and catalog disagree, before a match meets the creature or the map.</summary>
internal static class RecordAudit
{
    private const string Catalog = "catalog.asset";
    private const string Creatures = "tharndb.asset";
    private const string Maps = "mapdb.asset";
    private const string Store = "storedb.asset";
    private const string Seasons = "battlepassdb.asset";
    private const string Containers = "gachadb.asset";

    public static List<ContentProblem> Run(ContentLibrary library)
    {
        var (db, maps) = (library.Load<GameDb>("gamedb.asset"), library.Load<MapDb>(Maps).Maps);
        var authored = library.Load<AuthoredCatalog>(Catalog);
        List<ContentProblem> problems =
        [
            .. Twice(Creatures, nameof(TharnSettings.Id), db.Tharns.Select(tharn => $"{tharn.Id}")),
            .. Twice("abilitydb.asset", nameof(TharnAbilitySettings.Id), db.AbilityDb.Abilities.Select(ability => $"{ability.Id}")),
            .. Twice("weapondetaildb.asset", nameof(TharnWeaponDetailSettings.DbId),
                db.WeaponDetailDb.WeaponDetails.Select(detail => $"{detail.DbId}")),
            .. Twice("armordetaildb.asset", nameof(ArmorDetailSettings.DbId),
                db.ArmorDetailDb.ArmorDetails.Select(detail => $"{detail.DbId}")),
            .. Twice("summondb.asset", nameof(SummonSettings.Type), db.Summons.Select(summon => $"{summon.Type}")),
            .. Twice("leaguedb.asset", nameof(LeagueSettings.MetaId), db.LeagueDb.Leagues.Select(league => league.MetaId)),
            .. Twice(Maps, nameof(MapSettings.EcsId), maps.Select(map => $"{map.EcsId}")),
            .. Twice(Maps, nameof(MapSettings.MetaId), maps.Select(map => map.MetaId)),
            .. db.Tharns.SelectMany(Gaps),
            .. CatalogAudit.Run(authored),
            .. UnknownPreset(library.Load<OstrelConfig>(OstrelConfig.FileName)),
        ];
        if (problems.Exists(problem => !problem.IsWarning)) return problems;
        var content = new GameContent(library);
        var (catalog, compiled) = (content.Catalog, authored.Compile());
        return
        [
            .. problems, .. Disagreements(db, catalog, compiled), .. Unshown(library, db, maps, compiled), .. Latecomers(library, catalog),
            .. UnreadableNews(catalog.Raw),
            .. SettingAudit.Run(library, compiled),
            .. new WidthCheck(content.TharnDb, content.GamePlaySettings).Run(authored),
        ];
    }

    /// <summary>Without it players can't be asked whether they accept the terms, and so can't play.</summary>
    private static IEnumerable<ContentProblem> UnknownPreset(OstrelConfig config)
    {
        var (chosen, known) = (config.SelectedPresetId, config.Configs.Select(preset => preset.PresetId));
        if (chosen.Length > 0 && !known.Contains(chosen))
        {
            yield return new ContentProblem(
                OstrelConfig.FileName, 0, "", nameof(config.SelectedPresetId), $"there is no preset \"{chosen}\"{Spelling.Suggest(chosen, known)}");
        }
    }

    private static IEnumerable<ContentProblem> Twice(string file, string field, IEnumerable<string> ids) =>
        from id in ids.CountBy(id => id, StringComparer.OrdinalIgnoreCase)
        where id.Value > 1
        select new ContentProblem(file, 0, "", field, $"{id.Value} records have {id.Key}");

    /// <summary>A creature needs every part of its record.</summary>
    private static IEnumerable<ContentProblem> Gaps(TharnSettings tharn) =>
        from member in AuthoredType.Of(typeof(TharnSettings)).Members
        where member.Get(tharn) is null
        select new ContentProblem(Creatures, 0, tharn.Name, member.Name, "is not set");

    private static IEnumerable<ContentProblem> Disagreements(GameDb db, TharnCatalog catalog, CompiledCatalog compiled)
    {
        foreach (var tharn in db.Tharns.ExceptBy(catalog.Tharns.Select(blueprint => blueprint.TharnDbId), tharn => tharn.Id))
            yield return new ContentProblem(Creatures, 0, tharn.Name, "", $"no creature of the catalog has the \"tharn_db_id\" {tharn.Id}");

        foreach (var tharn in catalog.Tharns)
        {
            foreach (var lack in Lacks(db, tharn)) yield return compiled.Locate(tharn.Id, "", lack) with { Object = tharn.Name };
        }
    }

    /// <summary>What the catalog has needs a record of how it is shown.</summary>
    private static IEnumerable<ContentProblem> Unshown(
        ContentLibrary library, GameDb db, IEnumerable<MapSettings> maps, CompiledCatalog compiled)
    {
        var (store, containers) = (library.Load<StoreDb>(Store), library.Load<GachaDb>(Containers));
        var creatures = db.Tharns.Select(record => $"{record.Id}");
        (Tag Tag, BundlePath Path, string File, IEnumerable<string> Known)[] records =
        [
            ("weapon_detail", "db_id", "weapondetaildb.asset", db.WeaponDetailDb.WeaponDetails.Select(record => $"{record.DbId}")),
            ("armor_detail", "db_id", "armordetaildb.asset", db.ArmorDetailDb.ArmorDetails.Select(record => $"{record.DbId}")),
            ("product", "bank_db_id", Store, store.BankProducts.Concat(store.BankGachaKeys).Select(record => record.BankDbId)),
            ("offer", "offer_db_id", Store, store.Offers.Select(record => record.OfferDbId)),
            ("battlepass_season", "db_id", Seasons, library.Load<BattlePassDb>(Seasons).Seasons.Select(record => $"{record.DbId}")),
            ("quest", "QuestDbId", QuestsSettingsDb.FileName,
                library.Load<QuestsSettingsDb>(QuestsSettingsDb.FileName).QuestSettings.Select(record => $"{record.Id}")),
            ("battlepass_season", "tharn_db_id_1", Creatures, creatures),
            ("battlepass_season", "tharn_db_id_2", Creatures, creatures),
            ("gacha", "kind", Containers, containers.GachaSimpleContainers.Select(record => record.Kind)),
            ("gacha_schedule", "db_id", Containers, containers.GachaScheduledContainers.Select(record => $"{record.DbId}")),
        ];
        var catalog = compiled.ToCatalog();
        return
        [
            .. from record in records
               from item in catalog.FindItemBlueprints(record.Tag)
               from id in item.Attributes.GetOptional(record.Path)
               where !record.Known.Contains($"{id}", StringComparer.OrdinalIgnoreCase)
               select compiled.Locate(item.Id, record.Path.Value, $"{record.File} has no record \"{id}\""),
            .. Nameless("map", Maps, maps.Select(record => record.MetaId), StringComparer.OrdinalIgnoreCase),
            .. Nameless("league", "leaguedb.asset", db.LeagueDb.Leagues.Select(record => record.MetaId), StringComparer.Ordinal),
        ];

        IEnumerable<ContentProblem> Nameless(Tag tag, string file, IEnumerable<string> known, StringComparer comparer) =>
            from item in catalog.FindItemBlueprints(tag)
            where !known.Contains(item.Id.Value, comparer)
            select compiled.Locate(item.Id, "", $"{file} has no {tag} with this \"MetaId\"");
    }

    /// <summary>A newcomer would wait for whatever he meets and does not grow first.</summary>
    private static IEnumerable<ContentProblem> Latecomers(ContentLibrary library, TharnCatalog catalog)
    {
        var first = Description.Parse<FirstMatches>(library.Load<TextAsset>(FirstMatches.FileName).Text, FirstMatches.FileName);
        var bots = BotGeneratorConfig.Create(catalog).Strip("Bots");
        var met = bots.StarterAllyBotDefinitions.Concat(bots.StarterEnemyBotDefinitions)
            .SelectMany(bot => bot.Preset.DropTeam).SelectMany(slot => slot.Tharn).Select(choice => choice.Tharn)
            .Concat(Settings.Create(catalog).Strip("Settings").InitialTharnsFor(default)).Distinct().ToList();
        var modules = met.SelectMany(tharn => tharn.WeaponSlots.Select(slot => slot.Default.Map(module => module.BlueprintId.Value))
            .Concat(tharn.ArmorSlots.Select(slot => slot.Default.Map(module => module.BlueprintId.Value))));
        var maps = catalog.Maps.Where(map => map.RequiredGamesCount == 0).Select(map => map.Id.Value.ToLowerInvariant());
        return
            from late in met.Select(tharn => $"{tharn.BalancePrefix}").Except(first.Creatures)
                .Concat(modules.Select(module => module.GetOrElse("")).Except([.. first.Modules, ""])).Concat(maps.Except(first.Arenas))
            select new ContentProblem(FirstMatches.FileName, 0, "", "", $"lacks \"{late}\", which newcomers meet");
    }

    /// <summary>Players never see them.</summary>
    private static IEnumerable<ContentProblem> UnreadableNews(ICatalog catalog)
    {
        foreach (var news in catalog.News)
        {
            if (Try(news) is not { } mistake) continue;
            yield return new ContentProblem("catalog_news.asset", 0, $"{news.Id}", mistake.PropertyName, mistake.ErrorMessage)
            {
                IsWarning = true,
            };
        }

        static ValidationError? Try(NewsItemDescription news)
        {
            try
            {
                _ = new NewsData(new NewsItem(news.Id, news.DefaultAttributes));
                return null;
            }
            catch (Exception error)
            {
                return AttributeErrors.Describe(error, null) ?? new ValidationError("Attributes", error.Message);
            }
        }
    }

    private static IEnumerable<string> Lacks(GameDb db, TharnBlueprint tharn)
    {
        if (!db.Tharns.Exists(record => record.Id == tharn.TharnDbId)) yield return $"{Creatures} has no record {tharn.TharnDbId}";
        var abilityIds = db.AbilityDb.Abilities.Select(record => record.Id);
        foreach (var ability in tharn.Abilities.ExceptBy(abilityIds, ability => ability.AbilityDbId))
            yield return $"its ability \"{ability.Id}\" has no record {ability.AbilityDbId} in the database";
        foreach (var slot in tharn.WeaponSlots.Where(slot => slot.Details.Count == 0)) yield return NoDetail("weapon", slot.SlotNumber);
        foreach (var slot in tharn.ArmorSlots.Where(slot => slot.Details.Count == 0)) yield return NoDetail("armor", slot.SlotNumber);

        static string NoDetail(string kind, int slot) =>
            $"no {kind}_detail of catalog_equipment.asset for slot {slot} names it under \"tharn\"";
    }
}
