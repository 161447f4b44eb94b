namespace Engine;

/// <summary>Keeps rectangles in order: runs the layouts that need it and tells components when their size changed.</summary>
public sealed class LayoutQueue
{
    /// <summary>Layouts that keep changing each other are left alone after this many rounds.</summary>
    private const int MostRounds = 16;

    private readonly List<RectTransform> _changed = new(1024);
    private readonly List<RectTransform> _marked = new(256);
    private readonly Runtime _runtime;
    private bool _isArranging;

    internal LayoutQueue(Runtime runtime) => _runtime = runtime;

    /// <summary>Lays the rectangle's surroundings out again in this frame.</summary>
    public void Mark(RectTransform rect)
    {
        if (_isArranging || rect.SceneObject.Scene is null) return;
        var root = rect.HasLayout ? rect : null;
        for (var at = rect.Parent as RectTransform; at is { HasLayout: true }; at = at.Parent as RectTransform) root = at;
        if (root is null || root.IsMarked) return;
        root.IsMarked = true;
        _marked.Add(root);
    }

    /// <summary>Brings all rectangles up to date now; otherwise it happens at the end of each frame.</summary>
    public void Run()
    {
        foreach (var canvas in _runtime.Tracked<Canvas>()) canvas.FitScreen();
        for (var round = 0; round < MostRounds && (_changed.Count > 0 || _marked.Count > 0); round++)
        {
            for (var index = 0; index < _marked.Count; index++)
            {
                var root = _marked[index];
                root.IsMarked = false;
                if (!root.IsDestroyed && root.SceneObject.ActiveInHierarchy) Arrange(root);
            }

            _marked.Clear();
            ReportSizes();
        }
    }

    internal void Queue(RectTransform rect)
    {
        if (rect.IsQueued) return;
        rect.IsQueued = true;
        _changed.Add(rect);
    }

    private static void Arrange(RectTransform rect, int axis)
    {
        if (rect.Fitter is { } fitter) fitter.Fit(rect, axis);
        if (rect.Layout is not { } layout) return;
        layout.Arrange(rect, axis);
        foreach (var child in rect.Children)
        {
            if (child is RectTransform { HasLayout: true } childRect && child.SceneObject.ActiveInHierarchy) Arrange(childRect, axis);
        }
    }

    private void Arrange(RectTransform root)
    {
        _isArranging = true;
        // All widths first: heights of wrapped texts depend on them.
        Arrange(root, 0);
        Arrange(root, 1);
        _isArranging = false;
    }

    private void ReportSizes()
    {
        // By index: a component that hears of its new size may change others.
        for (var index = 0; index < _changed.Count; index++)
        {
            var rect = _changed[index];
            rect.IsQueued = false;
            if (rect.IsDestroyed || !rect.SceneObject.ActiveInHierarchy || rect.Size == rect.ReportedSize) continue;
            rect.ReportedSize = rect.Size;
            if (rect.HasLayout) Mark(rect);
            foreach (var component in rect.SceneObject.Components)
            {
                if (component.Class.HasRectChanged && component.IsActiveAndEnabled) component.Run(Step.RectChanged);
            }
        }

        _changed.Clear();
    }
}
