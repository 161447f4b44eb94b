namespace VX.ResourceSystem;

/// <summary>Turns wishes into requests of the resource system that it is bound to.</summary>
public abstract class ResourceProvider
{
    public ResourceSystem? ResourceSystem { get; private set; }

    public void Bind(ResourceSystem resourceSystem) => ResourceSystem = resourceSystem;
}
