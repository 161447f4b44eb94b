using System.Numerics;

namespace Engine;

/// <summary>
/// Puts a grown model into the scene: its bones as child objects, a renderer for its body, and the scenery it brings. The part of
/// a mesh's name before the dot is its shader.
/// </summary>
public sealed class ModelInstance : Component
{
    private static readonly int HideAreaId = NameId.Of("_HideArea");
    private static readonly int ScaleSizeId = NameId.Of("_ScaleSize");
    private static readonly int TeamColorId = NameId.Of("_TeamColor");

    private readonly List<Renderer> _renderers = [];

    public Model? Model;

    /// <summary>In the order of the rig.</summary>
    public Transform[] Bones { get; private set; } = [];

    public IReadOnlyList<Renderer> Renderers => _renderers;

    /// <summary>Values for all renderers of this model.</summary>
    public PropertySet Properties { get; } = new();

    public static ModelInstance Create(Model model, string name, Transform? parent = null)
    {
        var instance = new SceneObject(name, parent).AddComponent<ModelInstance>();
        instance.Model = model;
        instance.Build();
        return instance;
    }

    /// <summary>The owner's colour, for the parts painted in it.</summary>
    public void SetTeam(Color color) => Properties.SetColor(TeamColorId, color);

    /// <summary>For what is looked at closely: neither it nor what it carries is drawn coarser at any distance.</summary>
    public void KeepFinest() => KeepFinest(Transform);

    public Transform? FindBone(string name) => Model?.Rig?.Find(name) is { } index and >= 0 ? Bones[index] : null;

    /// <summary>Where something sits that a weapon or rider hangs on: a new child of the mount bone.</summary>
    public Transform CreateSeat(int seat)
    {
        var rig = Model?.Rig ?? throw new InvalidOperationException($"\"{Name}\" has no rig.");
        var body = rig.Body ?? throw new InvalidOperationException($"\"{Name}\" has no body to sit on.");
        var place = new SceneObject($"Seat{seat}", Bones[body.Mount]).Transform;
        place.LocalPosition = body.Seats[seat] - rig.Bones[body.Mount].Rest;
        place.LocalScale = new Vector3(body.SeatScale);
        // Side by side, they lean outwards.
        if (body.Seats.Length > 1)
            place.LocalRotation = Quaternion.CreateFromAxisAngle(Vector3.UnitZ, MathF.Sign(body.Seats[seat].X) * -0.4f);
        return place;
    }

    /// <summary>Draws meshes on this model's bones that were made to fit them, in place of what was worn at that place before.</summary>
    /// <param name="place">The name of the new child that draws them.</param>
    /// <param name="meshes">From the nearest to the farthest; none to wear nothing there.</param>
    public void Wear(string place, params ReadOnlySpan<Mesh> meshes)
    {
        if (Transform.Find(place) is { } worn)
        {
            _renderers.Remove(worn.SceneObject.GetComponent<SkinnedMeshRenderer>()!);
            worn.SceneObject.DestroyNow();
        }

        if (meshes.Length == 0) return;
        AddSkin(new SceneObject(place, Transform) { Layer = SceneObject.Layer }, meshes, "lit", BindPoses(Model!.Rig!));
        _renderers[^1].PropertyBlock = Properties;
    }

    protected override void OnCreated()
    {
        if (Model is not null) Build();
    }

    private static Matrix4x4[] BindPoses(Rig rig) => [.. rig.Bones.Select(static bone => Matrix4x4.CreateTranslation(-bone.Rest))];

    private static void KeepFinest(Transform part)
    {
        part.SceneObject.GetComponent<MeshRenderer>()?.StaysFine = true;
        foreach (var child in part.Children) KeepFinest(child);
    }

    private void Build()
    {
        if (_renderers.Count > 0) return;
        if (Model!.Rig is { } rig) BuildBody(rig);
        foreach (var (name, mesh) in Model.Meshes)
        {
            if (name.IndexOf('.') is not (var dot and > 0)) continue;
            var shader = name[..dot].ToLowerInvariant();
            if (Model.Copies.TryGetValue(name, out var copies)) AddCopies(name, shader, mesh, copies);
            else AddStill(name, shader, mesh);
        }

        foreach (var renderer in _renderers) renderer.PropertyBlock = Properties;
    }

    private void BuildBody(Rig rig)
    {
        Bones = new Transform[rig.Bones.Length];
        for (var index = 0; index < Bones.Length; index++)
        {
            var (name, parent, rest) = rig.Bones[index];
            Bones[index] = new SceneObject(name, parent < 0 ? Transform : Bones[parent]).Transform;
            Bones[index].LocalPosition = parent < 0 ? rest : rest - rig.Bones[parent].Rest;
        }

        var bindPoses = BindPoses(rig);
        if (FindSkin("Body") is { Length: > 0 } body) AddSkin(SceneObject, body, "lit", bindPoses);
        if (FindSkin("Glass") is { Length: > 0 } glass) AddSkin(new SceneObject("Glass", Transform), glass, "crystal", bindPoses);
    }

    /// <summary>The meshes of a skin are numbered from the nearest to the farthest.</summary>
    private Mesh[] FindSkin(string name) =>
        [.. Enumerable.Range(0, 5).Select(detail => Model!.Meshes.GetValueOrDefault(name + detail)).OfType<Mesh>()];

    private void AddSkin(SceneObject owner, ReadOnlySpan<Mesh> meshes, string shader, Matrix4x4[] bindPoses)
    {
        var renderer = owner.AddComponent<SkinnedMeshRenderer>();
        var mesh = renderer.Mesh = meshes[0];
        if (mesh.BindPoses.Length == 0) mesh.BindPoses = bindPoses;
        renderer.FarMeshes = [.. meshes[1..]];
        // What is wide enough to walk about in is never far away.
        renderer.FarDistance = Model!.Rig!.Body is { } body ? 6 + body.Length : MathF.Max(renderer.FarDistance, mesh.Max.X);
        renderer.Bones = Bones;
        renderer.RootBone = Transform;
        renderer.SharedMaterial = GetMaterial(shader);
        _renderers.Add(renderer);
    }

    private void AddStill(string name, string shader, Mesh mesh)
    {
        var renderer = new SceneObject(name, Transform).AddComponent<MeshRenderer>();
        renderer.Mesh = mesh;
        renderer.SharedMaterial = GetMaterial(shader);
        renderer.IsStatic = true;
        renderer.IsLand = shader is "land" or "plain";
        renderer.CastsShadows = shader is "land" or "plain" or "stone";
        _renderers.Add(renderer);
    }

    private void AddCopies(string name, string shader, Mesh mesh, MeshCopy[] copies)
    {
        var renderer = new SceneObject(name, Transform).AddComponent<ScatterRenderer>();
        renderer.Mesh = mesh;
        renderer.Copies = copies;
        renderer.SharedMaterial = GetMaterial(shader);
        renderer.IsStatic = true;
        renderer.ThinsOut = shader is "grass" or "fern" or "flower";
        renderer.CastsShadows = shader is not ("grass" or "flower");
        renderer.GivesWay = shader is "stone" or "tree" or "palm" or "fern" or "lit";
        if (Model!.Numbers.TryGetValue(name, out var numbers))
        {
            renderer.Range = numbers.X;
            renderer.GivesWay &= numbers.Y == 0;
        }

        _renderers.Add(renderer);
    }

    private Material GetMaterial(string shader)
    {
        if (Model!.Materials.TryGetValue(shader, out var known)) return known;
        var material = Model.Materials[shader] = new Material(shader) { Name = $"{Model.Name} {shader}" };
        if (shader is "water" or "fall") material.Queue = Material.TransparentQueue - (shader == "water" ? 2 : 1);
        if (shader == "crystal") material.Queue = Material.TransparentQueue;
        // Before the ground, which then need not be painted below it.
        if (shader == "paving") material.Queue--;
        foreach (var (name, texture) in Model.Textures) material.Properties.SetTexture(NameId.Of("_" + name), texture);
        if (Model.Numbers.TryGetValue("HideArea", out var area)) material.Properties.SetVector(HideAreaId, area);
        if (Model.Rig?.Body is { } body) material.Properties.SetFloat(ScaleSizeId, 1.05f / MathF.Sqrt(body.Length / 7));
        foreach (var (name, value) in Model.Numbers)
        {
            if (name.StartsWith('_')) material.Properties.SetVector(NameId.Of(name), value);
        }

        return material;
    }
}
