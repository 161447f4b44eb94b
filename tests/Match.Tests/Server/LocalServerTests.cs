using Engine;
using Match.Testing;
using Tharn.Net.Gameplay;
using Tharn.Net.Prediction;
using Tharn.Server;
using Tharn.Startup;

namespace Match.Tests.Server;

/// <summary>Offline play: the whole server, in the player's own process.</summary>
public sealed class LocalServerTests(ContentFixture content) : IClassFixture<ContentFixture>
{
    [Fact]
    public void SomebodyPlaysAgainstBotsWithoutAnyPortAndLeavesNothingBehind()
    {
        using var log = EngineLog.Record();
        using var runtime = new Runtime();
        var root = new CompositionRoot(new StartupResults(
            new AppSettings { CreateClient = true }, new LaunchSettings { RandomDebugDropTeam = true }, default, content.Content,
            content.Templates));
        var time = new EngineTimeService();
        using var replicators = new ReplicatorFactory(isBot: false, content.Templates, new BadConnectionDataStorage(), time);
        var services = new GameplayServices(root.PeerFactory, time, replicators, "device");
        var gameplay = new GameplayModel(new GameplayModelStateFactory(services));

        gameplay.StartLocalGame("Player");
        Waiting.Until(() => gameplay.State == GameplayModelState.Game && gameplay.CurrentState.WorldState.Client.Count == 10, Step);
        var server = FindServer();
        Assert.Single(server.Instances);

        gameplay.Disconnect();
        Waiting.Until(() => server.Instances.Count == 0, Step);
        Waiting.Until(() => runtime.Scenes.Persistent.Roots.All(root => root.Name != "UPDATER"), Step);
        Assert.Empty(log.Errors);

        void Step()
        {
            runtime.Step();
            time.UpdateCurrentTime();
            gameplay.Update(TimeData.Of(time));
            Thread.Sleep(10);
        }

        ServerEngineRunner FindServer() => (ServerEngineRunner)runtime.Scenes.Persistent.Roots.Single(root => root.Name == "UPDATER")
            .GetComponent<UpdateEntrance>()!.Updatables.Single();
    }
}
