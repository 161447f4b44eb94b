using Engine;
using Tharn.Meta;

namespace Client.Lobby;

/// <summary>Marks a place from which one of the stage's cameras looks.</summary>
public sealed class CameraPositionSettings : Component
{
    /// <summary>Vertical, in degrees. Photos always have this one.</summary>
    public float FOV = 60;

    /// <summary>Wide windows see less in height, narrow ones more.</summary>
    public bool UseScreenAspect;

    public AspectFov AspectFov = new();

    public float FovOf(ScreenFacts screen) => UseScreenAspect ? AspectFov.At((float)screen.Width / screen.Height) : FOV;
}

/// <summary>A field of view for each shape of window, in degrees.</summary>
public sealed class AspectFov
{
    private const float Narrow = 4 / 3f;
    private const float Usual = 16 / 9f;
    private const float Wide = 19 / 9f;

    public float Fov_4_3 = 40;
    public float Fov_16_9 = 30;
    public float Fov_19_9 = 25;

    public float At(float aspect) => aspect < Usual
        ? float.Lerp(Fov_4_3, Fov_16_9, Math.Clamp((aspect - Narrow) / (Usual - Narrow), 0, 1))
        : float.Lerp(Fov_16_9, Fov_19_9, Math.Clamp((aspect - Usual) / (Wide - Usual), 0, 1));
}

/// <summary>From where one kind of creature is seen: all of one size, or a group that its settings name.</summary>
public sealed class StageCameras
{
    public TharnSize Size;

    /// <summary>Empty for all of the size.</summary>
    public string TharnGroup = "";
    public CameraPositionSettings? GeneralPosition;

    /// <summary>While the player thinks about buying.</summary>
    public CameraPositionSettings? ConfirmPosition;

    /// <summary>While its story is told.</summary>
    public CameraPositionSettings? FullTharnInfo;

    /// <summary>The group's own place comes first, then that of the size.</summary>
    public static CameraPositionSettings? Choose(
        List<StageCameras> cameras, TharnSize size, string group, Func<StageCameras, CameraPositionSettings?> place)
    {
        var own = group.Length == 0 ? null : cameras.Find(entry => entry.TharnGroup == group);
        return (own is null ? null : place(own))
            ?? (cameras.Find(entry => entry.TharnGroup.Length == 0 && entry.Size == size) is { } usual ? place(usual) : null);
    }
}
