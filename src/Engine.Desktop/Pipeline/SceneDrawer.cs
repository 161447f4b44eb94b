using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine.Desktop;

/// <summary>Sorts the culled renderers of a camera and sends them to the device, pass by pass.</summary>
internal sealed class SceneDrawer(IGraphicsDevice device)
{
    /// <summary>More draws than a pass of a crowded fight has.</summary>
    private const int Room = 2048;

    private static readonly int ShadowCasterPass = NameId.Of("ShadowCaster");
    private static readonly int StreamPass = NameId.Of("Stream");

    private readonly List<ulong> _keys = new(Room);
    private readonly List<(int Item, int Material)> _draws = new(Room);
    private readonly StreamBuilder _stream = new();
    private readonly List<int> _reached = new(4096);
    private readonly List<int> _free = new(4096);

    public void Draw(GGXRenderContext context, DrawingSettings settings)
    {
        if (settings.PassIds.Length == 0) return;
        Collect(context, settings.Sorting);
        CollectionsMarshal.AsSpan(_keys).Sort(CollectionsMarshal.AsSpan(_draws));
        ReadOnlySpan<int> passes = settings.OverrideMaterial is { } forAll
            ? [ShaderCatalog.Find(forAll.Shader).PassAt(settings.OverridePassIndex).Id] : settings.PassIds;
        for (var draw = 0; draw < _draws.Count; draw++)
        {
            var (index, slot) = _draws[draw];
            ref readonly var item = ref context.CullingResults.Items[index];
            var own = item.Renderer.SharedMaterials[slot]!;
            var material = settings.OverrideMaterial ?? own;
            if (item.Mesh is not null)
            {
                DrawMesh(context, item, slot, material, passes);
                continue;
            }

            // A fight has dozens of small effects of few materials: neighbours that look alike share a draw.
            _stream.Add(item.Renderer, context.Camera);
            if (item.Renderer.PropertyBlock is null && IsPlainStream(context, draw + 1, own)) continue;
            DrawStream(item.Renderer.PropertyBlock, own, settings);
            _stream.Clear();
        }
    }

    /// <summary>Draws the casters whose shadows fall onto one map, but not those that lie wholly on a finer one.</summary>
    /// <param name="context">The camera's.</param>
    /// <param name="map">From the world onto the map, from -1 to 1.</param>
    /// <param name="finer">The same for the finer map, if there is one.</param>
    public void DrawShadowCasters(GGXRenderContext context, in Matrix4x4 map, in Matrix4x4? finer)
    {
        var items = context.CullingResults.Items;
        for (var index = 0; index < items.Length; index++)
        {
            ref readonly var item = ref items[index];
            if (!item.CastsShadow || !Covers(map, item, 1) || (finer is { } other && Covers(other, item, -1))) continue;
            DrawShadow(context, item);
        }
    }

    /// <summary>With a margin of 1 any part of the item is enough, with -1 all of it must lie on the map.</summary>
    private static bool Covers(in Matrix4x4 map, in VisibleItem item, float margin)
    {
        var place = Vector3.Transform(item.Centre, map);
        var radius = item.Radius * new Vector3(map.M11, map.M21, map.M31).Length();
        return MathF.Max(MathF.Abs(place.X), MathF.Abs(place.Y)) < 1 + (radius * margin);
    }

    private void DrawShadow(GGXRenderContext context, in VisibleItem item)
    {
        for (var slot = 0; slot < item.Renderer.SharedMaterials.Length; slot++)
        {
            if (item.Renderer.SharedMaterials[slot] is not { } material || material.Queue > FilteringSettings.LastOpaqueQueue) continue;
            DrawMesh(context, item with { Mesh = item.ShadowMesh, IsInTheWay = false }, slot, material, [ShadowCasterPass]);
        }
    }

    private void Collect(GGXRenderContext context, SortingCriteria sorting)
    {
        _keys.Clear();
        _draws.Clear();
        var filter = context.Filtering;
        var items = context.CullingResults.Items;
        for (var index = 0; index < items.Length; index++)
        {
            ref readonly var item = ref items[index];
            if (!item.IsSeen || (filter.LayerMask & (1 << item.Renderer.SceneObject.Layer)) == 0) continue;
            var materials = item.Renderer.SharedMaterials;
            for (var slot = 0; slot < materials.Length; slot++)
            {
                if (materials[slot] is not { } material || material.Queue < filter.FirstInQueue || material.Queue > filter.LastInQueue)
                    continue;
                _keys.Add(KeyOf(item, material, sorting));
                _draws.Add((index, slot));
            }
        }
    }

    /// <summary>From the highest bits down: sorting order, queue, distance, material.</summary>
    private static ulong KeyOf(in VisibleItem item, Material material, SortingCriteria sorting)
    {
        var key = 0ul;
        if ((sorting & SortingCriteria.SortingLayer) != 0) key |= (ulong)Math.Clamp(item.Renderer.SortingOrder + 0x8000, 0, 0xFFFF) << 48;
        if ((sorting & SortingCriteria.RenderQueue) != 0) key |= (ulong)Math.Clamp(material.Queue, 0, 0x1FFF) << 35;
        if ((sorting & SortingCriteria.BackToFront) != 0) key |= (ulong)(0xFFFF - Math.Clamp((int)(item.Distance * 32), 0, 0xFFFF)) << 19;
        // Steps that widen with distance, so that few materials change on the way.
        else if ((sorting & SortingCriteria.QuantizedFrontToBack) != 0) key |= (ulong)(MathF.Log2(1 + item.Distance) * 3) << 19;
        if ((sorting & SortingCriteria.OptimizeStateChanges) != 0) key |= (uint)material.InstanceId & 0x7FFFF;
        return key;
    }

    private void DrawMesh(GGXRenderContext context, in VisibleItem item, int slot, Material material, ReadOnlySpan<int> passes)
    {
        var (mesh, results) = (item.Mesh!, context.CullingResults);
        // Materials beyond the last part draw it again; a single material draws everything.
        var part = mesh.Parts.Length > 0 && item.Renderer.SharedMaterials.Length > 1
            ? mesh.Parts[Math.Min(slot, mesh.Parts.Length - 1)]
            : new MeshPart(0, mesh.Triangles.Length);
        var shader = ShaderCatalog.Find(material.Shader);
        foreach (var id in passes)
        {
            if (shader.FindPass(id) is not { } pass || !IsOn(material, pass)) continue;
            var call = new DrawCall
            {
                Mesh = mesh, Part = part, Material = material, Pass = pass, Block = item.Renderer.PropertyBlock, World = item.World,
                Pose = results.Pose.Slice(item.FirstRow, item.RowCount), Copies = results.Copies.Slice(item.FirstCopy, item.CopyCount),
                ReceivesLamps = context.Lamps.Reaches(item, results.Copies), GivesWay = item.IsInTheWay,
                HasInside = item.Renderer.IsLand && context.Camera.ShowsInside,
            };
            if (item.Renderer.ReceivesShadows && context.ShadowReach is { } reach) DrawShadowed(context, reach, item, call);
            else device.Draw(call with { ReceivesShadows = item.Renderer.ReceivesShadows });
        }
    }

    /// <summary>Looking up the shadows of moving things is dear: only what they can touch does it.</summary>
    private void DrawShadowed(GGXRenderContext context, ShadowReach reach, in VisibleItem item, DrawCall call)
    {
        if (item.CopyCount > 0)
        {
            var count = reach.Gather(item, context.CullingResults.Copies.Slice(item.FirstCopy, item.CopyCount));
            if (count > 0) device.Draw(call with { Copies = call.Copies[..count], ReceivesShadows = true });
            if (count < item.CopyCount) device.Draw(call with { Copies = call.Copies[count..] });
            return;
        }

        call.ReceivesShadows = reach.Touches(item);
        // Land and paving fill most of the picture.
        if (call.ReceivesShadows && item.Renderer is MeshRenderer { IsStatic: true } && call.Part.Count == item.Mesh!.Triangles.Length)
            DrawSplit(reach, item, call);
        else device.Draw(call);
    }

    private void DrawSplit(ShadowReach reach, in VisibleItem item, DrawCall call)
    {
        reach.Split(item, _reached, _free);
        if (_reached.Count > 0) device.Draw(call with { Corners = CollectionsMarshal.AsSpan(_reached) });
        if (_free.Count > 0) device.Draw(call with { Corners = CollectionsMarshal.AsSpan(_free), ReceivesShadows = false });
    }

    private bool IsPlainStream(GGXRenderContext context, int draw, Material material) =>
        draw < _draws.Count && context.CullingResults.Items[_draws[draw].Item] is { Mesh: null, Renderer: { PropertyBlock: null } renderer }
        && renderer.SharedMaterials[_draws[draw].Material] == material;

    private void DrawStream(PropertySet? block, Material own, DrawingSettings settings)
    {
        var shader = ShaderCatalog.Find((settings.OverrideMaterial ?? own).Shader);
        if (settings.OverrideMaterial is not null)
        {
            if (shader.FindPass(StreamPass) is { } replaced) device.DrawQuads(_stream.Corners, settings.OverrideMaterial, replaced);
            return;
        }

        foreach (var id in settings.PassIds)
        {
            if (shader.FindPass(id) is { } pass && IsOn(own, pass)) device.DrawQuads(_stream.Corners, own, pass, block);
        }
    }

    private static bool IsOn(Material material, ShaderPass pass) => material.IsPassEnabled(pass.Id, !pass.IsOffByDefault);
}
