using Engine;

namespace Client.View;

/// <summary>Base of components that are only seen or heard, and so have no place in a template that the simulation loads.</summary>
public abstract class BaseRenderComponent : Component;
