namespace Engine.Tests;

public sealed class StorageTests : IDisposable
{
    private readonly TemporaryFolder _folder = new();
    private readonly LogRecorder _log = EngineLog.Record();

    public void Dispose()
    {
        _log.Dispose();
        _folder.Dispose();
    }

    public enum Mode
    {
        Off,
        On,
    }

    public sealed class Account(Mode firstMode)
    {
        public Mode Mode = firstMode;
        public float Volume = 1;
        public string? Name;
        public List<Entry> Entries = [];
        public Dictionary<string, Entry> ByName = [];
        public DateTimeOffset Seen;
    }

    public struct Entry
    {
        public int Id;
        public string Shop;
    }

    private IDataStorage Make(string kind) =>
        kind == "file"
            ? new BinaryFileStorage(_folder.Path)
            : new PrefsStorage(new StoredPreferences(_folder["preferences.json"]));

    [Theory]
    [InlineData("file")]
    [InlineData("preferences")]
    public void ARecordComesBackAsItWasInTheNextRun(string kind)
    {
        var seen = new DateTimeOffset(2026, 3, 4, 5, 6, 7, TimeSpan.FromHours(2));
        Make(kind).Serialize("player", new Account(Mode.On)
        {
            Name = "Ö \"quoted\"", Volume = 0.25f, Seen = seen, Entries = [new Entry { Id = 3, Shop = "a" }],
            ByName = { ["x"] = new Entry { Id = 4 } },
        });
        Make(kind).Serialize("count", 5);

        var storage = Make(kind);
        var account = storage.Deserialize<Account>("player")!;
        Assert.Equal((Mode.On, 0.25f, "Ö \"quoted\"", seen, 3, 4, 5),
            (
                account.Mode, account.Volume, account.Name, account.Seen, account.Entries[0].Id, account.ByName["x"].Id,
                storage.Deserialize<int>("count")));
        storage.Delete("player");
        Assert.False(storage.HasKey("player"));
        Assert.Empty(_log.Lines);
    }

    [Fact]
    public void WhatIsMissingOrBrokenBecomesADefaultAndALine()
    {
        var files = new BinaryFileStorage(_folder.Path);
        Assert.Null(files.Deserialize<Account>("none"));
        files.Delete("none");
        var preferences = new StoredPreferences();
        var texts = new PrefsStorage(preferences);
        Assert.Equal(0, texts.Deserialize<int>("none"));
        texts.Delete("none");
        Assert.Equal(["Can't find none", "Wrong key : none", "Wrong key : none"], _log.Errors);

        preferences.SetString("broken", "{ \"Volume\": \"loud\" ");
        Assert.Null(texts.Deserialize<Account>("broken"));
        // Members that the text lacks keep the constructor's values, and a named class has no say.
        preferences.SetString("old", "{ \"$type\": \"System.IO.FileInfo\", \"Name\": \"Ann\" }");
        Assert.Equal((1f, "Ann"), texts.Deserialize<Account>("old") is { } old ? (old.Volume, old.Name) : default);
        preferences.SetString("nulls", """{ "Volume": null, "Name": "Ann", "Entries": [null, { "Id": 3 }], "ByName": null }""");
        Assert.Equal((1f, "Ann", 3, 0), texts.Deserialize<Account>("nulls") is { } rest
            ? (rest.Volume, rest.Name, rest.Entries.Single().Id, rest.ByName.Count) : default);
        Assert.Equal(4, _log.Errors.Count());
    }

    [Fact]
    public void AKeyNeverLeavesTheFolderAndAFailedWriteKeepsTheOldFile()
    {
        var inner = _folder["inner"];
        var storage = new BinaryFileStorage(inner);
        storage.Serialize("../outside", 3);
        Assert.False(File.Exists(_folder["outside"]));
        Assert.Equal(3, storage.Deserialize<int>("../outside"));
        storage.Delete("../outside");
        storage.Serialize("kept", 1);
        storage.Serialize<object>("kept", new { Bad = (Action)(() => { }) });
        Assert.Equal((1, 1), (storage.Deserialize<int>("kept"), _log.Errors.Count()));
        Assert.Single(Directory.GetFiles(inner));
        File.WriteAllText(Path.Combine(inner, "kept"), "half a fi");
        Assert.Equal(0, storage.Deserialize<int>("kept"));
        Assert.Equal("half a fi", File.ReadAllText(Path.Combine(inner, "kept.unreadable")));
        File.WriteAllText(Path.Combine(inner, "kept"), "again");
        Assert.Equal(0, storage.Deserialize<int>("kept"));
        Assert.Equal(("half a fi", "again"),
            (File.ReadAllText(Path.Combine(inner, "kept.unreadable")), File.ReadAllText(Path.Combine(inner, "kept.unreadable2"))));
    }

    [Fact]
    public void UnreadablePreferencesStartAnew()
    {
        var path = _folder["preferences.json"];
        File.WriteAllText(path, "{ \"volume\": 0.5, \"count\": 3, ");
        var preferences = new StoredPreferences(path);
        Assert.False(preferences.Has("volume"));
        preferences.SetFloat("volume", 0.75f);
        preferences.Flush();
        File.WriteAllText(path, File.ReadAllText(path).Replace("{", "{ \"token\": null, \"count\": true,"));
        Assert.Equal((0.75f, 7), (new StoredPreferences(path).GetFloat("volume"), new StoredPreferences(path).GetInt("count", 7)));
    }

    /// <summary>Of two windows the second one reads what the first has written, and would undo what that writes later.</summary>
    [Fact]
    public void ACopyOfThePreferencesLeavesTheirFileAlone()
    {
        var path = _folder["preferences.json"];
        foreach (var text in (string[])["{ \"volume\": 0.5 }", "{ \"volume\": 0.5, "])
        {
            File.WriteAllText(path, text);
            var copy = new StoredPreferences(path, isCopy: true);
            copy.SetInt("count", 3);
            copy.Flush();
            Assert.Equal(text, File.ReadAllText(path));
        }

        Assert.Single(Directory.GetFiles(_folder.Path));
    }
}
