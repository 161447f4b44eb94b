using Engine;

namespace Workshop;

/// <summary>Makes the solid side of things that stand on a map: towers and barriers.</summary>
internal static class LandmarkBuild
{
    /// <summary>Up to here a tower stops views too; shots meet all of it.</summary>
    private const float SightHeight = 4.5f;

    public static void MakePhysics(BuildJob job)
    {
        var plan = job.Describe<AssemblyPlan>();
        var (low, high) = Split(plan);
        job.Write(job.Name + "_hull.mesh", low);
        if (high.TriangleCount > 0) job.Write(job.Name + "_crown.mesh", high);
    }

    /// <summary>The body without its weak places, cut at the height above which nobody hides.</summary>
    public static (Mesh Low, Mesh High) Split(AssemblyPlan plan)
    {
        var whole = AssemblyBuilder.Build(plan with { Parts = [.. plan.Parts.Where(part => !part.Weak)] }).Meshes["Body0"];
        return (Take(whole, isHigh: false), Take(whole, isHigh: true));
    }

    /// <summary>The boxes on which hits count more: place, size and yaw in degrees.</summary>
    public static IEnumerable<(Vector3 At, Vector3 Size, float Yaw)> WeakPlaces(AssemblyPlan plan)
    {
        foreach (var part in plan.Parts.Where(part => part.Weak))
        {
            var box = part.Box ?? throw new DescriptionException("Only a box can be weak.");
            for (var copy = 0; copy < part.Count; copy++)
                yield return (Vector3.Transform(box.At, AssemblyBuilder.PlaceOf(part, copy)), box.Size, part.Start + (part.Turn * copy));
        }
    }

    private static Mesh Take(Mesh whole, bool isHigh)
    {
        var triangles = new List<int>();
        for (var corner = 0; corner < whole.Triangles.Length; corner += 3)
        {
            var triangle = whole.Triangles[corner..(corner + 3)];
            if (triangle.Average(point => whole.Positions[point].Y) > SightHeight == isHigh) triangles.AddRange(triangle);
        }

        return Bare(whole.Positions, triangles);
    }

    /// <summary>Only what a collider needs.</summary>
    public static Mesh Bare(IReadOnlyList<Vector3> points, IReadOnlyList<int> triangles)
    {
        var (names, used, corners) = (new Dictionary<Vector3, int>(), new List<Vector3>(), new int[triangles.Count]);
        for (var corner = 0; corner < corners.Length; corner++)
        {
            var point = points[triangles[corner]];
            if (!names.TryGetValue(point, out var name))
            {
                names[point] = name = used.Count;
                used.Add(point);
            }

            corners[corner] = name;
        }

        return new Mesh { Positions = [.. used], Triangles = corners }.Touch();
    }
}
