/*
 * Holds the orders that operators can give, each with its form and the function that carries it
 * out. The constructor fills the table once: searches from Archive, changes written out here, and
 * one change for each engine command meant for operators. OperatorGateway first asks FindForm,
 * then TryAnswer, which runs a search at once and returns null for a change; the player's grain
 * then calls Change. A change leaves a transaction named after the order's id with most players it
 * reaches, and Change looks for that one first, so a repeated order passes over those who have it.
 * Guard turns exceptions from both kinds into answers.
 */
using System.Reflection;
using System.Text.Json;
using System.Text.Json.Nodes;
using Backend.Clients;
using Backend.Players;
using Nexarch.Common.Logging;
using Nexarch.Domain.Model;
using Nexarch.Gateways;
using Nexarch.Infrastructure;
using Nexarch.Persistence.Sql;
using Nexarch.Sandbox;
using ICommand = Nexarch.Sandbox.ICommand;

namespace Backend.Operators;

/// <summary>
/// All that an operator can order, each in a line. Searches read what is stored; a change runs in the player's grain, between his own
/// commands. Commands that only operators may send are orders without a line of their own.
/// </summary>
public sealed class OrderBook
{
    /// <summary>Stands for everybody in the place of a player's id.</summary>
    public const string All = "all";

    /// <summary>Begins the form of each order that is about somebody.</summary>
    internal const string Player = "PLAYER";

    /// <summary>The order after which the player is nobody.</summary>
    internal const string Protect = "protect";

    /// <summary>
    /// The gateway tests how a form begins and how it ends, so this one is good for a single player
    /// and for everybody.
    /// </summary>
    private const string AnyPlayer = $"{Player}|{All}";
    private const OperationSource Operator = OperationSource.AdministrationPanel;

    private static readonly ILog Log = LastingLog.Of<OrderBook>();
    /// <summary>
    /// The brackets tell operators that it may be left out; Archive then takes page 0.
    /// </summary>
    private static readonly (string, string) Page = ("page", "[NUMBER]");

    private readonly SqlStorage _storage;
    /// <summary>
    /// Kept in the sequence of registration, in which Forms lists them. Two orders of one name make
    /// Add throw while the backend starts.
    /// </summary>
    private readonly OrderedDictionary<string, Entry> _entries = [];

    public OrderBook(Engine engine, SqlStorage storage, Protection protection, IPlaces places)
    {
        _storage = storage;
        var archive = new Archive(engine, storage);
        // Its subject is not PLAYER, so the gateway doesn't look for a player first. For the
        // searches with PLAYER below, an unknown id is refused before they run.
        Search("find", "TEXT", "players by a part of their name, or by the number of an order or a purchase", archive.FindPlayers);
        Search("latest", "", "who was active last", _ => archive.FindLatest());
        Search("protected", "", "whose accounts were deleted", _ => archive.FindProtected());
        Search("requests", "", "what players want of you: the oldest request of each, and how many wait", archive.FindRequests, Page);
        Search("undelivered", "", "what players have paid for and not got, the newest first", _ => archive.FindUndelivered());
        Search("connections", "", "how many clients are connected, and from where most of them", _ => places.Describe());
        Search("show", Player, "what he has", archive.Show);
        Search("purchases", Player, "what he has paid for, the newest first", archive.FindPurchases, Page);
        Search("matches", Player, "what he has played, the newest first", archive.FindMatches, Page);
        Search("history", Player, "what he and others did to his account, the newest first", archive.FindTransactions, Page);

        Change("answer", Player, "write to him, in answer to a request", "", (player, order) =>
        {
            // The letter is known by what it answers: given again after an accident, also as another order, it is not sent twice.
            var time = storage.Requests.FindTime(player.PlayerId, order["request"]).GetOrThrow(NoRequest);
            // For request 7, made at tick 123, this is "operator:7:123". The order's own id is
            // left out on purpose; that one is noted by Close.
            var letter = new TransactionId($"operator:{order["request"]}:{time.Ticks}");
            engine.Handle(player, Operator, RequestId.Generate(), letter, new AnswerRequestCommand(order["request"], order["text"]));
            // The request goes last. Were it removed before the letter is written, a failure in
            // between would leave FindTime nothing to find, and the player without an answer.
            return Close(player, order);
        }, ("request", "ID"), ("text", "TEXT"));
        Change("close", Player, "take a request from the list, or all of his", "", Close, ("request", "[ID]"));
        // HandleResetName is not given the order's id, so Note has to leave it with the player.
        Change("reset-name", Player, "name him as if he were new", "His name is lost.",
            (player, order) => Note(player, order, Tell(engine.HandleResetName(player, Operator))));
        Change("refund", Player, "take back what a purchase gave, once the store has given the money back", "What it gave is lost.",
            (player, order) => Tell(engine.HandleRefund(player, Operator, new(order["purchase"]), DateTime.UtcNow)), ("purchase", "ID"));
        Change("replace", Player, "give him all that another player has, but for the name", "All that he has is lost.", (player, order) =>
        {
            // The other player's state is read in full before anything is replaced. The note
            // follows the replacement: one that fails leaves no trace, and can be ordered again.
            engine.ReplacePlayer(player, archive.Load(order["from"]));
            return Note(player, order, "Done.");
        }, ("from", Player));
        Change(Protect, Player, "delete his account: his personal data go, and he begins anew", "His account is lost for good.",
            (player, _) =>
            {
                protection.Protect(player);
                return "His account is deleted.";
            });
        Change("message", AnyPlayer, "send a message of the catalog to his devices", "", (player, order) =>
        {
            engine.SendPushNotification(player, Operator, new(order["message"]), new Dictionary<string, string>());
            // These are the devices stored for him, not the messages that have arrived.
            var devices = archive.Load(player.PlayerId.Value).PushTokenStorage.Tokens.Count;
            return Note(player, order, $"Handed to the push service for {devices} devices.");
        }, ("message", "ID"));
        // Serves as the form of the option and as the list in the refusal, so both name the same
        // jobs.
        var jobs = string.Join('|', engine.RegisteredJobs);
        Change("job", AnyPlayer, "run a job on his data", "", (player, order) =>
        {
            // Checked before the job starts, so a wrong name changes nothing and leaves no
            // transaction.
            if (!engine.RegisteredJobs.Contains(new(order["job"]))) throw new InvalidRequestException($"--job takes {jobs}.");
            return Tell(engine.ExecuteJobHandler(player, new(TransactionOf(order).Value), new(order["job"]), default));
        }, ("job", jobs));

        // Each command becomes an order by its type alone: a GiveGoldCommand with an int Amount
        // would be "give-gold" with "--amount NUMBER". Renaming a command or a property therefore
        // changes what operators have to type. Sorting by name keeps the list the same from start
        // to start.
        foreach (var command in engine.RegisteredCommands.Where(IsForOperators).OrderBy(command => command.Name, StringComparer.Ordinal))
        {
            // Read gets these same properties, so the options shown in the form are those it looks
            // for.
            var members = command.GetProperties(BindingFlags.Public | BindingFlags.Instance);
            Change(Kebab(command.Name.Replace("Command", "")), AnyPlayer, "", "",
                (player, order) => Carry(player, order, Read(command, members, order)),
                [.. members.Select(member => (Kebab(member.Name), FormOf(member.PropertyType)))]);
        }

        // The command's transaction bears the order's id itself, so no note is needed.
        string Carry(PlayerState player, Order order, ICommand command) =>
            Tell(engine.Handle(player, Operator, RequestId.Generate(), TransactionOf(order), command));

        // What has no transaction of the order's own gets one, by which it is known when it comes again.
        string Note(PlayerState player, Order order, string result)
        {
            // The action does nothing; what counts is the transaction under the order's id, which
            // Change looks for. It is run after the work, since an order noted first and then
            // failed would pass for carried out.
            engine.Execute(player, Operator, RequestId.Generate(), TransactionOf(order), static (_, _, _) => { });
            return result;
        }

        // Without the option all his requests are removed, and 3 of them give "Done: 3 requests."
        // If there were none it throws before Note is called, so the refused order leaves no
        // transaction.
        string Close(PlayerState player, Order order) => Note(
            player,
            order,
            storage.Requests.Remove(player.PlayerId, order.Options.GetValueOrDefault("request")) switch
            {
                0 => throw NoRequest(),
                1 => "Done.",
                var several => $"Done: {several} requests.",
            });
    }

    internal IEnumerable<OrderForm> Forms => _entries.Values.Select(entry => entry.Form);

    /// <summary>
    /// Null for an unknown name. TryAnswer and Change take the name for granted, so this has to be
    /// asked before them.
    /// </summary>
    internal OrderForm? FindForm(string name) => _entries.GetValueOrDefault(name)?.Form;

    /// <summary>Null for an order that changes a player.</summary>
    internal OrderAnswer? TryAnswer(Order order) => _entries[order.Name].Find is { } find
        ? Guard(() =>
        {
            // Searches may be lazy and do part of their work only while they are turned into rows.
            // That has to happen inside Guard, or their exceptions would escape it.
            var rows = OrderJson.ToRows(find(order));
            return new(rows.Count == 0 ? "Nothing found." : "", rows);
        })
        : null;

    /// <summary>Only the player's grain may call it.</summary>
    internal OrderAnswer Change(PlayerState player, Order order) => Guard(() => new(
        _storage.Queries.HasTransaction(player.PlayerId, TransactionOf(order))
            ? "This order was carried out before."
            : PlayerOperations.Repeat(() => _entries[order.Name].Change!(player, order)),
        []), order.Subject == All ? null : order.AskAgain);

    /// <summary>
    /// The link between an order and the players it has reached: with the id "x1" each of them gets
    /// "operator:x1". Another form of it would make orders from before the change look new, and
    /// they would be carried out twice.
    /// </summary>
    private static TransactionId TransactionOf(Order order) => new($"operator:{order.Id}");

    private static InvalidRequestException NoRequest() => new("He has no such request; \"requests\" tells those that wait.");

    /// <summary>An accident is an answer too: the operator waits for one, and exceptions can't leave this process.</summary>
    private static OrderAnswer Guard(Func<OrderAnswer> carry, Func<string, string>? tell = null)
    {
        try
        {
            // The work is handed in as a function so that it runs within this try, together with
            // the check for an earlier transaction.
            return carry();
        }
        catch (Exception error) when (Refusal.Is(error) || error is JsonException or FormatException)
        {
            // The order itself was at fault, such as an option that is not valid JSON. IsAccident
            // stays false, which lets the gateway release the id.
            return OrderAnswer.Refuse(error.Message);
        }
        catch (Exception error)
        {
            Log.Error("An operator's order failed", error);
            var accident = $"It failed, and the log has more: {error.Message}";
            // For a single player, tell adds the advice to repeat the order with its id. Searches,
            // which change nothing, and orders for all go without it; in the latter case the text
            // becomes one player's row in the list of those refused. IsAccident makes the gateway
            // keep the id.
            return OrderAnswer.Refuse(tell?.Invoke(accident) ?? accident) with { IsAccident = true };
        }
    }

    /// <summary>Besides those that only operators send, also what testers use: it gives back what a fault has cost a player.</summary>
    private static bool IsForOperators(Type command) => command != typeof(AnswerRequestCommand)
        && (typeof(IAdminPanelCommand).IsAssignableFrom(command) || typeof(ICheatCommand).IsAssignableFrom(command));

    /// <summary>
    /// Builds the command as JSON from the options, since its type is known only at run time. Each
    /// property is asked for by its kebab name, and one that is missing is refused by the order's
    /// indexer, so none is optional.
    /// </summary>
    private static ICommand Read(Type type, PropertyInfo[] members, Order order)
    {
        var json = new JsonObject();
        foreach (var member in members)
        {
            var name = Kebab(member.Name);
            // The key is the property's own name, while the operator types the kebab one. Text is
            // taken as it stands and needs no quotes; what is neither text nor int has to be
            // written as JSON, such as [1,2].
            json[member.Name] = FormOf(member.PropertyType) switch
            {
                "TEXT" => order[name],
                "NUMBER" =>
                    int.TryParse(order[name], out var number) ? number : throw new ArgumentException($"--{name} takes a whole number."),
                _ => JsonNode.Parse(order[name]),
            };
        }

        return (ICommand)GatewayJson.Instance.Deserialize(json.ToJsonString(), type);
    }

    /// <summary>
    /// A transaction without events has left the player as he was, which is no failure.
    /// </summary>
    private static string Tell(Transaction transaction) => transaction.Events.Count > 0 ? "Done." : "Nothing had to be changed.";

    /// <summary>
    /// Shown to operators and also used by Read to choose how a value is parsed. A form added here
    /// needs its own branch there, or it is read as JSON. Only int itself is a NUMBER: a long or an
    /// int? counts as JSON, where a plain 5 is valid too.
    /// </summary>
    private static string FormOf(Type type) => type == typeof(string) ? "TEXT" : type == typeof(int) ? "NUMBER" : "JSON";

    /// <summary>
    /// ItemCount becomes "item-count".
    /// </summary>
    private static string Kebab(string name) => JsonNamingPolicy.KebabCaseLower.ConvertName(name);

    /// <summary>
    /// Leaves Change null and the loss empty, and IsChange false, so the gateway claims no id for
    /// it.
    /// </summary>
    private void Search(
        string name, string subject, string summary, Func<Order, IEnumerable<object>> find, params (string Name, string Form)[] options) =>
        _entries.Add(name, new(new(name, subject, summary, "", options.ToDictionary(one => one.Name, one => one.Form)), find, null));

    /// <param name="loss">What can't be undone; empty for an order that is carried out without another question.</param>
    private void Change(
        string name,
        string subject,
        string summary,
        string loss,
        Func<PlayerState, Order, string> change,
        params (string Name, string Form)[] options) =>
        _entries.Add(name, new(
            new(name, subject, summary, loss, options.ToDictionary(one => one.Name, one => one.Form)) { IsChange = true }, null, change));

    /// <summary>
    /// One of the two functions is set and the other is null. TryAnswer tells searches from changes
    /// by Find, and Change relies on the gateway having sent it changes only.
    /// </summary>
    private sealed record Entry(OrderForm Form, Func<Order, IEnumerable<object>>? Find, Func<PlayerState, Order, string>? Change);
}
