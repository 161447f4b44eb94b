namespace Engine.Navigation;

/// <summary>A way that characters take where no walk leads, authored beside a map: down a ledge, or over a gap.</summary>
public sealed class NavigationLink : Component
{
    public Transform? Start;
    public Transform? End;
    public bool IsTwoWay = true;
}
