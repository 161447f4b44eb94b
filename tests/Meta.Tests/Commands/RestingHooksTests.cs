/*
 * Checks that hooks which rest between operations miss nothing. The random test plays many
 * commands and compares the player in memory, whose hooks may rest, with a copy freshly opened
 * from the store, whose hooks never did. The other tests pin single rules: what wakes a hook, a
 * condition that depends on time, and one that depends on chance. All of them drive a TestGame,
 * whose clock moves when a test sets it.
 */
using Nexarch.Infrastructure;
using Nexarch.Protocol;
using Nexarch.Sandbox;
using Tharn.Meta.Commands;

namespace Tharn.Meta.Tests;

public sealed class RestingHooksTests
{
    /// <summary>
    /// Whatever a player did and however long he was away: where the hooks of the player in memory have nothing to do, those of the player
    /// as he is stored, who never rested, have nothing to do either.
    /// </summary>
    [Fact]
    public void HooksThatRestWouldHaveDoneNothing() => Parallel.For(1, 5, PlayAtRandom);

    /// <summary>
    /// A change of name leaves the hook at rest, while money in the wallet wakes it once.
    /// </summary>
    [Fact]
    public void HooksRestFromSignInOnAndRunForWhatTheyLookAt()
    {
        using var game = new TestGame(CommandCase.Content);
        var runs = 0;
        game.Engine.AddHook(() => (IAfterCommandExecuteHook)new CountingHook(() => runs++));
        var player = game.SignIn();
        // Signing in may run the hook already, so the count starts again from here.
        runs = 0;
        game.Send(player, Command.ChangeName("Rexford"));
        Assert.Equal(0, runs);
        game.Change(player, one => one.Wallet.Grant(10, TharnCurrency.Soft, CurrencySource.Free));
        Assert.Equal(1, runs);
    }

    /// <summary>Between two looks that both say no it could come and go.</summary>
    [Fact]
    public void AConditionIsNotMissedThatHoldsForHalfAnHour()
    {
        // The condition holds from 20 minutes up to, but not including, 50.
        using var game = new TestGame(new TestCatalog().Quest("brief", ("GlobalTimerAffected", false), ("ActivateCondition",
            "P.LastActivatedQuestOr('0m', 'win_quest') >= 20 and P.LastActivatedQuestOr('0m', 'win_quest') < 50")));
        var player = game.SignIn();
        game.Send(player, Command.ChangeName("Rexford"));
        // 35 minutes lands inside the window, and the next command must find the quest active
        // although the look before it said no.
        game.UtcNow += TimeSpan.FromMinutes(35);
        game.Send(player, Command.ChangeName("Rex"));
        Assert.Contains(game.View(player).Quests.QuestGroups.SelectMany(group => group.Quests), quest => quest.Id.Value == "brief");
    }

    /// <summary>A quest whose condition draws lots has another chance with each operation.</summary>
    [Fact]
    public void HooksThatDrawLotsNeverRest()
    {
        using var game = new TestGame(new TestCatalog().Quest("lucky", ("GlobalTimerAffected", false),
            ("ActivateCondition", "math.random(1, 20) == 1")));
        var player = game.SignIn();
        // With a chance of 1 in 20 per command, 300 misses in a row have a probability of
        // 0.95^300, about 1 in 5 million, so a failure practically means that the hook rested.
        for (var chance = 0; chance < 300; chance++) game.Send(player, Command.ChangeName("Rexford"));
        Assert.Contains(game.View(player).Quests.QuestGroups.SelectMany(group => group.Quests), quest => quest.Id.Value == "lucky");
    }

    /// <summary>
    /// Runs in parallel for the seeds 1 to 4, as the upper bound of Parallel.For is exclusive. Each
    /// run has its own game and its own random numbers.
    /// </summary>
    private static void PlayAtRandom(int seed)
    {
        using var game = new TestGame(CommandCase.Content);
        var random = new Random(seed);
        var cases = CommandCase.All.Values.ToList();
        var player = game.SignIn();
        for (var step = 0; step < 200; step++)
        {
            // The exponent is even between 0 and 6, so seconds are as likely as days: a draw of
            // 0.5 gives 10^3 = 1000 seconds, and the longest pause is just under 10^6, about
            // eleven and a half days.
            var pause = TimeSpan.FromSeconds(Math.Pow(10, 6 * random.NextDouble()));
            game.UtcNow += pause;
            // Looks before the command too, so that what the passing of time alone brings about is
            // not mixed up with the effects of the command.
            Check($"seed {seed}, step {step}: {pause} later");
            var command = cases[random.Next(cases.Count)];
            try
            {
                // Preparing in half of the cases lets commands also meet a player who is not ready
                // for them. Making the command belongs inside the try, because it may fail when
                // the player lacks what it looks for.
                if (command.Before is not null && random.Next(2) == 0) game.Change(player, command.Before);

                game.Send(player, command.Make(game.View(player)));
            }
            catch (Exception error) when (Refusal.Is(error) || error is InvalidOperationException or ArgumentException)
            {
                // He can't do it now.
            }

            Check($"seed {seed}, step {step}: after {command.Type.Name}");
        }

        // When the player in memory has events, his hooks were at work and there is nothing to
        // compare. When he has none, the stored player must have none either; joining them into
        // one string makes a failure list each event with its seed and step. The id "player" is
        // the default of SignIn.
        void Check(string when)
        {
            if (Ask(game, player).Events.Count == 0)
                Assert.Equal("", string.Join(", ", Ask(game, TestGame.Open("player")).Events.Select(change => $"{when}: {change}")));
        }
    }

    /// <summary>
    /// Asks for the player without a command and not as a sign-in, so the events in the transaction
    /// are what the hooks did on their own.
    /// </summary>
    private static Transaction Ask(TestGame game, PlayerState player) => game.Engine.GetOrCreatePlayer(
        player,
        OperationSource.ClientApi,
        RequestId.Generate(),
        TransactionId.Generate(),
        ReadonlyBundle.Empty,
        ProfileAttributes.Empty,
        isAuthServiceRequest: false).Transaction;

    private sealed class CountingHook(Action count) : IAfterCommandExecuteHook
    {
        public void Execute() => count();
    }
}
