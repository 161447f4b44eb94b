/*
 * Runs the touch indication prefab from the real content folder against scripted touches. The test
 * feeds fingers in through Touch, one frame each, and then looks at which rings are active and how
 * many vertices the trail has.
 */
using System.Numerics;
using Client.Testing;
using Client.View;
using Engine;

namespace Client.Tests.View;

public sealed class TouchIndicationTests : IDisposable
{
    private readonly ScreenFixture _screen = new();

    public void Dispose() => _screen.Dispose();

    [Fact]
    public void NewTouchesShowRingsAndTheFirstFingerATrail()
    {
        var library = new ContentLibrary(_screen.Types, FolderSource.FindAbove("content"));
        var widget = library.Load<SceneObject>("touchindication.prefab").Instantiate(_screen.UiRoot.Transform);
        // Twelve touches meet ten rings, so rings must be reused. The last one, touch 11, is
        // finger 1 at x = 100 + 11 = 111, and it must still get a ring.
        for (var touch = 0; touch < 12; touch++) Touch(touch % 2, new Vector2(100 + touch, 50), TouchPhase.Began);
        var rings = widget.GetComponentsInChildren<TouchIndicationElementWidget>(true).Select(ring => ring.SceneObject).ToList();
        Assert.Equal(10, rings.Count);
        Assert.Contains(rings, ring => ring.Active && ring.Rect!.AnchoredPosition == new Vector2(111, 50));
        Touch(0, new Vector2(300, 80), TouchPhase.Moved);
        var trail = widget.GetComponentInChildren<TouchTrail>(true)!;
        trail.Refresh();
        Assert.Equal(4, trail.Vertices.Length);
        _screen.Runtime.Input.SetTouches([]);
        // As in a match that has just ended.
        _screen.Runtime.Clock.TimeScale = 0.01f;
        // Twenty steps of 0.05 make one second, but only 0.01 of a second at this time scale, so
        // rings that faded by scaled time would still be active.
        for (var frame = 0; frame < 20; frame++) _screen.Runtime.Step(0.05);
        Assert.DoesNotContain(rings, ring => ring.Active);
        trail.Refresh();
        Assert.Equal(0, trail.Vertices.Length);
        ((ITouchIndication)widget.GetComponent<TouchIndicationWidget>()!).Enabled = false;
        Touch(0, new Vector2(5, 5), TouchPhase.Began);
        Assert.DoesNotContain(rings, ring => ring.Active);
    }

    private void Touch(int finger, Vector2 position, TouchPhase phase)
    {
        // SetTouches comes before the step because the widget reacts to the touches during the
        // frame.
        _screen.Runtime.Input.SetTouches([new Touch(finger, position, default, phase)]);
        _screen.Runtime.Step(0.01);
    }
}
