namespace Engine.Tests;

/// <summary>A small animal on two legs, for whoever needs one that walks.</summary>
internal static class Biped
{
    public static ModelInstance Grow() => ModelInstance.Create(new Model { Rig = CreateRig() }, "Animal");

    private static Rig CreateRig()
    {
        var bones = new List<RigBone> { new("Hips", -1, new(0, 1.5f, 0)), new("Spine", 0, new(0, 1.5f, 0)),
            new("Neck", 1, new(0, 1.6f, 0.8f)), new("Tail", 0, new(0, 1.5f, 0)) };
        bones.AddRange([new("Head", 2, new(0, 2, 1.2f)), new("Jaw", 4, new(0, 1.9f, 1.3f)), new("Mount", 1, new(0, 2, 0.2f))]);
        foreach (var (side, x) in new[] { ("Left", 0.3f), ("Right", -0.3f) })
        {
            var first = bones.Count;
            bones.AddRange([new(side + "Upper", 0, new(x, 1.4f, 0)), new(side + "Lower", first, new(x, 0.9f, 0.3f)),
                new(side + "Foot", first + 1, new(x, 0.5f, -0.2f)), new(side + "Toes", first + 2, new(x, 0.1f, 0))]);
        }

        return new Rig
        {
            Bones = [.. bones],
            Body = new RigBody
            {
                Spans = 3, Hip = 1, Chest = 2, Head = 4, Jaw = 5, Mount = 6, Seats = [new(0, 2, 0.2f)],
                Limbs = [new RigLimb(7, false, true)],
                Manner = new RigManner(2, 8, 0.4f, 0.3f, 0.1f, 0.3f, 0.1f), Length = 3, Height = 2, HalfWidth = 0.3f,
            },
        };
    }
}
