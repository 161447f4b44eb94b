using System.Numerics;

namespace Engine.Tests;

public sealed class SequenceTests : IDisposable
{
    private readonly Runtime _runtime = new();
    private readonly RectTransform _rect;
    private readonly Image _image;
    private readonly List<string> _calls = [];

    public SequenceTests()
    {
        _image = new SceneObject("picture").AddComponent<Image>();
        _rect = _image.AddComponent<RectTransform>();
        _runtime.Step(0);
    }

    public void Dispose() => _runtime.Dispose();

    /// <summary>Frames of 50 ms; the first one only starts what was built before it.</summary>
    private void Play(double seconds)
    {
        for (var frame = 0; frame < Math.Round(seconds / 0.05); frame++) _runtime.Step(0.05);
    }

    [Fact]
    public void StepsFollowJoinAndInsertAtTheirTimes()
    {
        Sequence.New()
            .Wait(0.1f).With.Alpha(_image, 0, 0.1f).Ease(EaseKind.Linear)
            .X(_rect, 10, 0.2f).Ease(EaseKind.Linear)
            .Call(() => _calls.Add("end")).With.Call(() => _calls.Add("joined"))
            .At(0.05f).Y(_rect, 8, 0.2f).Ease(EaseKind.Linear)
            .OnComplete(() => _calls.Add("complete"));

        Play(0.05);
        Assert.Equal((0.5f, Vector2.Zero), (_image.Alpha, _rect.AnchoredPosition));
        Play(0.1);
        AssertClose(new Vector2(2.5f, 4), _rect.AnchoredPosition);
        Assert.Equal(0, _image.Alpha);
        Assert.Empty(_calls);
        Play(0.2);
        AssertClose(new Vector2(10, 8), _rect.AnchoredPosition);
        Assert.Equal(["end", "joined", "complete"], _calls);
        Assert.Equal(0, _runtime.Tweens.Count);
    }

    [Theory]
    [InlineData(EaseKind.Linear, 0.5f)]
    [InlineData(EaseKind.OutQuad, 0.75f)]
    [InlineData(EaseKind.InQuad, 0.25f)]
    [InlineData(EaseKind.InOutQuint, 0.5f)]
    [InlineData(EaseKind.OutQuart, 0.9375f)]
    [InlineData(EaseKind.OutSine, 0.7071f)]
    [InlineData(EaseKind.OutBack, 1.0877f)]
    public void AnEaseShapesTheWay(EaseKind kind, float half)
    {
        Sequence.New().X(_rect, 100, 0.2f).Ease(kind);
        Play(0.1);
        Assert.Equal(half * 100, _rect.AnchoredPosition.X, 0.01f);
        Play(0.1);
        Assert.Equal(100, _rect.AnchoredPosition.X);
    }

    [Theory]
    [InlineData(1, 10)]
    [InlineData(2, 0)]
    [InlineData(3, 10)]
    public void AFlashEndsOnTheEndValueForOddCountsOnly(int legs, float end)
    {
        Sequence.New().X(_rect, 10, 0.3f).Ease(Ease.Flash(legs, 0.5f));
        Play(0.3);
        Assert.Equal(end, _rect.AnchoredPosition.X);
    }

    [Fact]
    public void KillLeavesThingsWhereTheyAreAndCompleteDoesAllThatWasAhead()
    {
        var killed = Sequence.New().X(_rect, 10, 0.1f).Ease(EaseKind.Linear).OnComplete(() => _calls.Add("killed"));
        var completed = Sequence.New().Call(() => _calls.Add("past")).Y(_rect, 10, 0.1f).Call(() => _calls.Add("ahead"))
            .OnComplete(() => _calls.Add("completed"));
        Play(0.05);
        killed.Kill();
        completed.Complete();
        Play(0.1);
        AssertClose(new Vector2(5, 10), _rect.AnchoredPosition);
        Assert.Equal(["past", "ahead", "completed"], _calls);
    }

    [Fact]
    public void LoopsStartOverOrGoBackAndForth()
    {
        Sequence.New().Call(() => _calls.Add("again")).X(_rect, 10, 0.1f).Ease(EaseKind.Linear).Loop(3);
        Sequence.New().Y(_rect, 10, 0.1f).Ease(EaseKind.Linear).Loop(-1, yoyo: true);
        Play(0.15);
        AssertClose(new Vector2(5, 5), _rect.AnchoredPosition);
        Play(0.1);
        AssertClose(new Vector2(5, 5), _rect.AnchoredPosition);
        Play(0.1);
        AssertClose(new Vector2(10, 5), _rect.AnchoredPosition);
        Assert.Equal(["again", "again", "again"], _calls);
    }

    [Fact]
    public void ADestroyedTargetStopsTheSequenceSilently()
    {
        using var log = EngineLog.Record();
        Sequence.New().X(_rect, 10, 0.1f).Call(() => _calls.Add("end")).OnComplete(() => _calls.Add("complete"));
        _rect.SceneObject.DestroyNow();
        Play(0.2);
        Assert.Empty(_calls);
        Assert.Empty(log.Lines);
        Assert.Equal(0, _runtime.Tweens.Count);
    }

    [Fact]
    public void UnscaledSequencesRunOnWhileTimeStandsStill()
    {
        _runtime.Clock.TimeScale = 0;
        Sequence.New().X(_rect, 10, 0.1f);
        Sequence.New().Y(_rect, 10, 0.1f).Unscaled();
        Play(0.1);
        Assert.Equal(new Vector2(0, 10), _rect.AnchoredPosition);
    }

    [Fact]
    public void OneEaseShapesTheWholeWay()
    {
        Sequence.New().X(_rect, 10, 0.5f).Ease(EaseKind.Linear).Call(() => _calls.Add("middle")).X(_rect, 20, 0.5f).Ease(EaseKind.Linear)
            .EaseWhole(EaseKind.InQuad);
        Play(0.5);
        Assert.Equal(5, _rect.AnchoredPosition.X, 0.01f);
        Assert.Empty(_calls);
        Play(0.25);
        Assert.Equal(11.25f, _rect.AnchoredPosition.X, 0.01f);
        Assert.Equal(["middle"], _calls);
        Play(0.25);
        Assert.Equal(20, _rect.AnchoredPosition.X);
    }

    [Fact]
    public void PunchesAndShakesEndWhereTheyBegan()
    {
        Sequence.New().PunchScale(_rect, new Vector3(0.2f), 0.5f, 5, 0).With.ShakePosition(_rect, 0.5f, new Vector3(5));
        Play(0.25);
        Assert.Equal(1.2f, _rect.LocalScale.X, 0.001f);
        Assert.NotEqual(Vector3.Zero, _rect.LocalPosition);
        Play(0.25);
        Assert.Equal((Vector3.One, Vector3.Zero), (_rect.LocalScale, _rect.LocalPosition));

        Sequence.New().ShakeScale(_rect, 0.5f, new Vector3(0.3f)).With.ShakeRotation(_rect, 0.5f, new Vector3(20), fades: false);
        Play(0.35);
        Assert.NotEqual((Vector3.One, Quaternion.Identity), (_rect.LocalScale, _rect.LocalRotation));
        Play(0.15);
        Assert.Equal((Vector3.One, Quaternion.Identity), (_rect.LocalScale, _rect.LocalRotation));
    }

    [Fact]
    public void RestartingASlotEndsTheOldSequenceAndAFinishedOneLeavesIt()
    {
        var slot = new SequenceSlot();
        slot.Restart().X(_rect, 10, 0.1f).Ease(EaseKind.Linear);
        Play(0.05);
        slot.Restart().Y(_rect, 10, 0.1f);
        Play(0.05);
        Assert.True(slot.IsPlaying);
        Play(0.05);
        Assert.Null(slot.Current);
        AssertClose(new Vector2(5, 10), _rect.AnchoredPosition);
    }

    private static void AssertClose(Vector2 expected, Vector2 actual) =>
        Assert.True((expected - actual).Length() < 0.01f, $"expected {expected}, got {actual}");
}
