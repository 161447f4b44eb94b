using Engine;
using Tharn.Startup;
using Tharnfall.Commands;

namespace Tharnfall.Tests;

public sealed class StartupOptionsTests
{
    [Theory]
    [InlineData("127.0.0.1:2400", "127.0.0.1", 2400)]
    [InlineData("game.example.org", "game.example.org", null)]
    [InlineData("[::1]:2400", "::1", 2400)]
    public void AServerIsNamedByAddressAndPort(string target, string address, int? port)
    {
        var options = new StartupOptions("bots", default).ConnectTo(target);
        Assert.Equal((address, port), (options.ServerAddress, options.GamePort));
    }

    [Theory]
    [InlineData("")]
    [InlineData("a b")]
    [InlineData("127.0.0.1:99999")]
    [InlineData("127.0.0.1/x")]
    public void AnythingElseIsAMistake(string target) =>
        Assert.Throws<UsageException>(() => new StartupOptions("bots", default).ConnectTo(target));

    [Fact]
    public void WhatTheCommandLineLeavesOutStaysAsItIs()
    {
        var settings = new LaunchSettings { Presets = [new LaunchSettings.Preset { HttpPortForGameServer = 8345 }] };
        var maps = new Tharn.Content.ScriptableMapDb(new Tharn.Content.MapDb());
        new StartupOptions("server", default) { GamePort = 7 }.Apply(settings, maps);
        Assert.Equal((7, 8345), (settings.CurrentPreset().GamePlayPortForFakeRequests, settings.CurrentPreset().HttpPortForGameServer));
        Assert.Throws<UsageException>(() => new StartupOptions("server", default) { Map = "Moon" }.Apply(settings, maps));
    }

    [Fact]
    public void AClientKeepsUpWithAFastScreen()
    {
        using var runtime = new Runtime();
        // As its window does.
        runtime.Clock.TargetRate = 144;
        using var client = new ApplicationEntryPoint(
            new StartupOptions("client", new AppSettings { CreateClient = true }), ContentFiles.OpenAuthored(),
            new TaskCompletionSource<ContentLibrary>().Task);
        Assert.Equal(144, runtime.Clock.TargetRate);
    }
}
