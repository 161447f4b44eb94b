/*
 * Checks who enters and leaves experiments when a catalog is applied to a player. Each update
 * compares the catalog's experiments with the groups the player already has, raises events on the
 * operation and registers analytics actions for the differences. One Experiments object lives
 * through a test, so successive updates build on each other, while analytics starts afresh each
 * time.
 */
using Nexarch.Common;
using Nexarch.Domain.Analytics;
using Nexarch.Domain.Events;
using Nexarch.Domain.Model.Experiments;
using Nexarch.Domain.Model.Players;
using Nexarch.Infrastructure;
using Nexarch.Infrastructure.Events;

namespace Nexarch.Tests.Domain;

public class ExperimentTests
{
    /// <summary>
    /// The admission rows count from this instant, so the operation's time has to be the same.
    /// </summary>
    private static readonly DateTimeOffset Now = new(2030, 1, 1, 0, 0, 0, TimeSpan.Zero);

    private readonly TestOperation _operation = new(TestCatalog.Instance);
    private readonly Experiments _experiments;

    public ExperimentTests() => _experiments = Experiments.Empty(_operation, EventPath.Root);

    /// <summary>
    /// B is the only group in the rules, so whoever is admitted lands in B.
    /// </summary>
    internal static ExperimentDescription Experiment(
        string id, bool newPlayersOnly = false, DateTimeOffset? startsAt = null, DateTimeOffset? endsAt = null) => new(
        new ExperimentId(id), [new ExperimentRule(ExperimentGroup.B, 3)], newPlayersOnly, startsAt.AsOption(), endsAt.AsOption());

    internal static AnalyticsImplementation Analytics() =>
        new(new PlayerId("p"), new PlayerState(new TestSession(new PlayerId("p"))), TestCatalog.Instance);

    [Fact]
    public void AnalyticsHearsWhoEntersAndLeaves()
    {
        // One action per experiment entered, then one with the complete list of groups.
        Assert.Equal(
            [
                "server/ab_group: action=enroll,ab_group=first:B",
                "server/ab_group: action=enroll,ab_group=second:B",
                "$abGroup=first:B second:B",
            ],
            Update([Experiment("first"), Experiment("second")]));
        // The same experiments again change nothing, so not even the list is sent.
        Assert.Empty(Update([Experiment("first"), Experiment("second")]));
        Assert.Equal(["server/ab_group: action=leave,ab_group=first:B", "$abGroup=second:B"], Update([Experiment("second")]));
        Assert.Equal(["server/ab_group: action=leave,ab_group=second:B", "$abGroup=null"], Update([]));
        // Two entries and two exits; the repeated update raised no event.
        Assert.Equal(4, _operation.Events.Count);
    }

    /// <summary>
    /// Columns: the experiment, whether the player is new, and whether they enter. Both ends of the
    /// period are inclusive, so a period that starts and ends now still admits; one second outside
    /// it does not.
    /// </summary>
    public static TheoryData<ExperimentDescription, bool, bool> Admissions => new()
    {
        { Experiment("x", startsAt: Now, endsAt: Now), false, true },
        { Experiment("x", startsAt: Now.AddSeconds(1)), false, false },
        { Experiment("x", endsAt: Now.AddSeconds(-1)), true, false },
        { Experiment("x", newPlayersOnly: true), false, false },
        { Experiment("x", newPlayersOnly: true), true, true },
    };

    [Theory]
    [MemberData(nameof(Admissions))]
    public void OnlyWhomAnExperimentWantsEntersIt(ExperimentDescription experiment, bool newPlayer, bool enters)
    {
        Update([experiment], newPlayer);
        Assert.Equal(enters, _experiments.GetExperimentGroup(experiment.ExperimentId).Match(ExperimentGroup.B));
        Assert.Equal(enters, _operation.Events.Any(envelope => envelope.Event is ExperimentGroupResolved));
    }

    /// <summary>
    /// Applies a catalog with just these experiments and returns the actions as text. Tracked
    /// events are prefixed with their name, other actions show only properties, and lists are
    /// joined by blanks. The 'null' in '$abGroup=null' comes from the value itself, as C# formats a
    /// null reference as empty text.
    /// </summary>
    private List<string> Update(ExperimentDescription[] experiments, bool newPlayer = false)
    {
        var analytics = Analytics();
        _experiments.UpdateExperimentsFrom(TestCatalog.Of(TestCatalog.Data(experiments: experiments)), analytics, newPlayer);
        return [.. analytics.RegisteredActions.Select(action =>
            (action is TrackAnalyticsEventAction tracked ? tracked.EventName + ": " : "")
            + string.Join(",", action.Properties.Select(pair =>
                $"{pair.Key}={(pair.Value is IEnumerable<string> texts ? string.Join(" ", texts) : pair.Value)}")))];
    }
}

internal sealed record TestSession(PlayerId PlayerId) : IPlayerSession;
