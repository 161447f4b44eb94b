using Nexarch.Common.Logging;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Domain.Model.Players;
using Nexarch.Infrastructure;
using Nexarch.Infrastructure.Ephemeral;
using Nexarch.Infrastructure.Events;

namespace Nexarch.Sandbox;

/// <summary>
/// The client's copy of the player's data. A transaction that follows on it moves it forward, an older one is in it already, and after a
/// gap the whole player has to be loaded again.
/// </summary>
internal sealed class LocalPlayer
{
    private static readonly ILog Log = LastingLog.Of<LocalPlayer>();

    private readonly Lock _lock = new();
    private Player? _player;
    private PlayerDataVersion _version = PlayerDataVersion.Initial;

    public bool IsLoaded
    {
        get
        {
            lock (_lock)
            {
                return _player is not null;
            }
        }
    }

    /// <summary>Whoever has just signed in may be somebody else, so the copy is replaced whatever its version is.</summary>
    public void Replace(SandboxContext context, PlayerDataVersion version, PlayerSnapshot snapshot)
    {
        context.Lifecycle.Debug("CreatePlayerDataFromSnapshot");
        lock (_lock)
        {
            (_player, _version) = (Restore(snapshot), version);
        }
    }

    /// <summary>Takes the backend's player, unless an answer that came meanwhile was newer.</summary>
    public void Update(SandboxContext context, PlayerDataVersion version, PlayerSnapshot snapshot)
    {
        lock (_lock)
        {
            if (_player is not null && _version >= version)
            {
                context.Lifecycle.Debug("LocalPlayerDataYoungerThanInResponse");
                return;
            }

            Replace(context, version, snapshot);
        }
    }

    /// <summary>False when the player has to be loaded again.</summary>
    public bool TryApply(SandboxContext context, Transaction transaction)
    {
        if (transaction.Events.Count == 0)
        {
            context.Lifecycle.Debug("TransactionWithoutAnyEventInResponseDetected");
            return true;
        }

        lock (_lock)
        {
            var missed = transaction.VersionBeforeExecution.Value - _version.Value;
            if (_player is null || missed > 0)
            {
                context.Lifecycle.PlayerDataInconsistencyDetected(missed + 1);
                return false;
            }

            if (missed < 0)
            {
                context.Lifecycle.Debug("TransactionWithObsoleteEventsInResponseDetected");
                return true;
            }

            try
            {
                _player.Replay(transaction.Events);
                _version = transaction.VersionAfterExecution;
                return true;
            }
            catch (Exception error)
            {
                // The copy is half changed by now.
                Log.Error("A transaction can't be applied to the local player.", error);
                _player = null;
                return false;
            }
        }
    }

    public PlayerSnapshotVersioned CreateSnapshot()
    {
        lock (_lock)
        {
            return new((_player ?? throw new InvalidOperationException("No player is loaded.")).CreateSnapshot(), _version);
        }
    }

    /// <summary>Replaying needs no catalog.</summary>
    private static Player Restore(PlayerSnapshot snapshot) =>
        Player.Restore(snapshot, new EphemeralOperationContext(Catalog.Empty), EventPath.Root, null);
}
