/*
 * Checks the texts that players read, with the authored table from the content folder and with
 * small tables written into the tests. LocalizationWrapper holds the current Localization
 * statically, so tests that translate set it first and Dispose takes it away again. Text
 * components get a key once and must then follow SetLanguage by themselves. Errors are recorded
 * from the creation of the test object on and compared with exact lists.
 */
using System.Reflection;
using System.Text.RegularExpressions;
using Client.Purchases;
using Client.Texts;
using Client.View;
using Engine;
using Session.Preferences;
using Tharn.Content;
using Tharn.Meta;
using Tharn.Sim.Physics.Objects;

namespace Client.Tests.Texts;

public sealed partial class TextTests : IDisposable
{
    private static readonly FolderSource _content = FolderSource.FindAbove("content");
    /// <summary>
    /// Static fields are initialized in the order in which they are written, so _content has to
    /// stand above this one.
    /// </summary>
    private static readonly TextTable _texts = new(System.Text.Encoding.UTF8.GetString(_content.Read("texts.csv")!));

    private readonly Runtime _runtime = new();
    private readonly LogRecorder _log = EngineLog.Record();

    public void Dispose()
    {
        LocalizationWrapper.Localization = null;
        _runtime.Dispose();
        _log.Dispose();
    }

    [Fact]
    public void EveryKeyThatCodeAsksForIsInEveryLanguage()
    {
        // Brings together the constants of LocalizationKeys, its collections, the keys worked out
        // for each rarity with each weapon and armor type, and those found written out in files.
        // The exclamation marks check nothing at run time: a null key would land in the set and
        // fail the comparison with the table.
        var keys = typeof(LocalizationKeys).GetFields(BindingFlags.Public | BindingFlags.Static).Where(field => field.IsLiteral)
            .Select(field => (string)field.GetRawConstantValue()!)
            .Concat(LocalizationKeys.TharnLevelLimit.Values).Concat(LocalizationKeys.BuyTharnSlotMessage)
            .Concat(LocalizationKeys.BuyTharnSlotHeader)
            .Concat(from rarity in Enum.GetValues<Rarity>()
                    from key in Enum.GetValues<WeaponDetailType>()
                        .Select(type => new WeaponDetailUiSettings().RarityLocalizationKey(rarity, (int)type)!)
                        .Concat(Enum.GetValues<ArmorDetailType>()
                            .Select(type => new ArmorDetailUiSettings().RarityLocalizationKey(rarity, (int)type)!))
                        .Append(new TharnAbilitySettings().RarityLocalizationKey(rarity, 0)!)
                    select key)
            .Concat(KeysWrittenOut())
            .ToHashSet();
        // Guards the search itself: if it found next to nothing, the comparison below would pass
        // without having tested much.
        Assert.True(keys.Count > 400, $"Only {keys.Count} keys.");
        var settings = AuthoredSettings();

        Assert.True(settings.Languages.Count >= 2);
        // The languages come from the authored settings, so one that is added there is checked
        // without a change here.
        foreach (var language in settings.Languages)
            Assert.Empty(keys.Except(_texts.Find(language.Id)!.GetData().Keys));
    }

    [Fact]
    public void ATextOnTheScreenFollowsTheLanguageAndTheChoiceIsKept()
    {
        var stored = PrefsDataProvider.InMemory().CommonData;
        LocalizationWrapper.Localization = Start(stored, "German",
            new TextTable("key,names,\"English\",German\n\"go\",,Go {0},Geh {0}\nhome,,home,heim\nquote,,\"say \"\"a, b\"\"\",x\n"));
        var text = new SceneObject("Words").AddComponent<Text>();
        // The @ marks the value as a key of its own: "home" becomes "heim" and fills the place in
        // "Geh {0}".
        text.Localize("go", "@home");
        // An inactive object must not miss a change of language; the next SetLanguage still has to
        // rewrite this text.
        text.SceneObject.Active = false;
        Assert.Equal("Geh heim", text.Value);

        LocalizationWrapper.SetLanguage("English");
        Assert.Equal(("Go home", "English", "say \"a, b\""), (text.Value, stored.CurrentLanguage, LocalizationWrapper.Localize("quote")));

        // A language without texts falls back, and says so once.
        LocalizationWrapper.SetLanguage("Latin");
        Assert.Equal(("Go home", "English"), (text.Value, LocalizationWrapper.CurrentLanguage));
        Assert.Equal(["Localization file Latin doesn't exist"], _log.Errors);
        Assert.Equal("KEY NOT FOUND: nowhere", LocalizationWrapper.Localize("nowhere"));
        // The brackets hand over one value that is null. Its place then stays visible as "{0}"
        // instead of turning into an empty text.
        Assert.Equal("Go {0}", LocalizationWrapper.Localize("go", [null]));

        // What a player typed is neither a key nor a tag.
        Assert.Equal("Go @home", LocalizationWrapper.Localize("go", new Typed("@home")));
        Assert.DoesNotContain("<size", LocalizationWrapper.Localize("go", new Typed("<size=900>me")));
    }

    /// <summary>Players would read "{1}", or miss what the code wants to tell them.</summary>
    [Fact]
    public void PlacesAndValuesThatDoNotMatchAreAnError()
    {
        LocalizationWrapper.Localization = Start(PrefsDataProvider.InMemory().CommonData, "English",
            new TextTable("key,names,English,German\nsome,,{0} of {1},{0} von {1}\nall,,All,Alle\n"));
        var text = new SceneObject("Words").AddComponent<Text>();
        // LocalizeChosen may bring more values than the text has places: "all" uses none of them,
        // "some" takes 3 and 4 and drops the 5, and nothing is logged. The values are kept, so the
        // German text gets them too.
        text.LocalizeChosen("all", 3, 4, 5);
        text.LocalizeChosen("some", 3, 4, 5);
        LocalizationWrapper.SetLanguage("German");
        Assert.Equal("3 von 4", text.Value);
        Assert.Empty(_log.Errors);

        // Localize, in contrast, wants the number of values to match the places exactly. Too many
        // and too few are both logged, with the pattern of the current language at the end of the
        // message.
        text.Localize("all", 3);
        text.Localize("some");
        Assert.Equal(
            ["Text \"all\" has places for 0 values and gets 1: Alle", "Text \"some\" has places for 2 values and gets 0: {0} von {1}"],
            _log.Errors);
    }

    /// <summary>
    /// French shows the fallback: the table has no such column, so the texts are English, and
    /// numbers, dates and prices then follow en-US as well.
    /// </summary>
    [Theory]
    [InlineData("German", "de-DE", "1.234,5 am 07.03.2031, heim", "4,90 USD")]
    [InlineData("English", "en-US", "1,234.5 on 3/7/2031, home", "4.90 USD")]
    [InlineData("French", "en-US", "1,234.5 on 3/7/2031, home", "4.90 USD")]
    public void NumbersAndDatesAreWrittenAsTheLanguageWritesThem(string systemLanguage, string culture, string expected, string price)
    {
        var table = new TextTable("key,names,English,German\nsum,,\"{0:N1} on {1:d}, {2}\",\"{0:N1} am {1:d}, {2}\"\nhome,,home,heim\n");
        LocalizationWrapper.Localization =
            new Localization(AuthoredSettings(), table, PrefsDataProvider.InMemory().CommonData, systemLanguage);

        Assert.Equal(culture, LocalizationWrapper.CurrentCultureInfo.Name);
        // The number and the date are passed as values, not as finished text, because N1 and d can
        // only follow the culture of the language while formatting. The LocalKey is translated
        // like a text with @ in front.
        Assert.Equal(expected, LocalizationWrapper.Localize("sum", 1234.5, new DateTime(2031, 3, 7), new LocalKey { Key = "@home" }));
        Assert.Equal(price, PaidPrices.Write(4.90m, "USD"));
    }

    /// <summary>
    /// The format "x0;;''" has sections for positive, negative and zero. So 3 is written as "x3",
    /// while 0 takes the empty quotes and leaves only " m". A text without a place, such as "home",
    /// is shown without the number.
    /// </summary>
    [Theory]
    [InlineData("far", 27, null, "27 m", "noch 27")]
    [InlineData("far", 3, "x0;;''", "x3 m", "noch x3")]
    [InlineData("far", 0, "x0;;''", " m", "noch ")]
    [InlineData("home", 5, null, "home", "heim")]
    public void ARunningNumberStandsInItsPlaceInEveryLanguage(string key, int number, string? format, string english, string german)
    {
        var table = new TextTable("key,names,English,German\nfar,,{0} m,noch {0}\nhome,,home,heim\n");
        LocalizationWrapper.Localization = Start(PrefsDataProvider.InMemory().CommonData, "English", table);
        var text = new SceneObject("Words").AddComponent<Text>();
        text.Localized().SetNumber(key, number, format);
        Assert.Equal(english, text.Value);
        LocalizationWrapper.SetLanguage("German");
        Assert.Equal(german, text.Value);

        // A later Localize on the same component takes the place of the running number, also where
        // the key before had no place for one.
        text.Localize("far", "weit");
        Assert.Equal("noch weit", text.Value);
    }

    /// <summary>
    /// Places may repeat and come in another order. In the last row nothing fits: 2 lies beyond the
    /// two numbers, x is no number and the last brace is never closed, so the pattern stays as it
    /// is, where string.Format would throw.
    /// </summary>
    [Theory]
    [InlineData("{0:00}:{1:00}", "03:07")]
    [InlineData("{1} s, {0} min, {1} s", "7 s, 3 min, 7 s")]
    [InlineData("{2} {x} {0:0 {", "{2} {x} {0:0 {")]
    public void SeveralNumbersTakeTheirPlacesAndOtherBracesStay(string pattern, string expected)
    {
        var text = new SceneObject("Words").AddComponent<Text>();
        text.WriteNumbers(pattern, [3, 7]);
        Assert.Equal(expected, text.Value);
    }

    /// <summary>Small dotted words in quotes, after the name of a field for keys or without one.</summary>
    [GeneratedRegex("""
        (?<field>(?:[kK]ey"\s*:\s*|Localize\())?"@?(?<key>[a-z_]+(?:\.[a-z0-9_]+)+)"
        """)]
    private static partial Regex QuotedKey();

    /// <summary>In content and in the client's code: what stands where a key belongs, and what begins like the keys of the table.</summary>
    private static IEnumerable<string> KeysWrittenOut()
    {
        var content = _content.Folder;
        // The first part of each key in the English table, so a key "a.b" adds "a".
        var areas = _texts.Find("English")!.GetData().Keys.Select(key => key.Split('.')[0]).ToHashSet();
        // A dotted word after a key field or after Localize( counts in any case, so that a
        // misspelt key is found too. Without such a field it counts only if its first part is
        // known from the table, as other dotted words in quotes would be taken for keys. Names of
        // files have the same form and are sorted out by their extension.
        return from folder in new[] { content, Path.Combine(content, "..", "src", "Client") }
               from file in Directory.EnumerateFiles(folder, "*", SearchOption.AllDirectories)
               where Path.GetExtension(file) is ".prefab" or ".asset" or ".json" or ".cs"
               from match in QuotedKey().Matches(File.ReadAllText(file))
               let key = match.Groups["key"].Value
               where Path.GetExtension(key) is not (".prefab" or ".asset" or ".svg" or ".png" or ".json")
               where match.Groups["field"].Success || areas.Contains(key.Split('.')[0])
               select key;
    }

    private static LocalizationSettings AuthoredSettings() =>
        new ContentLibrary(new TypeCatalog(typeof(Localization).Assembly), _content)
            .Load<LocalizationSettings>(LocalizationSettings.FileName);

    /// <summary>
    /// With a fresh store nothing has been chosen yet, and the tests rely on systemLanguage then
    /// deciding the first language.
    /// </summary>
    private static Localization Start(ICommonData stored, string systemLanguage, TextTable texts) =>
        new(new LocalizationSettings(), texts, stored, systemLanguage);
}
