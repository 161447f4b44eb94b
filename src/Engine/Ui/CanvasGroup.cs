namespace Engine;

/// <summary>Makes everything below its object fade, go dead or let the pointer through together.</summary>
public sealed class CanvasGroup : Component
{
    public float Alpha = 1;

    public bool Interactable = true;

    public bool BlocksInput = true;

    /// <summary>Groups further up have no say here.</summary>
    public bool IgnoresParents;
}

/// <summary>
/// Cuts off what lies outside its rectangle, for everything below its object and for what follows it on the object itself.
/// </summary>
public sealed class RectMask : Component
{
    /// <summary>So much beyond its rectangle is still seen, for frames and marks on the edge of what scrolls.</summary>
    public float Margin;

    /// <summary>Rounds the upper left and the lower right corner, as those of a scute.</summary>
    public float CornerRadius;
}
