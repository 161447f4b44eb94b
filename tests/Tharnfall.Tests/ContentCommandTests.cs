using System.Text;
using Engine;
using Tharnfall.Audit;
using Tharnfall.Commands;
using Workshop;

namespace Tharnfall.Tests;

public sealed class ContentCommandTests
{
    [Fact]
    public void TheProjectsOwnContentHasNoMistakes()
    {
        using var runtime = new Runtime();
        // The guide's example is known to all tests, and names files that only they have.
        var ofTests = $"which {typeof(ContentCommandTests).Assembly.GetName().Name} needs";
        Assert.DoesNotContain(
            ContentAudit.Run(ContentFiles.Open(ContentHalf.Both)), problem => !$"{problem}".EndsWith(ofTests, StringComparison.Ordinal));
    }

    [Theory]
    [InlineData("tharndb.asset", "creature.sprinter", "creature.sprintre", "DisplayName: texts.csv has no key \"creature.sprintre\"; did")]
    [InlineData("tharndb.asset", "sprinter_r.prefab", "nobody_r.prefab", "RenderPrefabName: there is no file \"nobody_r.prefab\"")]
    [InlineData("tharndb.asset", "\"Id\": 2,", "\"Id\": 1,", "Id: 2 records have 1")]
    [InlineData("abilitydb.asset", "\"Id\": 2,", "\"Id\": 1,", "abilitydb.asset: Id: 2 records have 1")]
    [InlineData("weapondetaildb.asset", "\"DbId\": 2,", "\"DbId\": 1,", "weapondetaildb.asset: DbId: 2 records have 1")]
    [InlineData("tharndb.asset", "\"Camera\": \"camera.asset\",", "", "sprinter: Camera: is not set")]
    [InlineData("ostrelconfig.asset", "\"SelectedPresetId\": \"local\"", "\"SelectedPresetId\": \"lokal\"",
        "SelectedPresetId: there is no preset \"lokal\"; did you mean \"local\"?")]
    [InlineData("texts.csv", "The Basin,Das Becken", "The Basin,", "map/basin/name: has no text in German")]
    [InlineData("texts.csv", "The Basin,Das Becken", "The Basin, new,Das Becken", "map/basin/name: has 5 columns in place of 4")]
    [InlineData("texts.csv", "map/ravine/name", "map/basin/name", "map/basin/name: stands 2 times")]
    [InlineData("texts.csv", "PostCombatPointLimit,", "PostCombatTimeLimit,", "PostCombatTimeLimit: stands 2 times")]
    [InlineData("texts.csv", "The Basin,Das Becken", "The Basin,\"Das Becken", "): has a quote without a second one")]
    [InlineData("texts.csv", ",", ";", "texts.csv(1): has no commas between its columns")]
    [InlineData("texts.csv", "by {0},von {0}", "by {0},von", "battle.killcam.2: has other places for values in German than in English")]
    [InlineData("texts.csv", "The Basin,Das Becken", "The Basin,Das B\uFFFDcken", "): is not in UTF-8: save the file so")]
    [InlineData("texts.csv", "The Basin,", "The @{map.none},", "English: No value for inner key map.none in value of key map/basin/name")]
    [InlineData("mapdb.asset", "\"RenderSceneName\": \"basin\"", "\"RenderSceneName\": \"bowl\"", "there is no scene \"bowl\"")]
    [InlineData("mapdb.asset", "basin.nav", "bowl.nav", "NavMesh: there is no file \"bowl.nav\"")]
    [InlineData("muzzle_repeater.prefab", "event:/", "event:/Lost", "audiodb.asset has no event \"event:/Lost")]
    [InlineData("tharndb.asset", "\"Id\": 2,", "\"Id\": 92,", "quillback: tharndb.asset has no record 2")]
    [InlineData("storedb.asset", "\"amber_3\"", "\"amber_33\"", "): amber_1100: bank_db_id: storedb.asset has no record \"amber_3\"")]
    [InlineData("leaguedb.asset", "\"league_runner\"", "\"league_walker\"", "): league_runner: leaguedb.asset has no league with this")]
    [InlineData("catalog_settings.asset", "\"match_MaxScore\"", "\"match_MaxScroe\"",
        "): Settings: match_maxscroe: no rule reads this setting; did you mean \"match_MaxScore\"?")]
    [InlineData("catalog_settings.asset", "\"match_MaxScore\": 60000", "\"match_MaxScore\": 150000",
        "): Settings: match_maxscore: a match can't tell its players of 150000; the nearest that it can is 131071")]
    [InlineData("catalog_news.asset", "700000000000000000", "\"01-03-2027\"", "hailcaller: finishtime: warning: Can't convert")]
    [InlineData("catalog_tharns.asset", "bite;haste", "bite;hurry", "): sprinter_base: ability: Ability not found (ability_type=hurry)")]
    [InlineData("catalog_equipment.asset", "\"sprinter,", "\"",
        "): sprinter: no weapon_detail of catalog_equipment.asset for slot 1 names it")]
    [InlineData("settings.prefab", " \"Close\": \"#close\",", "", "settings.prefab: Settings (SettingsWidget): Close: is not set")]
    [InlineData("map01_p.prefab", "\"Bush\", \"Size\": 3", "\"Bush\", \"Size\": 0",
        "Bush0 (Bush): Size: 0 is no size: they go from 1 to 4")]
    [InlineData("map01_p.prefab", "\"Bush\", \"Size\": 3", "\"Bush\", \"Size\": 2",
        "Bush0 (Bush): Size: it hides creatures up to M, and players know")]
    public void AMistakeIsNamedBeforeAMatchMeetsIt(string file, string right, string wrong, string told) =>
        Assert.Contains(told, Audit(file, right, wrong));

    /// <summary>Code has no such name as a whole.</summary>
    [Theory]
    [InlineData("\"initial/tharn_A\": \"sprinter_showcase\", \"initial/tharn_None\": \"sprinter_showcase\"")]
    [InlineData("\"marketing_analytics/tharn_purchase_3\": 3, \"currency/rate/soft_to_hard\": 3.0, \"obsolete_version_android/7\": \"https://a.b\"")]
    public void SettingsOfWhichCodePutsTheNameTogetherAreKnown(string settings) =>
        Assert.DoesNotContain("catalog_", Audit("catalog_settings.asset", "\"match_MaxScore\"", $"{settings}, \"match_MaxScore\""));

    private static string Audit(string file, string right, string wrong)
    {
        using var runtime = new Runtime();
        var builder = ContentFiles.Builder;
        builder.Build(ContentHalf.Both);
        var (authored, built) = (new FolderSource(builder.ContentFolder), new FolderSource(builder.CacheFolder));
        var changed = new TextSource { [file] = Encoding.UTF8.GetString((authored.Read(file) ?? built.Read(file))!).Replace(right, wrong) };

        return string.Join('\n', ContentAudit.Run(new ContentLibrary(ContentCommand.Types, changed, authored, built)));
    }
}
