/*
 * Measures how many commands per second the engine handles on SQLite, and which steps take the
 * time. Run ties the process to one core, plays once to warm up, then reports for 1, 8 and 64
 * players. Each Play has a new database file, signs its players in, and lets one thread per player
 * send commands. RecordingFactory wraps the real factory and keeps each unit of work, so that
 * Report can add up their steps once the threads are done.
 */
using System.Diagnostics;
using Nexarch.Domain.Model;
using Nexarch.Domain.Model.Catalogs;
using Nexarch.Domain.Model.Schedule;
using Nexarch.Domain.Model.Wallets;
using Nexarch.Infrastructure;
using Nexarch.Infrastructure.Time;
using Nexarch.Persistence.Sql;
using Nexarch.TestGame;

namespace Nexarch.Bench;

/// <summary>
/// Plays the test game on one core, for one player and for many at once: a commit waits for the disk, and commands that come meanwhile
/// share the next one.
/// </summary>
internal static class CommandThroughput
{
    /// <summary>
    /// For all players together: 8000, 1000 or 125 each. A number of players must divide it, or
    /// fewer would run than the rate counts.
    /// </summary>
    private const int Commands = 8000;

    public static void Run(string folder)
    {
        // A mask with only the lowest bit set: the first core. .NET supports this property only on
        // these two systems.
        if (OperatingSystem.IsLinux() || OperatingSystem.IsWindows()) Process.GetCurrentProcess().ProcessorAffinity = 1;

        // Not reported, so that first-time costs such as JIT compilation stay out of the measured
        // runs.
        Play(folder, players: 8, report: false);
        foreach (var players in new[] { 1, 8, 64 }) Play(folder, players, report: true);
    }

    private static void Play(string folder, int players, bool report)
    {
        var file = Path.Combine(folder, $"commands-{Guid.NewGuid():N}.db");
        try
        {
            using var storage = new SqlStorage(file);
            storage.Catalog.Save(CatalogPartId.ValueOf("main"), Game.CreateCatalog());
            var units = new RecordingFactory(new UnitOfWorkFactory(SystemTimeFactory.Instance));
            var engine = Game.CreateEngine(storage, units);
            var states = Enumerable.Range(0, players).Select(number => engine.SignIn($"player{number}")).ToList();
            // Drops the units of the sign-ins, so that the report tells of commands only.
            units.Clear();

            var clock = Stopwatch.StartNew();
            var threads = states.Select(state => new Thread(() =>
            {
                // The ids repeat between players but not within one, and each state belongs to one
                // thread.
                for (var step = 0; step < Commands / players; step++) engine.Handle(state, $"tx{step}", Script.CommandOf(step));
            })).ToList();
            threads.ForEach(thread => thread.Start());
            threads.ForEach(thread => thread.Join());
            if (report)
            {
                Console.WriteLine($"{players,3} players at once: {Commands / clock.Elapsed.TotalSeconds:0} commands/s");
                units.Report();
            }
        }
        finally
        {
            // SQLite keeps its write-ahead log and shared memory beside the file. The storage is
            // disposed before this runs, and deleting a file that isn't there does nothing.
            foreach (var part in new[] { "", "-wal", "-shm" }) File.Delete(file + part);
        }
    }

    private sealed class RecordingFactory(IUnitOfWorkFactory inner) : IUnitOfWorkFactory
    {
        private readonly List<IUnitOfWork> _units = [];

        public IUnitOfWork Create(
            PlayerState playerState,
            bool isBot,
            OperationSource operationSource,
            string operationDescription,
            ICatalog catalog,
            IReadOnlyCollection<TaskId> knownTaskIds,
            IComparer<CurrencySource> currencySourceWithdrawPriority)
        {
            var unit = inner.Create(
                playerState, isBot, operationSource, operationDescription, catalog, knownTaskIds, currencySourceWithdrawPriority);
            // The players' threads all come here, and a List can't take that unguarded. Clear and
            // Report need no lock, as they run while no such thread lives.
            lock (_units)
            {
                _units.Add(unit);
            }

            return unit;
        }

        public void Clear() => _units.Clear();

        /// <summary>A step lasts until the next one.</summary>
        public void Report()
        {
            // Steps reached at 0, 30 and 100 us give 30 to the first and 70 to the second; the
            // last has no next one and is left out. The pattern only gives the list a name.
            var steps = _units.SelectMany(unit => ((UnitOfWorkLifecycle)unit.Lifecycle).Steps is var reached
                ? reached.Zip(reached.Skip(1), (step, next) => (step.Step, Time: next.Time - step.Time))
                : []).ToLookup(step => step.Step, step => step.Time.TotalMicroseconds);
            var total = steps.Sum(step => step.Sum());
            // First the step's share of all time, then its average over all units, including those
            // that never reached it.
            foreach (var step in steps)
                Console.WriteLine($"    {step.Sum() / total,6:0.0%} {step.Sum() / _units.Count,8:0.0}us {step.Key}");
        }
    }
}
