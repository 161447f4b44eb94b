using System.Diagnostics;
using System.Net;
using Backend.Clients;

/// <summary>What a newcomer who has to wait and a client's request cost a full house. All others wait for both.</summary>
internal static class FullHouse
{
    private const int Times = 1000;

    public static void Run(int clients)
    {
        var shares = new Shares(new(IPAddress.Loopback, 0, null!) { MaxConnections = clients });
        var guests = Enumerable.Range(0, clients).Select(Enter).ToList();
        for (var number = 0; number < clients; number++) guests[number]!.NoteSignIn($"{number}");
        Measure("A newcomer who has to wait", number => Enter(clients + number)?.Dispose());
        Measure("A request", number => _ = guests[number]!.Ask($"{number}", 1));

        // Each is alone at his address.
        Guest? Enter(int number) => shares.TryEnter(new(0x0100_0000L + number), () => { }, default);
    }

    private static void Measure(string what, Action<int> act)
    {
        for (var number = 0; number < Times; number++) act(number);
        var start = Stopwatch.GetTimestamp();
        for (var number = 0; number < Times; number++) act(number);
        Console.WriteLine($"{what}: {Stopwatch.GetElapsedTime(start).TotalMicroseconds / Times:0.0} µs");
    }
}
