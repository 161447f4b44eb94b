/*
 * Records a timeline of one operation and sums it up as text. Each step method only calls Mark,
 * which stores the step's name with the time elapsed since construction. A step has no end of its
 * own: ToString takes it to last until the next mark, or until now for the last one. Steps must
 * therefore be marked as they start, in the order they happen.
 */
using System.Diagnostics;
using System.Runtime.CompilerServices;

namespace Nexarch.Infrastructure;

/// <summary>Notes when an operation reached which step, and tells in a line where its time went.</summary>
public sealed class UnitOfWorkLifecycle(string operation) : IUnitOfWorkLifecycle
{
    /// <summary>Shorter steps explain nothing.</summary>
    private const double WorthTelling = 0.1;

    /// <summary>
    /// The clock starts at construction and not at Begin, so time spent before the first mark
    /// counts in the total but in no step.
    /// </summary>
    private readonly long _start = Stopwatch.GetTimestamp();
    private readonly List<(string Step, TimeSpan Time)> _steps = new(16);

    public IReadOnlyList<(string Step, TimeSpan Time)> Steps => _steps;

    public TimeSpan ElapsedTime => Stopwatch.GetElapsedTime(_start);

    public void Begin() => Mark();

    public void CheckAlreadyProcessedTransaction() => Mark();

    public void AlreadyProcessedTransactionDetected() => Mark();

    public void CheckAlreadyProcessedGame() => Mark();

    public void AlreadyProcessedGameDetected() => Mark();

    public void GameDoesNotRegisteredYet() => Mark();

    public void LoadPlayerGameResult() => Mark();

    public void TrySavePurchase() => Mark();

    public void GetPurchaseTransaction() => Mark();

    public void LoadPlayerData() => Mark();

    public void ResolveExperiments() => Mark();

    public void ProcessTasks() => Mark();

    public void BeforeCommandExecuteHook() => Mark();

    public void AfterCommandExecuteHook() => Mark();

    public void PreInitPlayer() => Mark();

    public void InvokeHandler() => Mark();

    public void UpdateLastUsedCatalog() => Mark();

    public void SavePlayerData() => Mark();

    public void OptimisticLockFailed() => Mark();

    public void ProtectPlayerPersonalData() => Mark();

    public void ReplacePlayerData() => Mark();

    public void Finish() => Mark();

    public void SendAnalytics() => Mark();

    public void SendPushNotifications() => Mark();

    public void ProcessMigrations() => Mark();

    public void End() => Mark();

    public void SaveRefund() => Mark();

    public void GetPurchase() => Mark();

    public void GetRefundTransaction() => Mark();

    public override string ToString()
    {
        // Read once, so that the end of the last step, the threshold and the printed total agree.
        var total = ElapsedTime;
        // Pairs each step with the start of the next. Steps at 2, 5 and 50 ms with a total of 60
        // last 3, 45 and 10 ms; the threshold is 6 ms, so only the last two are listed.
        var longest = _steps
            .Zip(_steps.Skip(1).Select(next => next.Time).Append(total), (step, end) => (step.Step, Time: end - step.Time))
            .Where(step => step.Time > total * WorthTelling)
            .Select(step => $"{step.Step} {step.Time.TotalMilliseconds:0.00} ms");
        return $"{operation} {total.TotalMilliseconds:0.0} ms: {string.Join(", ", longest)}";
    }

    /// <summary>
    /// The compiler fills in the calling method's name, so renaming a step method changes the
    /// reported text. A repeated step adds another entry.
    /// </summary>
    private void Mark([CallerMemberName] string step = "") => _steps.Add((step, ElapsedTime));
}
