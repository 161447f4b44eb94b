using System.Diagnostics;
using System.Runtime.CompilerServices;
using System.Text;

namespace Nexarch.Infrastructure;

/// <summary>Notes when an operation reached which step, and prints it step by step.</summary>
public sealed class UnitOfWorkLifecycle(string operation) : IUnitOfWorkLifecycle
{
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
        var text = new StringBuilder(operation);
        foreach (var (step, time) in _steps) text.AppendLine().Append($"{time.TotalMilliseconds,9:0.00}ms {step}");

        return text.ToString();
    }

    private void Mark([CallerMemberName] string step = "") => _steps.Add((step, ElapsedTime));
}
