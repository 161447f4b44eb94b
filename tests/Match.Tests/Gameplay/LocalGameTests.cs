using System.Numerics;
using Engine;
using Match.Testing;
using Tharn.Common;
using Tharn.Net;
using Tharn.Net.Gameplay;
using Tharn.Sim;
using Tharn.Sim.Physics;
using Tharn.Sim.Systems;

namespace Match.Tests.Gameplay;

public sealed class LocalGameTests(ITestOutputHelper output, ContentFixture content) : IClassFixture<ContentFixture>
{
    private const float FrameS = 1f / 60;

    [Fact]
    public void AMatchWithoutAnyServerIsPlayedToItsEnd()
    {
        using var log = EngineLog.Record();
        using var view = new TharnWorld(content.Templates, "View");
        var time = new SpeedUpTimeService();
        var matches = new DebugMatchFactory(content.Content, content.Templates, time);
        var model = new GameplayModel(new GameplayModelStateFactory(new GameplayServices(null!, time, null!, "device")
        {
            PhysicsStateSetter = new PhysicsStateSetter(view),
            GameInstanceFactory = new DebugGameInstanceFactory(matches, new DebugMatch("", MatchMode.Elimination, Seed: 1) { Bots = 9 }),
        }));
        model.CreateLocalGameInstance(new LocalGame("local", "Map01", "player"));
        var now = 0d;
        Run(() => model.State == GameplayModelState.Game, 10);
        Assert.True(model.LocalGameplay.IsLocalGame);
        Assert.Equal(10, model.GameStateModel!.Players.Count);

        var first = model.CurrentState.RuleBook.DropTeamMember.First(member => member.Row.AvatarId == model.ClientEntityId);
        model.SelectTharn(new SpawnRequest(first.Id, 0));
        Run(() => model.GameStateModel.Client.IsSpawnFinished && SingletonUtils.MatchInProgress(model.CurrentState), 60);
        var body = Assert.Single(view.Tharns, body => body.EntityId == model.ClientEntityId);
        Assert.Equal(model.GameStateModel.Client.Position, body.Position);

        // The creature answers the stick before the player wonders why it doesn't, wherever between two ticks he moves it.
        var slowest = 0;
        for (var pause = 60; pause < 66; pause++)
        {
            model.SetInput(default);
            for (var frame = 0; frame < pause; frame++) RunFrame();
            var start = model.GameStateModel.Client.Position;
            model.SetInput(new Sample { MoveDirection = Vector2.UnitX });
            var frames = 0;
            for (; model.GameStateModel.Client.Position == start; frames++) RunFrame();
            slowest = Math.Max(slowest, frames);
        }

        output.WriteLine($"{slowest * FrameS:0.000} s until it moves");
        Assert.InRange(slowest * FrameS, 0, 0.1f);

        var requests = model.LocalGameplay.LocalGameRequestModel!;
        Assert.Equal(AsyncResultType.Complete, requests.ExecuteGameEndCommand("", "", 0).AsyncResultType);

        // Behind the result the match slows down with its picture: a second at a tenth of the speed is two ticks.
        var tick = model.CurrentState.Time;
        for (var end = now + 1; now < end; now += FrameS) model.Update(new TimeData(FrameS, now, now) { Slowdown = 0.9f });
        Assert.InRange(model.CurrentState.Time - tick, 1, 3);
        Run(() => model.State == GameplayModelState.Idle, 60);
        Assert.Null(view.Map);
        Assert.Empty(log.Errors);

        void RunFrame()
        {
            now += FrameS;
            time.UpdateCurrentTime();
            model.Update(new TimeData(FrameS, now, now));
        }

        void Run(Func<bool> until, int seconds)
        {
            for (var end = now + seconds; !until(); RunFrame()) Assert.True(now < end, "It did not happen in time.");
        }
    }

    /// <summary>Each mark that is known looks like the player's own.</summary>
    [Fact]
    public void NobodySeesWhomOthersHaveMarked()
    {
        using var view = new TharnWorld(content.Templates, "View");
        var time = new SpeedUpTimeService();
        var match = new DebugMatch("Map01", MatchMode.Conquest, Seed: 1) { Bots = 3 };
        var game = new DebugMatchFactory(content.Content, content.Templates, time).Create(match).Complete();
        var player = new LocalClient(time, "player", game.Id, "device");
        game.ClientManager.Connect(player);
        var world = game.CurrentGameState.WorldState;
        while (world.Avatar.Count < 4) game.Tick();
        using var core = new LocalGameplayCoreModel(new(), game, new PhysicsStateSetter(view), player);
        foreach (var (id, _) in world.Avatar)
        {
            world.MarkOwner.Insert(id).IsActive = true;
            world.MarkDamageCounterList.Insert(id);
        }

        for (var frame = 0; frame < 4; frame++) core.UpdateState(new TimeData(FrameS, frame * FrameS, frame * FrameS));
        Assert.Equal(player.EntityId, Assert.Single(core.CurrentState.WorldState.MarkOwner).Id);
    }

    /// <summary>The loading screen goes by the state, and would stay for good.</summary>
    [Fact]
    public void AMatchThatCanNotBeBuiltLeadsBack()
    {
        using var log = EngineLog.Record();
        var time = new SpeedUpTimeService();
        var matches = new DebugMatchFactory(content.Content, content.Templates, time);
        var match = new DebugMatch("", MatchMode.Conquest, Seed: 1) { Bots = 1, BotName = _ => throw new InvalidDataException("No bot.") };
        var model = new GameplayModel(new GameplayModelStateFactory(
            new GameplayServices(null!, time, null!, "device") { GameInstanceFactory = new DebugGameInstanceFactory(matches, match) }));
        model.CreateLocalGameInstance(new LocalGame("local", "Map01", "player"));
        Assert.Equal(GameplayModelState.Connecting, model.State);
        for (var frame = 0; frame < 100; frame++) model.Update(new TimeData(FrameS, frame * FrameS, frame * FrameS));
        Assert.Equal(GameplayModelState.Idle, model.State);
        Assert.Contains("No bot.", Assert.Single(log.Errors));
    }
}
