namespace Common.ECS;

/// <summary>The two ways between two states. The time is not clamped: beyond 1 the movement goes on.</summary>
public static class Blends
{
    public static float Linear(float from, float to, float time) => from + (to - from) * time;

    public static Vector2 Linear(Vector2 from, Vector2 to, float time) => from + (to - from) * time;

    public static Vector3 Linear(Vector3 from, Vector3 to, float time) => from + (to - from) * time;

    public static Vector3 Spherical(Vector3 from, Vector3 to, float time) => time switch
    {
        0f => from,
        1f => to,
        _ => Engine.Vectors.SlerpUnclamped(from, to, time),
    };

    public static Quaternion Spherical(Quaternion from, Quaternion to, float time) => time switch
    {
        0f => from,
        1f => to,
        _ => Quaternion.Slerp(from, to, time),
    };
}
