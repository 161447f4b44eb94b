using System.Numerics;
using System.Text.Json.Nodes;
using System.Text.RegularExpressions;
using Client.Lobby;
using Engine;
using Session.Preferences;
using Tharn.Common.Logger;
using Tharnfall.Play;
using VX.NativeServices;

namespace Tharnfall.Tests.Road;

/// <summary>What a device keeps beside the account can be edited, cut off or lost. That costs what stood there, never the game.</summary>
[Collection(nameof(RoadTests))]
public sealed class SpoiledRecordsTests : ISheet, IVideoCard, IDisposable
{
    private const string Value = """(?<=:\s*)("[^"]*"|[-\d.]+|true|false)""";

    private readonly TemporaryFolder _folder = new();

    bool ISheet.IsAsking => false;

    public void Dispose() => _folder.Dispose();

    Task<SheetAnswer> ISheet.Ask(SheetQuestion question) => new TaskCompletionSource<SheetAnswer>().Task;

    void IVideoCard.Show(Vector4 rect, string videoId, int seconds)
    {
    }

    void IVideoCard.Hide()
    {
    }

    [Fact]
    public void WhateverHasBecomeOfThemTheGameStarts()
    {
        File.WriteAllText(_folder["accounts.json"], """{"InstallId":"i","Current":"a","Accounts":[{"Id":"a","Name":"Ann"}]}""");
        File.WriteAllText(_folder["support.json"], """[{"Id":"t","Subject":"","Text":"Why?","SeenAnswers":0,"Answers":["So."]}]""");
        File.WriteAllText(_folder["purchases.json"], """[{"Sku":"s","Token":"t","OriginalJson":"{}"}]""");
        Start("nothing");
        var sound = Directory.GetFiles(_folder.Path).Where(file => Path.GetExtension(file) is ".json" or "")
            .ToDictionary(file => file, File.ReadAllText);
        Assert.Equal(5, sound.Count);

        (string Pattern, string Replacement)[] damages =
        [
            (@"\{[^{}]*\}", "null"), (Value, "null"), (Value, "[7]"), ("(?s)(?<=^.{20}).*", ""),
        ];
        foreach (var (pattern, replacement) in damages)
        {
            foreach (var (file, text) in sound) File.WriteAllText(file, Spoil(text, record => Regex.Replace(record, pattern, replacement)));
            Start($"\"{replacement}\" for {pattern}");
        }
    }

    /// <summary>The preferences are a file of records, each of them a text.</summary>
    private static string Spoil(string text, Func<string, string> damage)
    {
        if (JsonNode.Parse(text) is not JsonObject file || !file.ContainsKey("CommonData")) return damage(text);
        foreach (var (name, value) in file.ToArray())
        {
            if (value!.ToString().StartsWith('{')) file[name] = damage(value.ToString());
        }

        return file.ToJsonString();
    }

    private void Start(string damage)
    {
        using var log = EngineLog.Record();
        using var runtime = new Runtime();
        runtime.Screen.Resize(1280, 720);
        runtime.Preferences = new StoredPreferences(_folder["preferences.json"]);
        var preferences = new PrefsDataProvider(
            new PrefsStorage(runtime.Preferences), Engine.Device.Version, fileDataStorage: new BinaryFileStorage(_folder.Path));
        using var content = PlayedContent.Open(runtime);
        using var device = new PlayedDevice(runtime, this, this, _folder.Path, ContentFiles.OpenAuthored(), preferences);
        // The whole process has one, and other tests run meanwhile.
        Log.CrashReporter = null;
        var options = new PlayOptions { IsGuest = true, Players = PlayOptions.UsualPlayers };
        using var backend = new PlayerBackend(options, device.AccountKey);
        using var client = new PlayedClient(runtime, content, options with { IsGuest = false }, backend.Link, preferences, null, device);
        Waiting.Until(
            () => client.Place is LobbyViewState,
            () =>
            {
                client.Update();
                runtime.Step(0.05);
            },
            $"the lobby, after {damage}", () => string.Join('\n', log.Errors.TakeLast(3)));
    }
}
