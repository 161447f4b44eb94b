using System.Numerics;

namespace Client.Tools;

internal static class RandomPlaces
{
    /// <summary>Any point of the unit ball, each as likely as the other.</summary>
    public static Vector3 InBall(Random random)
    {
        while (true)
        {
            var point = (new Vector3(random.NextSingle(), random.NextSingle(), random.NextSingle()) * 2) - Vector3.One;
            if (point.LengthSquared() <= 1) return point;
        }
    }
}
