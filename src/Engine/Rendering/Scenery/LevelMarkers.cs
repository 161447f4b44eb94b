namespace Engine;

/// <summary>On a camera that was placed to work on a level: it draws nothing in the game.</summary>
public sealed class EditorOnlyCamera : Component
{
    protected override void OnCreated() => GetComponent<Camera>()?.Enabled = false;
}

/// <summary>Marks what only the designers of a level care about.</summary>
public sealed class LevelDesignData : Component;

/// <summary>Marks what belongs to shaders alone, for authoring tools.</summary>
public sealed class DummyShaderLibrary;
