using System.Collections.Concurrent;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json;
using Nexarch.Domain.Analytics;
using Nexarch.Infrastructure.Analytics;
using Tharn.Net.Metrics;
using VX.Common.Utils;

namespace Tharnfall;

/// <summary>
/// Writes down what players earn, spend and do, as backend and match servers tell it: a file for each day, a line of JSON for each event.
/// </summary>
public sealed class RecordedEvents : IAnalyticsService, IServerAnalytics, IAnalyticsActionVisitor, IDisposable
{
    private const int KeptDays = 30;

    /// <summary>Above that the disk is too slow, and events are lost rather than matches.</summary>
    private const int MostWaiting = 100_000;

    /// <summary>Names an installation. Servers know it by the same text, so it is a secret.</summary>
    private const string DeviceKey = "$deviceKey";

    private readonly BlockingCollection<string> _lines = new(MostWaiting);
    private readonly EventFiles _files;
    private readonly Thread _writer;

    /// <param name="role">Has a folder of its own in there.</param>
    public RecordedEvents(string folder, string role)
    {
        // Who asked for them hears at once where they can't be.
        folder = Directory.CreateDirectory(Path.Combine(folder, role)).FullName;
        _files = new EventFiles(folder, () => $"{DateTime.UtcNow:yyyy-MM-dd}", KeptDays);
        _writer = new Thread(Write) { Name = "Events", IsBackground = true };
        _writer.Start();
    }

    public string Name => nameof(RecordedEvents);

    public void RegisterActions(IEnumerable<IAnalyticsAction> actions)
    {
        foreach (var action in actions) action.Accept(this);
    }

    public void SendEvent(string eventName, IReadOnlyDictionary<string, object?> parameters, string? userId = "") =>
        Add(eventName, userId, parameters.ToDictionary());

    public void Visit(TrackAnalyticsEventAction action) => Add(action.EventName, IdOf(action), [], action);

    /// <summary>What is known of a player from now on.</summary>
    public void Visit(AttachProperties action) => Add("properties", IdOf(action), [], action);

    public void Visit(AttachEntityAttributes action) =>
        Add("properties", null, new() { [action.EntityName] = action.EntityValue }, action);

    /// <summary>An event for each resource, as the game itself tells it.</summary>
    public void Visit(ResourceMovement action)
    {
        foreach (var movement in action.Movements)
        {
            var resource = movement.Resource;
            var properties = new Dictionary<string, object?>
            {
                ["event_id"] = action.EventId, ["resource_type"] = resource.Type, ["resource"] = resource.Name,
                ["resource_amount"] = resource.Amount,
                ["resource_source"] = resource.Source.GetOrElse(null), ["movement"] = movement.Direction.ToString().ToLowerInvariant(),
                ["transaction_type"] = action.Transaction.Type, ["transaction"] = action.Transaction.Transaction,
                ["transaction_id"] = action.Transaction.Id.GetOrElse(action.EventId),
            };
            foreach (var (currency, before) in action.MoneyContext)
                (properties[$"{currency.Name}_context"], properties[$"{currency.Name}_context_paid"]) = (before.Total, before.Paid);
            if (resource.EquipItemId.TryGetValue(out var item)) properties["content_id"] = item.Value;
            if (resource.EquipStats.TryGetValue(out var stats)) properties["equip_stats"] = stats;
            Add("resource_movement", IdOf(action), properties, action, movement);
        }
    }

    public void Start()
    {
    }

    public void Stop()
    {
    }

    /// <summary>What was told is written by then.</summary>
    public void Dispose()
    {
        _lines.CompleteAdding();
        _writer.Join();
        _files.Dispose();
    }

    private static string? IdOf(AnalyticsActionBase action) => action.PlayerId.TryGetValue(out var player) ? player.Value : null;

    /// <param name="more">Have properties of their own.</param>
    private void Add(string name, string? player, Dictionary<string, object?> properties, params IAnalyticsAction[] more)
    {
        foreach (var (key, value) in more.SelectMany(action => action.Properties)) properties[key] = value;
        if (properties.TryGetValue(DeviceKey, out var secret))
            properties[DeviceKey] = Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes($"{secret}")))[..16];
        if (!_lines.IsAddingCompleted) _lines.TryAdd(JsonSerializer.Serialize(new { time = DateTime.UtcNow, name, player, properties }));
    }

    private void Write()
    {
        foreach (var line in _lines.GetConsumingEnumerable()) _files.Write(line);
    }
}
