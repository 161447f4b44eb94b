using Nexarch.TestGame;

namespace Backend.Tests;

/// <summary>A backend on a machine whose clock is put right while it runs.</summary>
public sealed class ClockTests
{
    private const string NeedsFakeTime = "libfaketime is not installed: apt-get install faketime";

    private static readonly string? FakeTime = Directory.Exists("/usr/lib")
        ? Directory.GetDirectories("/usr/lib", "*-linux-gnu").Select(folder => Path.Combine(folder, "faketime/libfaketimeMT.so.1"))
            .FirstOrDefault(File.Exists)
        : null;

    public static bool CanTurnClocks => FakeTime is not null;

    [Theory(SkipUnless = nameof(CanTurnClocks), Skip = NeedsFakeTime)]
    [InlineData("+1d")]
    [InlineData("-1d")]
    public async Task NewPlayersComeInWhereverTheClockJumps(string wrong)
    {
        using var folder = new TemporaryFolder();
        var clock = folder["clock"];
        await File.WriteAllTextAsync(clock, wrong);
        using var backend = new BackendProcess(folder["backend.db"], folder.Path, environment: new()
        {
            ["LD_PRELOAD"] = FakeTime!, ["FAKETIME_TIMESTAMP_FILE"] = clock, ["FAKETIME_NO_CACHE"] = "1",
            ["FAKETIME_DONT_FAKE_MONOTONIC"] = "1",
        });
        foreach (var time in (string[])[wrong, "+0", wrong])
        {
            await File.WriteAllTextAsync(clock, time);
            using var client = new TestClient(new Connections(backend.Connect));
            await client.SignIn();
            await client.Execute(new RenameCommand("Ann"));
        }
    }
}
