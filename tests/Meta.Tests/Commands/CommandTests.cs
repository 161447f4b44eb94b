using System.Text.Json;
using System.Text.Json.Nodes;
using Nexarch.Domain.Model.Players;
using Nexarch.Gateways;
using Nexarch.Infrastructure;
using Nexarch.Infrastructure.Events;
using Nexarch.Persistence;
using Nexarch.Sandbox;
using Nexarch.Serialization;

namespace Tharn.Meta.Tests;

public class CommandTests
{
    public static TheoryData<string> Commands => [.. CommandTypes.Select(type => type.Name)];

    private static IEnumerable<Type> CommandTypes =>
        typeof(TharnPlayer).Assembly.GetTypes().Where(type => !type.IsAbstract && typeof(ICommand).IsAssignableFrom(type));

    /// <summary>What a client does: it replays what the backend recorded over the player that it knows.</summary>
    [Theory]
    [MemberData(nameof(Commands))]
    public void ACommandDoesTheSameToEveryCopyOfThePlayer(string command)
    {
        using var game = new TestGame(CommandCase.Content);
        var (player, example) = Prepare(game, command);
        var replica = new PlayerData(
            PlayerDataVersion.Initial, Player.Restore(game.Load(player), NullOperationContext.Instance, EventPath.Root, null));
        replica.ApplyTransactions([game.Send(player, example)]);
        var live = player.Player!.CreateSnapshot();
        AssertEqual(live, replica.CreateSnapshot());

        // Stored numbers of a list are all of one size.
        AssertEqual(Serializer.PlayerFromBytes(Serializer.PlayerToBytes(live)), game.Load(player));
    }

    [Theory]
    [MemberData(nameof(Commands))]
    public void ACommandThatFailsAtTheEndHasChangedNothing(string command)
    {
        using var game = new TestGame(CommandCase.Content);
        var fails = false;
        game.Engine.AddHook(() => (IAfterCommandExecuteHook)new FailingHook(() => fails));
        var (player, example) = Prepare(game, command);
        var before = game.Load(player);
        fails = true;
        Assert.Equal("Too late.", Assert.Throws<TharnException>(() => game.Send(player, example)).Message);
        fails = false;
        AssertEqual(before, game.Load(player));
        game.Send(player, example);
    }

    /// <summary>Whatever somebody writes in the place of a value: it is a refusal, and costs nobody his money.</summary>
    [Theory]
    [MemberData(nameof(Commands))]
    public void ACommandThatNoClientSendsIsNoAccident(string command)
    {
        using var game = new TestGame(CommandCase.Content);
        var (player, example) = Prepare(game, command);

        var honest = JsonNode.Parse(GatewayJson.Instance.Serialize(example))!.AsObject();
        foreach (var member in honest.Select(member => member.Key))
        {
            foreach (var value in (JsonNode?[])[null, "", "nothing", -1, 0, int.MaxValue])
            {
                var forged = honest.DeepClone().AsObject();
                forged[member] = value?.DeepClone();
                Try(forged);
            }

            var incomplete = honest.DeepClone().AsObject();
            incomplete.Remove(member);
            Try(incomplete);
        }

        void Try(JsonObject json)
        {
            try
            {
                game.Send(player, (ICommand)GatewayJson.Instance.Deserialize(json.ToJsonString(), example.GetType()));
            }
            catch (Exception error) when (error is JsonException || Refusal.Is(error))
            {
                // As it should be.
            }

            Assert.DoesNotContain(game.Load(player).Wallet.Money, money => money.Value < 0);
        }
    }

    private static (PlayerState Player, ICommand Command) Prepare(TestGame game, string command)
    {
        Assert.True(CommandCase.All.TryGetValue(command, out var example), $"CommandCase needs a row for {command}.");
        var player = game.SignIn();
        if (example.Before is not null) game.Change(player, example.Before);

        return (player, example.Make(game.View(player)));
    }

    private static void AssertEqual(PlayerSnapshot expected, PlayerSnapshot actual)
    {
        Assert.Equal(expected.Inventory.LastRegisteredItemId, actual.Inventory.LastRegisteredItemId);
        Assert.Equal(expected.Inventory.Items, actual.Inventory.Items);
        Assert.Equal(expected.Inventory.StackableItems, actual.Inventory.StackableItems);
        Assert.Equal(expected.Wallet.Money, actual.Wallet.Money);
        Assert.Equal(expected.Profile, actual.Profile);
        Assert.Equal(expected.Schedule.Tasks, actual.Schedule.Tasks);
        Assert.Equal(expected.Experiments.Experiments, actual.Experiments.Experiments);
    }

    private sealed class FailingHook(Func<bool> fails) : IAfterCommandExecuteHook
    {
        public void Execute()
        {
            Observation.SawPassingThing();
            if (fails()) throw new TharnException("Too late.");
        }
    }
}
