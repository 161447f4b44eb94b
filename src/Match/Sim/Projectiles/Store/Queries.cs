namespace Tharn.Common.Projectiles.Ecs;

/// <summary>Set operations on ascending entity arrays; the result is written over the first array, its new length returned.</summary>
public static class Queries
{
    /// <summary>Keeps the entities that the second array does not hold.</summary>
    public static int Subtract(Entity[] keys0, int count0, Entity[] keys1, int count1)
    {
        int i1 = 0, kept = 0;
        for (var i0 = 0; i0 < count0; i0++)
        {
            while (i1 < count1 && keys1[i1] < keys0[i0]) i1++;
            if (i1 == count1 || keys1[i1] != keys0[i0]) keys0[kept++] = keys0[i0];
        }

        return kept;
    }

    /// <summary>Keeps the entities that the second array holds too.</summary>
    public static int Intersect(Entity[] keys0, int count0, Entity[] keys1, int count1)
    {
        int i0 = 0, i1 = 0, kept = 0;
        while (i0 < count0 && i1 < count1)
        {
            uint id0 = keys0[i0].Id, id1 = keys1[i1].Id;
            if (id0 == id1) keys0[kept++] = keys0[i0];
            if (id0 <= id1) i0++;
            if (id1 <= id0) i1++;
        }

        return kept;
    }

    /// <summary>Keeps the entities that both other arrays hold too.</summary>
    public static int Intersect(Entity[] keys0, int count0, Entity[] keys1, int count1, Entity[] keys2, int count2)
    {
        int i0 = 0, i1 = 0, i2 = 0, kept = 0;
        while (i0 < count0 && i1 < count1 && i2 < count2)
        {
            uint id0 = keys0[i0].Id, id1 = keys1[i1].Id, id2 = keys2[i2].Id;
            var highest = Math.Max(id0, Math.Max(id1, id2));
            if (id0 == id1 && id0 == id2)
            {
                keys0[kept++] = keys0[i0++];
                i1++;
                i2++;
                continue;
            }

            if (id0 < highest) i0++;
            if (id1 < highest) i1++;
            if (id2 < highest) i2++;
        }

        return kept;
    }

    /// <summary>Keeps the entities that all three other arrays hold too.</summary>
    public static int Intersect(
        Entity[] keys0, int count0, Entity[] keys1, int count1, Entity[] keys2, int count2, Entity[] keys3, int count3)
    {
        int i0 = 0, i1 = 0, i2 = 0, i3 = 0, kept = 0;
        while (i0 < count0 && i1 < count1 && i2 < count2 && i3 < count3)
        {
            uint id0 = keys0[i0].Id, id1 = keys1[i1].Id, id2 = keys2[i2].Id, id3 = keys3[i3].Id;
            var highest = Math.Max(Math.Max(id0, id1), Math.Max(id2, id3));
            if (id0 == id1 && id0 == id2 && id0 == id3)
            {
                keys0[kept++] = keys0[i0++];
                i1++;
                i2++;
                i3++;
                continue;
            }

            if (id0 < highest) i0++;
            if (id1 < highest) i1++;
            if (id2 < highest) i2++;
            if (id3 < highest) i3++;
        }

        return kept;
    }
}
