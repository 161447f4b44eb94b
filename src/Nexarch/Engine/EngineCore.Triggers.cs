using Nexarch.Common;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Migrations;
using Nexarch.Domain.Model.Schedule;
using Nexarch.Infrastructure;
using Nexarch.Persistence;
using Nexarch.Protocol;

namespace Nexarch.Sandbox;

// What happens around every operation, whatever it is: the player is brought up to date before it, and marked after it.

internal sealed partial class EngineCore
{
    /// <summary>Hooks that still find something to do after so many rounds go on with the next operation.</summary>
    private const int MaxRounds = 3;

    private readonly ObservedThings _seenBeforeCommands = new();
    private readonly ObservedThings _seenAfterCommands = new();

    /// <summary>Hooks that would do nothing are left out; they depend on the player, the catalog and the time alone.</summary>
    public bool HooksCanRest { get; set; }

    /// <summary>Runs the migrations that are newer than the player and have not run yet.</summary>
    public void ApplyMigrations(IUnitOfWork unit, PlayerData record, bool newPlayer)
    {
        using var stage = unit.ProcessStage(OperationStage.Migration);
        unit.Lifecycle.ProcessMigrations();
        if (newPlayer) return;

        var baseline = record.Migrations.LastKnownMigrationOnProfileCreate.GetOr(() => MigrationId.ValueOf(-1));
        var position = 0;
        foreach (var migration in Handlers.MigrationHandlers.Where(migration => migration.MigrationId > baseline))
        {
            var applied = record.Migrations.AppliedMigrations;
            while (position < applied.Count && applied[position].Id < migration.MigrationId) position++;

            if (position == applied.Count)
            {
                InvokeHandler(migration, unit, unit, record, unit);
                record.Migrations.RegisterAppliedMigration(migration.MigrationId);
            }
            else if (applied[position].Id > migration.MigrationId)
            {
                throw new NexarchException(
                    $"Unable to process migration {migration.MigrationId.Value} because migration with greater id "
                    + $"{applied[position].Id.Value} already applied");
            }
        }
    }

    public void ApplyBeforeTriggers(IUnitOfWork unit, PlayerData record, bool newPlayer)
    {
        using (unit.ProcessStage(OperationStage.ResolveExperimentGroup))
        {
            unit.Lifecycle.ResolveExperiments();
            record.Experiments.UpdateExperimentsFrom(unit.Catalog, unit.Analytics, newPlayer);
        }

        using (unit.ProcessStage(OperationStage.HandleScheduledTask))
        {
            unit.Lifecycle.ProcessTasks();
            while (record.Schedule.PollReadyForExecution(out var task)) ProcessTask(unit, record, task);
        }

        RunHooksBeforeCommand(unit, record);
    }

    public void ApplyPostTriggers(IUnitOfWork unit, PlayerData record)
    {
        RunHooksAfterCommand(unit, record);
        using (unit.ProcessStage(OperationStage.UpdateLastUsedCatalog))
        {
            unit.Lifecycle.UpdateLastUsedCatalog();
            record.Profile.LastUsedCatalog = unit.Catalog.Version;
        }
    }

    /// <summary>
    /// Runs the hooks again until they find nothing to do, as they otherwise would with the player's next operations: what one has changed
    /// is what another looks at.
    /// </summary>
    public void SettleHooks(IUnitOfWork unit, PlayerData record)
    {
        if (!HooksCanRest) return;

        for (var (round, events) = (0, -1); round < MaxRounds && unit.RegisteredEvents.Count != events; round++)
        {
            events = unit.RegisteredEvents.Count;

            // They have heard already what happened in this operation.
            unit.Data.Clear();
            RunHooksBeforeCommand(unit, record);
            RunHooksAfterCommand(unit, record);
        }
    }

    /// <summary>A task that nobody can run any more is gone all the same.</summary>
    public void ProcessTask(IUnitOfWork unit, PlayerData record, Schedule.Task task)
    {
        if (!Handlers.TaskHandlers.TryGetValue(task.Id, out var handler))
        {
            Log.Error($"Task handler not found '{task.Id}'");
            return;
        }

        var context = unit.CreateTaskContext(task.ExecuteAt);
        InvokeHandler(handler, unit, context, record, context, task.Parameters);
    }

    public void ProcessJob(IUnitOfWork unit, PlayerData record, JobHandlerId handlerId, Option<JobParameter> parameter)
    {
        var handler = Handlers.JobHandlers.GetOptional(handlerId)
            .GetOrThrow(() => new NexarchException($"Job handler not found '{handlerId}'"));
        var context = unit.CreateJobContext();
        InvokeHandler(handler, unit, context, record, context, parameter);
    }

    private void RunHooksBeforeCommand(IUnitOfWork unit, PlayerData record)
    {
        using var stage = unit.ProcessStage(OperationStage.BeforeCommandExecuteHook);
        unit.Lifecycle.BeforeCommandExecuteHook();
        RunHooks(BeforeCommandHooks, unit.PlayerState.BeforeCommandHooks, _seenBeforeCommands, hook => hook.Execute(), unit, record);
    }

    private void RunHooksAfterCommand(IUnitOfWork unit, PlayerData record)
    {
        using var stage = unit.ProcessStage(OperationStage.AfterCommandExecuteHook);
        unit.Lifecycle.AfterCommandExecuteHook();
        RunHooks(AfterCommandHooks, unit.PlayerState.AfterCommandHooks, _seenAfterCommands, hook => hook.Execute(), unit, record);
    }

    private void RunHooks<THook>(
        IReadOnlyCollection<Func<THook>> hooks, HooksRest rest, ObservedThings things, Action<THook> run, IUnitOfWork unit,
        PlayerData record)
        where THook : class
    {
        DateTimeOffset now = unit.CreatedAtOffset();
        if (rest.Covers(now) && !unit.Data.HasNews) return;

        var (events, actions) = (unit.RegisteredEvents.Count, unit.Analytics.RegisteredActions.Count);
        using var observation = HooksCanRest ? new Observation(things, now) : null;
        foreach (var hook in CreateHooks(hooks, unit, unit, record)) run(hook);

        if (observation is not null && unit.RegisteredEvents.Count == events && unit.Analytics.RegisteredActions.Count == actions)
            rest.Begin(things, now, observation.HoldsUntil);
        else rest.End();
    }
}
