/*
 * Serves operators over a local socket: one line of JSON comes in on each connection, and one line
 * goes back. Accept takes connections and leaves each to Serve, which answers an empty line with
 * the list of orders and hands anything else to TryCarry and Carry. Carry checks the order, claims
 * its id if it changes something, and then lets OrderBook answer a search or sends a change to the
 * grains of the players concerned. A claimed id stays taken after an accident, so that the same
 * order can be given again under it; after a plain refusal it is released.
 */
using System.Net.Sockets;
using System.Text;
using System.Text.Json;
using Backend.Players;
using Microsoft.Extensions.Hosting;
using Nexarch.Common.Logging;
using Nexarch.Persistence.Sql;

namespace Backend.Operators;

/// <summary>Hears the operators of this machine. Each order leaves a line in the log.</summary>
internal sealed class OperatorGateway(
    BackendSettings settings, OrderBook orders, IGrainFactory grains, SqlStorage storage, OperationThreads threads) : IHostedService
{
    /// <summary>Of everybody, so many players at once: those who play come in between.</summary>
    private const int PlayersAtOnce = 8;

    /// <summary>What is written to a player is nobody else's business.</summary>
    private const string Private = "text";

    private static readonly ILog Log = LastingLog.Of<OperatorGateway>();

    /// <summary>
    /// Null where no socket is set or listening failed; StopAsync then has nothing to close.
    /// </summary>
    private Socket? _listener;

    public Task StartAsync(CancellationToken cancellationToken)
    {
        // Without a socket in the settings the backend runs on, and takes no orders here.
        if (settings.OperatorSocket is not { } file) return Task.CompletedTask;
        try
        {
            _listener = OperatorSocket.Listen(file);
            _ = Accept(_listener);
        }
        catch (Exception error) when (error is IOException or SocketException or UnauthorizedAccessException)
        {
            // Players can do without operators.
            Log.Error($"Operators can't give orders here ({file}): {error.Message}");
        }

        return Task.CompletedTask;
    }

    public Task StopAsync(CancellationToken cancellationToken)
    {
        // This also ends the loop in Accept, whose next AcceptAsync throws an
        // ObjectDisposedException. Orders that are being served are not waited for.
        _listener?.Dispose();
        return Task.CompletedTask;
    }

    private async Task Accept(Socket listener)
    {
        while (true)
        {
            try
            {
                // Serve is not awaited, so an operator who is slow to write, or a long order for
                // all, doesn't keep the next one waiting.
                _ = Serve(await listener.AcceptAsync());
            }
            catch (SocketException)
            {
                // Such as too many open files: later on operators are heard again.
                await Task.Delay(100);
            }
            catch (ObjectDisposedException)
            {
                return;
            }
        }
    }

    private async Task Serve(Socket socket)
    {
        try
        {
            // The stream owns the socket, so the connection is closed on each way out of here.
            await using var stream = new NetworkStream(socket, ownsSocket: true);
            using var reader = new StreamReader(stream);
            // Null when the other side hangs up without a word, as OperatorSocket.IsHeard does to
            // learn whether a backend runs.
            if (await reader.ReadLineAsync() is not { } line) return;
            var answer = line.Length == 0 ? OrderJson.Write(orders.Forms) : OrderJson.Write(await TryCarry(OrderJson.Read<Order>(line)));
            await stream.WriteAsync(Encoding.UTF8.GetBytes(answer + "\n"));
        }
        catch (Exception error) when (error is IOException or JsonException)
        {
            Log.Warn($"An operator got no answer: {error.Message}");
        }
    }

    private async Task<OrderAnswer> TryCarry(Order order)
    {
        try
        {
            // The await belongs here: with the bare task returned, its exceptions would pass by
            // the catch below.
            return await Carry(order);
        }
        catch (Exception error)
        {
            // Such as a database that is away, or another process that has died.
            Log.Warn($"An operator's order failed (order={LogQuote.Of(order.Name)}): {error.Message}");
            // Only a change asks to be given again with its id. The exception has skipped the
            // release in Carry, so an id that was claimed remains so.
            return OrderAnswer.Refuse(orders.FindForm(order.Name) is { IsChange: true } ? order.AskAgain(error.Message) : error.Message);
        }
    }

    private async Task<OrderAnswer> Carry(Order order)
    {
        if (orders.FindForm(order.Name) is not { } form) return OrderAnswer.Refuse("There is no such order.");
        if (form.Subject.Length > 0 && string.IsNullOrWhiteSpace(order.Subject))
            return OrderAnswer.Refuse($"Say {form.Name} {form.Subject}: there was an empty word.");
        // A form of "PLAYER|all" passes both tests, and the subject decides between them. Where
        // the form is only "PLAYER", as for "show", the word "all" is looked up like any player's
        // id.
        var isForAll = form.Subject.EndsWith(OrderBook.All, StringComparison.Ordinal) && order.Subject == OrderBook.All;
        var isForOne = form.Subject.StartsWith(OrderBook.Player, StringComparison.Ordinal) && !isForAll;
        var player = isForOne ? await threads.Run(() => storage.Queries.FindPlayer(new(order.Subject))) : default;
        var now = DateTime.UtcNow;
        OrderAnswer answer;
        // The player is looked for before the id is claimed, so a mistyped player uses up no id.
        // The claim comes before the change, and holds the order's content, in which neither the
        // operator nor the sequence of options counts. TryAnswer gives null for a change, which
        // then goes to one player or to all.
        if (isForOne && player.IsEmpty)
            answer = OrderAnswer.Refuse("There is no player with this id; \"find\" tells the ids.");
        else if (form.IsChange && !await threads.Run(() => storage.Orders.Claim(order.Id, order.Content, now)))
            answer = OrderAnswer.Refuse($"Another order was given with --id {order.Id}. Choose one that is new.");
        else
            answer = await threads.Run(() => orders.TryAnswer(order)) ?? await (isForAll ? ChangeAll(order) : Change(order.Subject, order));
        // A refusal means that nobody was changed, so the corrected order may use the same id.
        // After an accident somebody may have been, and the id has to stay with this content.
        if (form.IsChange && answer is { IsRefused: true, IsAccident: false })
            await threads.Run(() => storage.Orders.Release(order.Id, now));
        // What else an operator has typed may be somebody's name.
        var whom = isForAll ? " for all" : player.IsExists ? $" (player_id={order.Subject})" : "";
        var options = string.Concat(order.Options.Where(one => one.Key != Private).Select(one => $" --{one.Key} {LogQuote.Of(one.Value)}"));
        Log.Info($"Operator {LogQuote.Of(order.Operator)}: {order.Name}{options}{whom}{(answer.IsRefused ? ": refused" : "")}");
        return answer;
    }

    /// <summary>
    /// The order travels as JSON with its id, by which OrderBook.Change knows a call that comes a
    /// second time. The answer brings IsAccident back with it, which Carry and ChangeAll need.
    /// </summary>
    private async Task<OrderAnswer> Change(string player, Order order)
    {
        var json = OrderJson.Write(order);
        return OrderJson.Read<OrderAnswer>(await Patience.Repeat(() => grains.GetGrain<IPlayerGrain>(player).Obey(json)));
    }

    /// <summary>One after the other by their ids. Given again with the same id, the order reaches those whom it has not reached.</summary>
    private async Task<OrderAnswer> ChangeAll(Order order)
    {
        var (count, accidents, refused) = (0, 0, new List<object>());
        // Pages go on from the last id seen, beginning before the first with an empty one, and end
        // with an empty page. The next page is read once everybody on this one has been served.
        for (var last = ""; await threads.Run(() => storage.Queries.ListPlayers(last)) is { Count: > 0 } players; last = players[^1].Value)
        {
            await Parallel.ForEachAsync(players, new ParallelOptions { MaxDegreeOfParallelism = PlayersAtOnce }, async (player, _) =>
            {
                // A refusal or an accident in the grain comes back as an answer, and the others go
                // on. If the call itself throws, the loop ends, and TryCarry asks for the order
                // again.
                var answer = await Change(player.Value, order);
                // Several players finish at the same time, and share both counters and the list.
                lock (refused)
                {
                    count++;
                    if (answer.IsAccident) accidents++;
                    if (answer.IsRefused) refused.Add(new { Player = player.Value, Reason = answer.Text });
                }
            });
        }

        // With 2 of 10 refused the text says 8 of 10, and the order counts as carried out. It is
        // refused only if nobody was changed, which includes the case of no players at all. A
        // single accident marks the whole answer, so the id is kept for another try.
        return new($"Done for {count - refused.Count} of {count} players.", OrderJson.ToRows(refused), IsRefused: count == refused.Count)
        {
            IsAccident = accidents > 0,
        };
    }
}
