using Nexarch.Common;
using Nexarch.Domain.Analytics;
using Nexarch.Domain.Events;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Infrastructure.Events;

namespace Nexarch.Domain.Model.Experiments;

/// <summary>Tells which groups of running experiments a player belongs to.</summary>
public interface IExperiments
{
    Option<ExperimentGroup> GetExperimentGroup(ExperimentId id);

    ExperimentsSnapshot CreateSnapshot();
}

/// <summary>One experiment that a player enters or leaves.</summary>
public sealed record PlayerExperimentEntry(ExperimentId ExperimentId, ExperimentGroup ExperimentGroup)
{
    public override string ToString() => $"{ExperimentId}:{ExperimentGroup}";
}

/// <summary>The live experiments of an operation. A player keeps the group drawn for an experiment until it stops running.</summary>
public sealed class Experiments : EventsPlayerEntity<ExperimentsSnapshot>, IExperiments
{
    public static readonly EventPath ExperimentsPath = new("experiments");

    private readonly OrderedDictionary<ExperimentId, ExperimentGroup> _experiments;

    private Experiments(IOperationContext context, EventPath path, ExperimentsSnapshot snapshot)
        : base(context, path) => _experiments = new OrderedDictionary<ExperimentId, ExperimentGroup>(snapshot.Experiments);

    private IEnumerable<PlayerExperimentEntry> Entries => _experiments.Select(entry => new PlayerExperimentEntry(entry.Key, entry.Value));

    public static Experiments Empty(IOperationContext context, EventPath parentPath) =>
        Restore(context, parentPath, ExperimentsSnapshot.Empty);

    public static Experiments Restore(IOperationContext context, EventPath parentPath, ExperimentsSnapshot snapshot) =>
        new(context, parentPath.CombineWith(ExperimentsPath), snapshot);

    public Option<ExperimentGroup> GetExperimentGroup(ExperimentId id) =>
        _experiments.TryGetValue(id, out var group) ? Option.Some(group) : default;

    /// <summary>Enters the catalog's running experiments and leaves those that ended; analytics hears of changes only.</summary>
    public void UpdateExperimentsFrom(ICatalog catalog, IAnalytics analytics, bool newPlayer)
    {
        var now = Context.CreatedAtOffset();
        var acting = catalog.Experiments.Where(experiment => IsExperimentActing(experiment, now)).ToList();
        var actingIds = acting.Select(experiment => experiment.ExperimentId).ToHashSet();
        var entered = acting
            .Where(experiment => IsExperimentNew(experiment, newPlayer))
            .Select(experiment => new PlayerExperimentEntry(experiment.ExperimentId, experiment.ResolveGroup()))
            .ToList();
        var ended = Entries.Where(entry => !actingIds.Contains(entry.ExperimentId)).ToList();
        if (entered.Count == 0 && ended.Count == 0) return;

        entered.ForEach(entry => Pass(new ExperimentGroupResolved(entry.ExperimentId, entry.ExperimentGroup)));
        ended.ForEach(entry => Pass(new ExperimentEnded(entry.ExperimentId)));

        entered.ForEach(entry => Track("enroll", entry));
        ended.ForEach(entry => Track("leave", entry));
        var properties = analytics.AttachProperties().Properties;
        if (_experiments.Count > 0) properties.Set("$abGroup", Entries.Select(entry => entry.ToString()).ToList());
        else properties.Set("$abGroup", "null");

        void Track(string action, PlayerExperimentEntry entry) =>
            analytics.TrackPlayerEvent("server/ab_group").Properties.Set("action", action).Set("ab_group", entry.ToString());
    }

    public override void Play(IEvent @event)
    {
        switch (@event)
        {
            case ExperimentGroupResolved resolved:
                _experiments.Add(resolved.ExperimentId, resolved.Group);
                break;
            case ExperimentEnded ended:
                _experiments.Remove(ended.ExperimentId);
                break;
            default:
                throw EventsPlayerExtensions.Unexpected(@event);
        }
    }

    public override ExperimentsSnapshot CreateSnapshot() => new(_experiments);

    /// <summary>Both ends belong to the experiment's time.</summary>
    private static bool IsExperimentActing(ExperimentDescription experiment, DateTimeOffset now) =>
        experiment.StartsAt.GetOrElse(now) <= now && now <= experiment.EndsAt.GetOrElse(now);

    private bool IsExperimentNew(ExperimentDescription experiment, bool newPlayer) =>
        !_experiments.ContainsKey(experiment.ExperimentId) && (newPlayer || !experiment.NewPlayersOnly);
}

/// <summary>Restores experiments that only replay events.</summary>
public static class ExperimentsEventsPlayer
{
    public static IEventsPlayerEntity<ExperimentsSnapshot> Restore(EventPath parentPath, ExperimentsSnapshot snapshot) =>
        Experiments.Restore(NullOperationContext.Instance, parentPath, snapshot);
}
