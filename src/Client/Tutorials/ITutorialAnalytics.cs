using Engine;

namespace Client.Tutorials;

/// <param name="Name">The hint's id.</param>
public readonly record struct TutorialAnalyticData(string Name, int ViewCount, TutorialFlagResult Result);

/// <summary>Counts what becomes of the hints.</summary>
public interface ITutorialAnalytics : IStateAnalysis
{
    void SendTutorialEvent(TutorialAnalyticData data);
}
