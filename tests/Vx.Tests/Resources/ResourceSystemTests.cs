using VX.ResourceSystem;

namespace Vx.Tests;

public sealed class ResourceSystemTests
{
    [Fact]
    public void TheMostUrgentRequestStartsFirstAndNeverMoreAtOnceThanAllowed()
    {
        using var system = new ResourceSystem(1);
        var started = new List<string>();
        system.PauseQueueProcessing();
        var running = Add("first", RequestPriority.Critical, completes: false);
        Add("low", RequestPriority.Low);
        Add("one", RequestPriority.Medium);
        Add("two", RequestPriority.Medium);
        var raised = Add("raised", RequestPriority.Low);
        Add("given up", RequestPriority.High).Cancel();
        raised.Priority = RequestPriority.High;
        Assert.Equal((0, 5), (system.ActiveRequestsCount, system.QueuedRequestsCount));

        system.ResumeQueueProcessing();
        Waiting.Until(() => started.Count == 1);
        Thread.Sleep(20);
        Assert.Equal(["first"], started);
        running.Complete();
        Waiting.Until(() => started.Count == 5 && system.ActiveRequestsCount == 0);
        Assert.Equal(["first", "raised", "one", "two", "low"], started);

        SimpleRequest Add(string name, RequestPriority priority, bool completes = true)
        {
            var request = new SimpleRequest(static _ => { }, null, priority);
            request.ProcessAction = () =>
            {
                started.Add(name);
                if (completes) request.Complete();
            };
            system.AddRequest(request);
            return request;
        }
    }

    [Fact]
    public void ARequestThatCannotStartAnswersWithItsErrorAndFreesItsPlace()
    {
        using var system = new ResourceSystem(1);
        var answers = new List<string>();
        foreach (var name in (string[])["a", "b"])
        {
            system.AddRequest(new SimpleRequest(response => answers.Add(response.Error!.Message), null, RequestPriority.Medium)
            {
                ProcessAction = () => throw new IOException(name),
            });
        }

        Waiting.Until(() => answers.Count == 2 && system.ActiveRequestsCount == 0);
        Assert.Equal(["a", "b"], answers);
    }
}
