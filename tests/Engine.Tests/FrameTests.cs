using System.Collections;
using System.Diagnostics;

namespace Engine.Tests;

public sealed class FrameTests : IDisposable
{
    private readonly Runtime _runtime = new();
    private readonly List<string> _steps = [];

    public void Dispose() => _runtime.Dispose();

    private sealed class Worker(List<string> steps, string name, Action? work = null) : IUpdatable
    {
        public void Update()
        {
            steps.Add(name);
            work?.Invoke();
        }

        public void OnQuit() => steps.Add(name + " quit");

        public void OnPause(bool isPaused) => steps.Add($"{name} pause {isPaused}");
    }

    private sealed class Late(List<string> steps) : IUpdatable
    {
        public void Update() => steps.Add("late");

        public void OnQuit()
        {
        }

        public void OnPause(bool isPaused)
        {
        }
    }

    [Fact]
    public void AnAwaitedTaskResumesOnTheMainThreadWithoutAWindow()
    {
        var main = Environment.CurrentManagedThreadId;
        var (wasElsewhere, resumedOn) = (false, 0);
        async Task Work()
        {
            wasElsewhere = await Task.Run(() => Environment.CurrentManagedThreadId != main);
            resumedOn = Environment.CurrentManagedThreadId;
        }

        var work = Work();
        Waiting.Until(() => work.IsCompleted, () => _runtime.Step(0.01));
        Assert.Equal((true, main), (wasElsewhere, resumedOn));
    }

    [Fact]
    public void AFrameRunsUpdatesThenRoutinesThenTweensThenTheEnd()
    {
        var entrance = new SceneObject("UPDATER").AddComponent<UpdateEntrance>();
        entrance.Updatables.Add(new Worker(_steps, "update"));
        _runtime.Step(0.1);
        _steps.Clear();

        Sequence.New().Number(() => 0f, _ => _steps.Add("tween"), 1, 0.1f);
        _runtime.Routines.Start(Routine());
        _runtime.InputPhase += () => _steps.Add("input");
        _runtime.DrawPhase += () => _steps.Add("draw");
        _runtime.Step(0.1);
        Assert.Equal(["first", "input", "update", "next frame", "tween", "end of frame", "draw"], _steps);

        IEnumerator Routine()
        {
            _steps.Add("first");
            yield return null;
            _steps.Add("next frame");
            yield return Wait.EndOfFrame;
            _steps.Add("end of frame");
        }
    }

    [Fact]
    public void RoutinesWaitForTimeConditionsAndEachOtherAndEndWithTheirOwner()
    {
        var owner = new SceneObject("owner");
        var open = false;
        _runtime.Routines.Start(Outer());
        _runtime.Routines.Start(Endless(), owner);
        for (var frame = 0; frame < 3; frame++) _runtime.Step(0.1);
        Assert.Equal(["endless", "endless", "endless", "slept"], _steps.Order());
        _steps.Clear();
        owner.DestroyNow();
        open = true;
        _runtime.Step(0.1);
        Assert.Equal(["opened"], _steps);

        IEnumerator Outer()
        {
            yield return Inner();
            yield return Wait.Until(() => open);
            _steps.Add("opened");
        }

        IEnumerator Inner()
        {
            yield return Wait.Seconds(0.25f);
            _steps.Add("slept");
        }

        IEnumerator Endless()
        {
            while (true)
            {
                yield return null;
                _steps.Add("endless");
            }
        }
    }

    [Fact]
    public void UpdatablesRunInOrderWhateverOthersDo()
    {
        using var log = EngineLog.Record();
        var entrance = new SceneObject("UPDATER").AddComponent<UpdateEntrance>();
        var added = false;
        entrance.Updatables.Add(new Worker(_steps, "a", () => throw new InvalidOperationException("broken")));
        entrance.Updatables.Add(new Worker(_steps, "b", () =>
        {
            if (!added) entrance.Updatables.Add(new Late(_steps));
            added = true;
        }));
        _runtime.Step(0.1);
        Assert.Equal(["a", "b"], _steps);
        _runtime.Step(0.1);
        Assert.Equal(["a", "b", "a", "b", "late"], _steps);
        Assert.Equal(2, log.Errors.Count());
        _steps.Clear();
        _runtime.SetPaused(true);
        _runtime.Quit();
        Assert.Equal(["a pause True", "b pause True", "a quit", "b quit"], _steps);
        Assert.True(log.IsClosed);
    }

    private sealed class Broken : IUpdatable
    {
        public void Update() => throw new InvalidOperationException("update");

        public void OnQuit() => throw new InvalidOperationException("quit");

        public void OnPause(bool isPaused) => throw new InvalidOperationException("pause");
    }

    [Fact]
    public void WhatFailsToCloseKeepsNeitherTheOthersNorTheLogOpen()
    {
        using var log = EngineLog.Record();
        var entrance = new SceneObject("UPDATER").AddComponent<UpdateEntrance>();
        entrance.Updatables.AddRange([new Broken(), new Worker(_steps, "a")]);
        _runtime.SetPaused(true);
        _runtime.Quit();
        Assert.Equal(["a pause True", "a quit"], _steps);
        Assert.Equal(2, log.Errors.Count());
        Assert.True(log.IsClosed);
    }

    /// <summary>A script plays its battle in frames of one length, and what follows in real time.</summary>
    [Fact]
    public void RealTimeCountsFromTheLastFrameOfAnyLength()
    {
        for (var frame = 0; frame < 10_000; frame++) _runtime.Step(0.1);
        var start = Stopwatch.GetTimestamp();
        _runtime.Step(0.1);
        _runtime.Step();
        Assert.InRange(_runtime.Clock.UnscaledDeltaTime, 0, Stopwatch.GetElapsedTime(start).TotalSeconds);
    }

    [Fact]
    public void AFastClockCountsFixedStepsWhateverTheirRealLength()
    {
        var time = new SpeedUpTimeService();
        for (var step = 0; step < 19; step++) time.UpdateCurrentTime();
        Assert.Equal(0, time.ElapsedMilliseconds);
        time.UpdateCurrentTime();
        Assert.Equal((1.0000000149011612, 1000L, 0.05000000074505806),
            (time.UnscaledTime, time.ElapsedMilliseconds, time.UnscaledDeltaTime));
        time.TimeScale = 2;
        time.UpdateCurrentTime();
        Assert.Equal((0.10000000149011612, 1f), (time.DeltaTime, _runtime.Clock.TimeScale));
        time.ResetScaledTime();
        Assert.Equal(time.UnscaledTime, time.ScaledTime);

        var real = new EngineTimeService { TimeScale = 0.5 };
        real.UpdateCurrentTime();
        Assert.Equal((0.5f, real.UnscaledTime / 2), (_runtime.Clock.TimeScale, real.ScaledTime),
            (a, b) => a.Item1 == b.Item1 && Math.Abs(a.Item2 - b.Item2) < 0.01);
    }

    private abstract class DoorState : GenericContext.State<DoorState>
    {
        protected DoorState()
        {
        }

        protected DoorState(IStateAnalysis analysis) : base(analysis, "door")
        {
        }
    }

    private sealed class Door : DoorState
    {
        public Door() => BecomeContext();
    }

    private sealed class Open(List<string> steps, IStateAnalysis analysis) : DoorState(analysis)
    {
        public override void OnEnter() => steps.Add("enter open");

        public override void OnExit() => steps.Add("exit open");
    }

    private sealed class Shut(List<string> steps) : DoorState
    {
        public override void OnEnter() => steps.Add("enter shut");
    }

    private sealed class Analysis(List<string> steps) : IStateAnalysis
    {
        public void SendEvent<T>(string eventName, IReadOnlyDictionary<string, T> parameters, bool flush) =>
            steps.Add($"{eventName}: {string.Join(", ", parameters.Select(pair => $"{pair.Key}={pair.Value}"))} {flush}");
    }

    [Fact]
    public void AStateHandsOverToItsSuccessor()
    {
        using var log = EngineLog.Record();
        var door = new Door();
        var open = new Open(_steps, new Analysis(_steps));
        door.SetNewState(open);
        var shut = new Shut(_steps);
        open.SetNewState(shut);
        Assert.Same(shut, door.Execute);
        Assert.Equal(["enter open", "door: from=Open, to=Shut False", "exit open", "enter shut"], _steps);
        Assert.Equal(["[DoorState]: Door to Open", "[DoorState]: Open to Shut"], log.Lines.Select(line => line.Text));
    }
}
