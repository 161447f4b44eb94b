using Nexarch.TestGame;
using Nexarch.Tests.Engines;

namespace Nexarch.Tests.Persistence;

public sealed class KilledProcessTests : IDisposable
{
    private const int Players = 4;
    private const int Kills = 8;

    private readonly TestBackend _backend = new(Game.CreateCatalog());

    public void Dispose() => _backend.Dispose();

    /// <summary>
    /// Four players play in a process that is killed again and again. Like a client, the next process repeats what was not answered. The
    /// last one lives to its end.
    /// </summary>
    [Fact]
    public void AKilledProcessLosesNothingAndAppliesNothingTwice()
    {
        for (var number = 0; number < Players; number++) _backend.Engine.SignIn($"player{number}");
        var answered = new int[Players];
        var random = new Random(1);
        for (var life = 0; life < Kills; life++)
        {
            Play(answered, int.MaxValue, lifetime: random.Next(1, 150), mercy: random.Next(4));
            for (var number = 0; number < Players; number++)
            {
                var stored = _backend.Engine.Load($"player{number}").Player;
                var swords = stored.Inventory.Items.Count;
                Assert.InRange(swords, Script.CountSwords(answered[number]), Script.CountSwords(answered[number] + 1));
                Assert.Equal(Game.InitialGold - swords, stored.Wallet[Game.Gold]);
            }
        }

        // The last of every five commands is another name.
        var transactions = ((answered.Max() / 5) + 2) * 5;
        Play(answered, transactions);
        for (var number = 0; number < Players; number++)
        {
            var stored = _backend.Engine.Load($"player{number}").Player;
            Assert.Equal(
                ($"Name {transactions - 1}", Script.CountSwords(transactions)), (stored.Profile.Name, stored.Inventory.Items.Count));
        }
    }

    /// <param name="lifetime">How many answers the process lives to give.</param>
    /// <param name="mercy">And so many milliseconds more.</param>
    private void Play(int[] answered, int transactions, int lifetime = int.MaxValue, int mercy = 0)
    {
        using var process = Game.Start(
            ["play", _backend.Database, $"{Players}", $"{transactions}", .. answered.Select(count => count.ToString())]);
        for (var lines = 0; process.StandardOutput.ReadLine() is { } line; lines++)
        {
            var answer = line.Split(' ').Select(int.Parse).ToArray();
            answered[answer[0]] = answer[1] + 1;
            if (lines != lifetime) continue;
            // Answers that are on their way count as well.
            Thread.Sleep(mercy);
            process.Kill();
        }

        process.WaitForExit();
    }
}
