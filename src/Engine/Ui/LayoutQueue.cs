namespace Engine;

/// <summary>Remembers which rectangles may have a new size and tells their components once a frame.</summary>
public sealed class LayoutQueue
{
    private readonly List<RectTransform> _changed = [];

    internal void Queue(RectTransform rect)
    {
        if (rect.IsQueued) return;
        rect.IsQueued = true;
        _changed.Add(rect);
    }

    /// <summary>Brings all rectangles up to date now; otherwise it happens at the end of each frame.</summary>
    public void Run()
    {
        // By index: a component that hears of its new size may change others.
        for (var index = 0; index < _changed.Count; index++)
        {
            var rect = _changed[index];
            rect.IsQueued = false;
            if (rect.IsDestroyed || !rect.SceneObject.ActiveInHierarchy || rect.Size == rect.ReportedSize) continue;
            rect.ReportedSize = rect.Size;
            foreach (var component in rect.SceneObject.Components)
            {
                if (component.Class.HasRectChanged && component.IsActiveAndEnabled) component.Run(Step.RectChanged);
            }
        }

        _changed.Clear();
    }
}
