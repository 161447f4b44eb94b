/*
 * Follows translated texts from the service into dictionaries: download over HTTP, parsing of the
 * export, filling in of references between texts and validation of a table. Problems in the texts
 * are written to one shared StringBuilder, which the tests read back as lines. The download test
 * plays the service itself with a local HttpListener, so requests and answers have to be taken in
 * step.
 */
using System.Net;
using System.Text;
using Client.Texts;

namespace Client.Tests.Texts;

public sealed class ExportTests
{
    private readonly StringBuilder _report = new();
    private readonly LocalizationProcessor _processor = new();

    private string[] Report => _report.ToString().Split(Environment.NewLine, StringSplitOptions.RemoveEmptyEntries);

    [Fact]
    public void AnExportIsReadWhateverItsTextsHold()
    {
        var texts = _processor.ParseText("a,\"one, two\nthree\",x\r\n\r\nb,\"say \"\"hi\"\" now\"\na,again\n", _report);
        // The first text of a key wins; the later "a,again" is only reported.
        Assert.Equal("one, two\nthree", texts["a"]);
        Assert.Equal("say \"hi\" now", texts["b"]);
        Assert.Equal(["Empty string in line 2", "Duplicated key in a"], Report);
        Assert.Throws<InvalidDataException>(() => _processor.ParseText("no comma", _report));
    }

    [Fact]
    public void TextsTakeInOthersOneLevelDeep()
    {
        var texts = new Dictionary<string, string> { ["b"] = "b @{a}", ["a"] = "a @{c}", ["c"] = "c", ["d"] = "@{c}@{c}@{none}" };
        // References are filled one level deep: b takes in "a @{c}" as it stands, and the @{c}
        // left over is then cleared, which gives "b a " with a space at its end.
        _processor.FillInnerKeys(texts, _report);
        _processor.ClearInnerKeys(texts, _report);
        Assert.Equal(["b a ", "a c", "c", "cc"], texts.Values);
        Assert.Equal(3, Report.Length);

        // Validate starts the report afresh, since the three lines from above are missing in the
        // exact list below.
        new LocalizationValidator(_processor, new TextTable("key,names,English,German\ngo,,Go,Los\nhome,,Home,\n")).Validate(_report);
        Assert.Equal(["********English********", "********German********", "Missing key: home"], Report);
    }

    [Fact]
    public async Task TheServiceHandsOutALinkToTheTexts()
    {
        using var port = new ReservedPort();
        using var service = new HttpListener { Prefixes = { port.Address } };
        var address = port.Address;
        service.Start();
        using var downloader = new LocalizationDownloader(new Uri(address), "secret", "7");

        // Not awaited yet: the request is only finished once Answer has replied, so awaiting here
        // would hang the test.
        var languages = downloader.RequestProjectLanguages();
        Assert.Equal(
            "/v2/languages/list api_token=secret&id=7",
            Answer("""{ "status": "success", "result": { "languages": [{ "name": "German", "code": "de", "translations": 5, "percentage": 12.5 }] } }"""));
        Assert.Equal("de", (await languages)["German"].Code);

        var texts = downloader.Download("de");
        Assert.Equal(
            "/v2/projects/export api_token=secret&action=export&id=7&language=de&type=csv",
            Answer($$"""{ "result": { "url": "{{address}}file" } }"""));
        // The file is fetched from the url just handed out, by a request without a body, so
        // nothing follows the blank.
        Assert.Equal("/file ", Answer("go,Los"));
        Assert.Equal("go,Los", await texts);

        var refused = downloader.Download("de");
        Answer("""{ "status": "fail", "message": "Invalid token" }""");
        Assert.Contains("Invalid token", (await Assert.ThrowsAsync<InvalidDataException>(() => refused)).Message);

        string Answer(string text)
        {
            var context = service.GetContext();
            using var reader = new StreamReader(context.Request.InputStream);
            var asked = $"{context.Request.Url!.AbsolutePath} {reader.ReadToEnd()}";
            context.Response.Close(Encoding.UTF8.GetBytes(text), willBlock: true);
            return asked;
        }
    }
}
