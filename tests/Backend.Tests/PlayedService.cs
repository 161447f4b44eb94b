using System.Collections.Concurrent;
using System.Diagnostics;
using System.Runtime.CompilerServices;
using Nexarch.Domain.Model.Players;
using Nexarch.Gateways;
using Nexarch.TestGame;

namespace Backend.Tests;

/// <summary>
/// Players who buy, take names and fight duels, and match servers that host these, whatever happens to their backends: everybody repeats
/// what was not answered. In the end it is known what each player must have.
/// </summary>
internal sealed class PlayedService(int players, Func<int, IGatewayConnectionFactory> connectPlayer, IGatewayConnectionFactory matchServers)
{
    private const int MatchServers = 2;
    private const int StepsBetweenDuels = 25;

    private readonly TestClient[] _clients = [.. Enumerable.Range(0, players).Select(number => new TestClient(connectPlayer(number)))];
    private readonly int[] _steps = new int[players];
    private readonly TimeSpan[] _longestWaits = new TimeSpan[players];
    private readonly ConcurrentDictionary<PlayerId, int> _rewards = [];
    private readonly CancellationTokenSource _over = new();
    private Task<(PlayerId Player, int Steps)[]> _playing = null!;
    private Task _hosting = null!;
    private int _duels;

    public void Start()
    {
        _playing = Task.WhenAll(_clients.Select((client, number) => Play(client, number)));
        _hosting = Task.WhenAll(Enumerable.Range(0, MatchServers).Select(HostDuels));
    }

    /// <summary>Waits until these players have been served so many times more.</summary>
    public Task Serve(int steps, Func<int, bool>? which = null)
    {
        var goals = _steps.Select(step => step + steps).ToArray();
        return Until(() => Enumerable.Range(0, players).All(
            number => which?.Invoke(number) == false || Volatile.Read(ref _steps[number]) >= goals[number]));
    }

    /// <summary>All players come from elsewhere next time.</summary>
    public void Disconnect(Func<int, bool> which) =>
        _clients.Where((_, number) => which(number)).ToList().ForEach(client => client.Disconnect());

    /// <summary>How long these players waited for an answer at most, since this was last asked.</summary>
    public TimeSpan TakeLongestWait(Func<int, bool> which)
    {
        var longest = _longestWaits.Where((_, number) => which(number)).Max();
        Array.Clear(_longestWaits);
        return longest;
    }

    /// <summary>
    /// Ends the play, once all go on again and somebody has fought, and compares what everybody has with what they were told.
    /// </summary>
    public async Task Check()
    {
        await Serve(StepsBetweenDuels);
        await Until(() => Volatile.Read(ref _duels) > 0);
        await _over.CancelAsync();
        var results = await _playing;
        await _hosting;
        foreach (var (client, (id, steps)) in _clients.Zip(results))
        {
            var stored = (await Insist(() => client.SignIn(client.Token))).PlayerSnapshot;
            Assert.Equal(Script.CountSwords(steps), stored.Inventory.Items.Count);
            Assert.Equal(
                Game.InitialGold - Script.CountSwords(steps) + _rewards.GetValueOrDefault(id), stored.Wallet.GetAmountOf(Game.Gold));
            client.Dispose();
        }
    }

    private static async Task<T> Insist<T>(Func<Task<T>> ask)
    {
        var started = Stopwatch.StartNew();
        while (true)
        {
            try
            {
                return await ask();
            }
            catch (Exception) when (started.Elapsed < Waiting.Patience)
            {
                await Task.Delay(50);
            }
        }
    }

    private Task Until(Func<bool> isDone, [CallerArgumentExpression(nameof(isDone))] string awaited = "") => Waiting.UntilAsync(
        isDone,
        () =>
        {
            if (_playing.IsFaulted) _playing.GetAwaiter().GetResult();
            if (_hosting.IsFaulted) _hosting.GetAwaiter().GetResult();
        },
        awaited);

    private async Task<(PlayerId Player, int Steps)> Play(TestClient client, int number)
    {
        var token = $"{Guid.NewGuid():N}";
        var player = (await Insist(() => client.SignIn(token))).PlayerId;
        var step = 0;
        for (; !_over.IsCancellationRequested; step++)
        {
            var asked = Stopwatch.StartNew();
            await Insist(async () =>
            {
                if (!client.IsConnected) await client.SignIn(token);

                return await client.Execute(Script.CommandOf(step), $"step{step}");
            });
            _longestWaits[number] = asked.Elapsed > _longestWaits[number] ? asked.Elapsed : _longestWaits[number];
            Volatile.Write(ref _steps[number], step + 1);
            if (step % StepsBetweenDuels == 0) await SearchDuel(client);
        }

        return (player, step);
    }

    /// <summary>
    /// Whoever loses the connection meanwhile plays on without the duel, and has its reward all the same if it takes place.
    /// </summary>
    private async Task SearchDuel(TestClient client)
    {
        try
        {
            await client.FindGame().WaitAsync(TimeSpan.FromSeconds(10), _over.Token);
        }
        catch (Exception)
        {
            // The next step connects again.
        }
    }

    /// <summary>
    /// Some match servers die with their match. The results of the others are reported until they are answered, and once more. One that is
    /// never answered ends the play: its players may have their reward or not.
    /// </summary>
    private async Task HostDuels(int number)
    {
        var random = new Random(number);
        var server = new TestMatchServer(matchServers);
        while (await FindDuel(server) is { } duel)
        {
            if (random.Next(5) == 0)
            {
                server.Dispose();
                server = new TestMatchServer(matchServers);
                continue;
            }

            var members = duel.Teams.SelectMany(team => team.Members).Select(member => member.Id).ToList();
            var winner = members[random.Next(members.Count)];
            for (var report = 0; report < 2; report++)
            {
                await Insist(async () =>
                {
                    await server.Connect();
                    await server.Report(duel.Id, winner.Value);
                    return true;
                });
            }

            members.ForEach(member => _rewards.AddOrUpdate(member, Reward, (_, sum) => sum + Reward(member)));
            Interlocked.Increment(ref _duels);
            int Reward(PlayerId member) => member == winner ? 100 : 10;
        }

        server.Dispose();
    }

    /// <summary>Null when the play is over.</summary>
    private async Task<Nexarch.GameGateway.Client.Domain.Model.Game?> FindDuel(TestMatchServer server)
    {
        while (!_over.IsCancellationRequested)
        {
            try
            {
                return await server.Host().WaitAsync(_over.Token);
            }
            catch (Exception)
            {
                await Task.Delay(50);
            }
        }

        return null;
    }
}
