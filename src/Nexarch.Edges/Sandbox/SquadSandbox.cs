using Nexarch.Domain.Model.Matchmaking;
using Nexarch.Domain.Model.Squads;
using Nexarch.Domain.Model.Squads.Exceptions;
using Nexarch.Gateway.Client;

namespace Nexarch.Sandbox;

/// <summary>A member's copy of a squad. Call <see cref="ServiceAsync"/> every now and then to hear what happened in it.</summary>
public sealed class SquadSandbox(IGatewayApi api, SquadId squadId, SquadSnapshotVersioned squadSnapshot)
{
    private readonly Lock _lock = new();

    /// <summary>Null after an event that could not be applied: then the whole squad is loaded again.</summary>
    private Squad? _squad = Squad.Restore(squadSnapshot.Snapshot);
    private int _version = squadSnapshot.Version;
    private SquadSnapshotVersioned _snapshot = squadSnapshot;
    private volatile bool _joined = true;

    public SquadId SquadId { get; } = squadId;

    /// <summary>Made anew only when something has happened.</summary>
    public SquadSnapshot Snapshot
    {
        get
        {
            lock (_lock)
            {
                if (_snapshot.Version != _version && _squad is not null) _snapshot = new(_version, _squad.ToSnapshot());

                return _snapshot.Snapshot;
            }
        }
    }

    /// <returns>What happened since the last call, applied already.</returns>
    public Task<IReadOnlyCollection<ISquadEvent>> ServiceAsync() => SandboxContext.Run("SquadSandbox.ServiceAsync", async context =>
    {
        if (!_joined) throw new PlayerIsNotSquadMemberException();

        await RepairAsync(context).ConfigureAwait(false);
        var known = _version;
        var answer = await api.GetSquadEventsAsync(SquadId, known, context.GetNextRequestIdForTrack).ConfigureAwait(false);
        if (answer.Events.Count > 0) Apply(known, answer.Version, answer.Events);

        return answer.Events;
    });

    public Task LeaveAsync() => SandboxContext.Run("SquadSandbox.LeaveAsync", async context =>
    {
        await api.LeaveSquadAsync(SquadId, context.GetNextRequestIdForTrack).ConfigureAwait(false);
        return _joined = false;
    });

    public Task<TicketId> CreateMatchmakingTicketAsync() => SandboxContext.Run(
        "SquadSandbox.CreateMatchmakingTicketAsync",
        context => api.CreateSquadMatchmakingTicketAsync(SquadId, context.GetNextRequestIdForTrack));

    private async Task RepairAsync(SandboxContext context)
    {
        if (_squad is not null) return;

        var whole = await api.GetSquadAsync(SquadId, context.GetNextRequestIdForTrack).ConfigureAwait(false);
        lock (_lock)
        {
            (_squad, _version, _snapshot) = (Squad.Restore(whole.Snapshot), whole.Version, whole);
        }
    }

    /// <param name="known">The version after which the events happened. Another call may have brought them meanwhile.</param>
    private void Apply(int known, int version, IReadOnlyCollection<ISquadEvent> events)
    {
        lock (_lock)
        {
            if (known != _version || _squad is null)
                throw new InvalidSquadVersionException("Concurrent call of ServiceAsync method detected");

            try
            {
                foreach (var @event in events) @event.Visit(_squad);

                _version = version;
            }
            catch
            {
                _squad = null;
                throw;
            }
        }
    }
}
