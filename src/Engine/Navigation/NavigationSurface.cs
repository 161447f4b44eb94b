namespace Engine.Navigation;

/// <summary>On the root of a map template: the ways over it, baked when the content was built.</summary>
public sealed class NavigationSurface : Component
{
    public NavigationGrid? Grid;
}
