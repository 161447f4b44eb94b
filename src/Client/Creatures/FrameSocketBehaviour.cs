using Engine;

namespace Client.Creatures;

/// <summary>Notes on a creature's template, for those who edit it, which weapon frame was made for which socket.</summary>
public sealed class FrameSocketBehaviour : Component
{
    public List<FrameIdGameObjectAssociation> FrameIdAssociations = [];
}

/// <summary>A weapon frame, by its id and its template, and the place that carries it.</summary>
public sealed class FrameIdGameObjectAssociation
{
    public int FrameId;
    public SceneObject? Frame;
    public Transform? Socket;
}
