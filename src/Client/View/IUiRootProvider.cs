using Engine;

namespace Client.View;

/// <summary>The one canvas that all screens lie on.</summary>
public interface IUiRootProvider
{
    SceneObject UiRoot { get; }

    Camera? UiCamera { get; }

    /// <summary>Lies above everything and shows where a finger is.</summary>
    ITouchIndication? TouchIndicationWidget { get; }

    /// <summary>Screen pixels for one unit of the canvas.</summary>
    float ScaleFactor { get; }
}

public interface ITouchIndication
{
    bool Enabled { get; set; }

    Transform Transform { get; }
}
