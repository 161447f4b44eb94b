namespace Workshop;

internal static class SceneryPen
{
    /// <summary>Turns a distance function into a finished piece of scenery.</summary>
    /// <param name="solid">The piece, standing on the ground at the origin.</param>
    /// <param name="min">Lower corner of the space that holds it.</param>
    /// <param name="max">Upper corner.</param>
    /// <param name="cell">How finely it is skinned first.</param>
    /// <param name="triangles">What is left in the end.</param>
    /// <param name="paint">Its colour, by place and normal.</param>
    /// <param name="reach">How far away other parts still take light.</param>
    /// <param name="softness">How much edges are rounded in the light, in cells.</param>
    /// <param name="isLaid">Of blocks with joints; the hide channel tells the shader.</param>
    public static MeshPen Sculpt(
        Solid solid, Vector3 min, Vector3 max, float cell, int triangles, Func<Vector3, Vector3, Paint> paint, float reach, float softness,
        bool isLaid = false)
    {
        var pen = new MeshPen();
        pen.Append(Thinner.Thin(solid.Skin(min, max, cell, 2), triangles), point =>
        {
            var normal = solid.Outward(point, cell * softness);
            var open = solid.Openness(point + (normal * 0.02f), normal, reach);
            return new Vertex(point, normal, paint(point, normal).ToVertex(), Surface.Of(isLaid ? 1 : 0, 0.1f, 0, open));
        });
        return pen;
    }
}
