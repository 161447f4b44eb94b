namespace Engine;

/// <summary>
/// Prepares the shared material of ground that is mixed from four pictures, so that a shader needs to look up only the two strongest.
/// </summary>
public sealed class TerrainSplattingTest : Component
{
    private const int Layers = 4;

    private static readonly int ArrayKeyword = NameId.Of("GGX_SPLAT_ARRAY");
    private static readonly int DeferredKeyword = NameId.Of("GGX_TERRAIN_DEFERRED");
    private static readonly int DeferredPass = NameId.Of("DeferredPrePass");
    private static readonly int SplatArrayId = NameId.Of("_SplatArray");
    private static readonly int ArrayControlId = NameId.Of("_ArrayControl");

    private Material? Material => GetComponent<MeshRenderer>()?.SharedMaterial;

    /// <summary>The layers lie in one picture, the first one lowest.</summary>
    /// <exception cref="InvalidOperationException">A picture is missing, or the layers differ in size.</exception>
    public void Bake()
    {
        var control = Picture("_Control");
        var splats = Enumerable.Range(0, Layers).Select(layer => Picture($"_Splat{layer}")).ToArray();
        var (width, height) = (splats[0].Width, splats[0].Height);
        if (splats.Any(splat => splat.Width != width || splat.Height != height))
            throw new InvalidOperationException($"The layers of \"{Name}\" differ in size.");
        Use(
            new Texture(width, height * Layers, [.. splats.SelectMany(splat => splat.Pixels)]),
            new Texture(control.Width, control.Height, [.. control.Pixels.Chunk(Layers).SelectMany(Strongest)]) { HasMipmaps = false });
    }

    public void Revert() => Use(null, null);

    public void MakeDeferred() => SetDeferred(true);

    public void MakeForward() => SetDeferred(false);

    protected override void OnEnabled() => SetDeferred(Material?.HasKeyword(DeferredKeyword) ?? false);

    /// <summary>The two strongest layers in thirds, and the weight of the first. Equal weights name the same layer twice.</summary>
    private static byte[] Strongest(byte[] weights)
    {
        var sorted = weights.OrderDescending().ToArray();
        return [(byte)(Array.IndexOf(weights, sorted[0]) * 85), (byte)(Array.IndexOf(weights, sorted[1]) * 85), sorted[0], 0];
    }

    private Texture Picture(string name) =>
        Material?.Properties.GetTexture(NameId.Of(name)) ?? throw new InvalidOperationException($"\"{Name}\" has no picture \"{name}\".");

    private void Use(Texture? splatArray, Texture? controlTexture)
    {
        if (Material is not { } material) return;
        material.SetKeyword(ArrayKeyword, splatArray is not null);
        material.Properties.SetTexture(SplatArrayId, splatArray);
        material.Properties.SetTexture(ArrayControlId, controlTexture);
    }

    private void SetDeferred(bool isDeferred)
    {
        Material?.SetKeyword(DeferredKeyword, isDeferred);
        Material?.SetPassEnabled(DeferredPass, isDeferred);
    }
}
