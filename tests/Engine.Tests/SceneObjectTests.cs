using System.Numerics;

namespace Engine.Tests;

public sealed class SceneObjectTests : IDisposable
{
    private readonly Runtime _runtime = new();
    private static readonly List<string> Steps = [];

    public SceneObjectTests() => Steps.Clear();

    public void Dispose() => _runtime.Dispose();

    private class Witness : Component
    {
        public string Label = "";
        public Witness? Friend;
        public List<Witness?> Friends = [];
        [Authored] private Settings _settings = new();

        public Settings OwnSettings => _settings;

        protected override void OnCreated() => Note("created");

        protected override void OnEnabled() => Note("enabled");

        protected override void OnStarted() => Note("started");

        protected override void OnUpdate() => Note("update");

        protected override void OnLateUpdate() => Note("late");

        protected override void OnDisabled() => Note("disabled");

        protected override void OnDestroyed() => Note("destroyed");

        private void Note(string step) => Steps.Add($"{Label}{Name} {step}");
    }

    private sealed class Settings
    {
        public int Number = 1;
        public Witness? Target;
    }

    [Fact]
    public void StepsRunInOrderFromCreationToTheEndOfTheFrameOfDestruction()
    {
        var template = SceneObject.CreateTemplate("a");
        template.AddComponent<Witness>();
        SceneObject.CreateTemplate("b").Transform.SetParent(template.Transform, false);
        template.Transform.GetChild(0).SceneObject.AddComponent<Witness>();
        Assert.Empty(Steps);

        var living = template.Instantiate();
        Assert.Equal(["a created", "b created", "a enabled", "b enabled"], Steps);
        Steps.Clear();
        _runtime.Step(0.1);
        Assert.Equal(["a started", "b started", "a update", "b update", "a late", "b late"], Steps);
        Steps.Clear();
        living.Destroy();
        Assert.False(living.IsGone());
        _runtime.Step(0.1);
        Assert.Equal(["a update", "b update", "a late", "b late", "a disabled", "b disabled", "a destroyed", "b destroyed"], Steps);
        Assert.True(living.IsGone());
    }

    [Fact]
    public void BelowAnInactiveParentAnObjectIsCreatedButNotEnabled()
    {
        var parent = new SceneObject("parent") { Active = false };
        var child = new SceneObject("c", parent.Transform);
        child.AddComponent<Witness>();
        _runtime.Step(0.1);
        Assert.Equal(["c created"], Steps);
        parent.Active = true;
        Assert.Equal(["c created", "c enabled"], Steps);
        parent.Active = false;
        parent.Active = true;
        _runtime.Step(0.1);
        Assert.Equal(["c created", "c enabled", "c disabled", "c enabled", "c started", "c update", "c late"], Steps);
    }

    /// <summary>As what a row has borrowed goes back to its pool when the row is hidden.</summary>
    [Fact]
    public void WhatLeavesATreeThatIsBeingSwitchedOffIsOffToo()
    {
        var (pool, row) = (new SceneObject("pool") { Active = false }, new SceneObject("row"));
        var borrowed = new SceneObject("borrowed", row.Transform);
        borrowed.AddComponent<Witness>();
        row.AddComponent<Returning>().Act = () => borrowed.Transform.SetParent(pool.Transform, false);
        Steps.Clear();
        row.Active = false;
        _runtime.Step(0.1);
        Assert.Equal(["borrowed disabled"], Steps);
    }

    /// <summary>As notes do that leave by themselves when their list is hidden.</summary>
    [Fact]
    public void WhoeverLeavesATreeThatIsBeingSwitchedOffLeavesNobodyOn()
    {
        var (pool, list) = (new SceneObject("pool") { Active = false }, new SceneObject("list"));
        foreach (var name in (string[])["a", "b", "c"])
        {
            var note = new SceneObject(name, list.Transform);
            note.AddComponent<Returning>().Act = () => note.Transform.SetParent(pool.Transform, false);
            note.AddComponent<Witness>();
        }

        Steps.Clear();
        list.Active = false;
        Assert.Equal(["a disabled", "b disabled", "c disabled"], Steps);
    }

    private sealed class Returning : Component
    {
        public Action? Act;

        protected override void OnDisabled() => Act?.Invoke();
    }

    [Fact]
    public void ACloneRefersToItselfAndKeepsOutsideReferences()
    {
        var outside = new SceneObject("outside").AddComponent<Witness>();
        var original = new SceneObject("o").AddComponent<Witness>();
        var child = new SceneObject("child", original.Transform).AddComponent<Witness>();
        original.Friend = child;
        original.Friends = [child, outside, null];
        original.OwnSettings.Number = 7;
        original.OwnSettings.Target = original;

        var copy = original.SceneObject.Instantiate().GetComponent<Witness>()!;

        var newChild = copy.Transform.GetChild(0).GetComponent<Witness>();
        Assert.NotSame(child, newChild);
        Assert.Same(newChild, copy.Friend);
        Assert.Equal([newChild, outside, null], copy.Friends);
        Assert.Same(copy, copy.OwnSettings.Target);
        copy.OwnSettings.Number = 8;
        Assert.Equal(7, original.OwnSettings.Number);
    }

    [Fact]
    public void AFailingStepIsLoggedAndTheOthersRun()
    {
        using var log = EngineLog.Record();
        new SceneObject("bad").AddComponent<Faulty>();
        new SceneObject("good").AddComponent<Witness>();
        _runtime.Step(0.1);
        Assert.Contains("good update", Steps);
        Assert.Contains("no luck", Assert.Single(log.Errors));
    }

    private sealed class Faulty : Component
    {
        protected override void OnUpdate() => throw new InvalidOperationException("no luck");
    }

    [Fact]
    public void ReparentingKeepsOrDropsTheWorldPlacement()
    {
        var parent = new SceneObject("parent").Transform;
        parent.LocalPosition = new Vector3(10, 0, 0);
        parent.LocalEulerAngles = new Vector3(0, 90, 0);
        parent.LocalScale = new Vector3(2);
        var child = new SceneObject("child").Transform;
        child.Position = new Vector3(10, 0, 4);

        child.SetParent(parent, true);
        AssertClose(new Vector3(10, 0, 4), child.Position);
        AssertClose(new Vector3(-2, 0, 0), child.LocalPosition);
        AssertClose(new Vector3(0, 270, 0), child.LocalEulerAngles);
        AssertClose(new Vector3(0.5f), child.LocalScale);

        child.SetParent(null, false);
        AssertClose(new Vector3(-2, 0, 0), child.Position);
    }

    [Theory]
    [InlineData(10, 20, 30)]
    [InlineData(350, 200, 0)]
    [InlineData(90, 40, 0)]
    public void EulerAnglesSurviveARotation(float pitch, float yaw, float roll)
    {
        var euler = Rotations.ToEuler(Rotations.FromEuler(pitch, yaw, roll));
        AssertClose(new Vector3(pitch, yaw, roll), euler, 0.05f);
    }

    [Fact]
    public void PositiveYawTurnsForwardToTheRightAndPositivePitchTurnsItDown()
    {
        AssertClose(Vector3.UnitX, Vector3.Transform(Vector3.UnitZ, Rotations.FromEuler(0, 90, 0)));
        AssertClose(-Vector3.UnitY, Vector3.Transform(Vector3.UnitZ, Rotations.FromEuler(90, 0, 0)));
        AssertClose(Vector3.UnitX, Vector3.Transform(Vector3.UnitZ, Rotations.Look(Vector3.UnitX)));
    }

    private static void AssertClose(Vector3 expected, Vector3 actual, float tolerance = 0.001f) =>
        Assert.True((expected - actual).Length() <= tolerance, $"expected {expected}, got {actual}");
}
