namespace Engine;

/// <summary>
/// On a picture that hides the whole window while something loads. A scene behind it is not drawn before its shaders are there, so that the
/// picture moves on.
/// </summary>
[Tracked]
public sealed class SceneCover : Component;
