/*
 * Reads a whole content file and notes mistakes in the entry while it goes on. ReadFile chooses by
 * the ending of the key between a template, a scene and a data asset. For the first two,
 * ReadObject and Fill build the tree, place it, gather ids and queue components in _fields; only
 * then ReadFields sets the members, runs the Loaded step and lets components check themselves.
 * _place and _field say where the reader is and go into the problems, so steps that move on must
 * set them. _ids and _fields are not emptied, so a reader serves one file.
 */
using System.Numerics;

namespace Engine;

/// <summary>
/// Turns one content file into objects. All objects of the file exist before the first field is read, so that references may
/// point anywhere in it.
/// </summary>
public sealed partial class ContentReader
{
    /// <summary>
    /// Names offered when Fill meets an unknown one. A new case in its switch belongs here too, or
    /// suggestions won't know it.
    /// </summary>
    private static readonly string[] ObjectKeys =
        ["id", "name", "active", "layer", "position", "rotation", "scale", "rect", "use", "overrides", "components", "children"];

    private static readonly string[] RectKeys =
        ["anchorMin", "anchorMax", "pivot", "position", "size", "margins", "rotation", "scale"];

    private readonly ContentLibrary _library;
    private readonly ContentLibrary.Entry _entry;
    private readonly string _key;
    private readonly Dictionary<string, SceneObject> _ids = new(StringComparer.Ordinal);
    /// <summary>
    /// Components whose members wait for the second pass, with the place to name in problems. It
    /// also tells AddComponent which parts already have an entry and gives Report their line.
    /// </summary>
    private readonly List<(Component Component, ContentNode Node, string Place)> _fields = [];
    private string _place = "";
    private string _field = "";

    internal ContentReader(ContentLibrary library, ContentLibrary.Entry entry, string key)
    {
        _library = library;
        _entry = entry;
        _key = key;
    }

    /// <summary>What the value being read belongs to; null in data assets.</summary>
    public Component? Component { get; private set; }

    /// <summary>Notes a mistake at the field that is being read.</summary>
    public void Report(ContentNode at, string message) =>
        _entry.Problems.Add(new ContentProblem(_entry.Name, at.Line, _place, _field, message));

    /// <summary>Reads a value of the given type; the answer is null and a mistake is noted where the text doesn't fit.</summary>
    public T? Read<T>(ContentNode node) => TryRead(typeof(T), node, null, out var value) ? (T?)value : default;

    /// <summary>Like <see cref="Read{T}"/>, with a name that error messages add to the field's.</summary>
    public T? Read<T>(ContentNode node, string name) => Named(name, () => Read<T>(node));

    /// <summary>Notes a mistake of a finished component.</summary>
    /// <param name="at">Where it is written; null for the component itself.</param>
    public void Report(string field, string message, ContentNode? at = null) =>
        Named(field, () =>
        {
            // Falls back from the given node to the one that wrote the component, then to 0 for a
            // component that came with a used template and isn't written in this file.
            var line = at?.Line ?? _fields.Find(written => written.Component == Component).Node?.Line ?? 0;
            _entry.Problems.Add(new ContentProblem(_entry.Name, line, _place, _field, message));
            return true;
        });

    internal void ReadFile(ContentNode root)
    {
        if (root.Kind != ContentKind.Object)
        {
            Report(root, $"a content file holds one object in braces, not {root}");
            return;
        }

        if (_key.EndsWith(ContentLibrary.TemplateEnding, StringComparison.Ordinal))
        {
            var template = ReadObject(root, null, "");
            // Stored before the fields are read, so the entry already holds the template while
            // ReadFields resolves other files.
            _entry.Value = template;
            if (template is not null) ReadFields(template);
        }
        else if (_key.EndsWith(ContentLibrary.SceneEnding, StringComparison.Ordinal))
        {
            ReadScene(root);
        }
        else
        {
            ReadAsset(root);
        }
    }

    private void ReadScene(ContentNode root)
    {
        // Cuts off folders and ending: "levels/Cave" plus the scene ending gives "Cave". Without a
        // slash LastIndexOf gives -1 and the name starts at 0.
        var scene = new SceneAsset { Name = _entry.Name[(_entry.Name.LastIndexOf('/') + 1)..^ContentLibrary.SceneEnding.Length] };
        _entry.Value = scene;
        foreach (var (name, value) in root.Members)
        {
            if (name != "roots") Unknown(value, name, ["roots"]);
            else if (value.Kind != ContentKind.List) Report(value, $"\"roots\" is a list of objects, not {value}");
            else scene.Roots.AddRange(value.Items.Select(item => ReadObject(item, null, "")).OfType<SceneObject>());
        }

        // Only after all the roots are built, so that a field in one root can point into another.
        ReadFields(scene.Roots);
    }

    private void ReadAsset(ContentNode root)
    {
        if (root["type"] is not { Kind: ContentKind.Text } typeName)
        {
            if (!_key.EndsWith(".mat", StringComparison.Ordinal))
            {
                Report(root, "a data asset names its class: \"type\"");
                return;
            }

            // Only .mat files may leave out their class. The name is made into a node so that
            // FindType treats it like a written one.
            typeName = ContentNode.Parse("\"Material\"");
        }

        if (FindType(typeName, typeof(Asset)) is not { } type) return;
        var asset = (Asset)Activator.CreateInstance(type, true)!;
        asset.Name = _key;
        _entry.Value = asset;
        _place = type.Name;
        ReadMembers(asset, root);
        asset.FinishLoading();
    }

    private SceneObject? ReadObject(ContentNode node, Transform? parent, string parentPlace)
    {
        if (node.Kind != ContentKind.Object)
        {
            Report(node, $"an object stands in braces, not {node}");
            return null;
        }

        // An id serves as the name where none is given. If both are missing, a used template keeps
        // its own name, a root takes that of the file and a child becomes "Object".
        var name = node["name"]?.Text ?? node["id"]?.Text ?? "";
        SceneObject made;
        if (node["use"] is { } use)
        {
            _place = parentPlace + name;
            if (Use(use) is not { } template) return null;
            // A copy, since the changes of this file must not reach the template that others use.
            made = Cloner.Clone(template, false);
            if (name.Length > 0) made.Name = name;
        }
        else
        {
            if (name.Length == 0) name = parent is null ? Path.GetFileNameWithoutExtension(_entry.Name) : "Object";
            made = SceneObject.CreateTemplate(name);
        }

        // Comes before Fill, which looks at the parent to decide whether the object becomes a
        // rectangle.
        if (parent is not null) made.Transform.SetParent(parent, false);
        Fill(made, node, parentPlace + made.Name);
        return made;
    }

    private SceneObject? Use(ContentNode node)
    {
        _field = "use";
        try
        {
            if (node.Kind != ContentKind.Text)
            {
                Report(node, $"\"use\" names a template file, not {node}");
                return null;
            }

            if (node.Text.Equals(_key, StringComparison.OrdinalIgnoreCase))
            {
                Report(node, "a template can't use itself");
                return null;
            }

            var template = _library.Resolve(node.Text, typeof(SceneObject), _entry, out var problem, true) as SceneObject;
            if (problem.Length > 0) Report(node, problem);
            return template;
        }
        finally
        {
            _field = "";
        }
    }

    private void Fill(SceneObject target, ContentNode node, string place)
    {
        _place = place;
        // Settled before the other keys, wherever "rect" stands in the text: children made in the
        // loop test whether this object is a rectangle.
        if (node["rect"] is { } rect)
        {
            if (target.Rect is null) target.Attach(new RectTransform());
            FillRect(target.Rect!, rect);
        }
        else if (target.Rect is null && node["position"] is null && target.Transform.Parent is RectTransform)
        {
            // Below a rectangle everything is a rectangle; without one of its own it fills its parent.
            target.Attach(new RectTransform());
            target.Rect!.Stretch();
        }

        foreach (var (name, value) in node.Members)
        {
            // Set again for each key, because reading children and overrides moves _place on and
            // doesn't put it back.
            _place = place;
            _field = name;
            switch (name)
            {
                case "id":
                    if (!_ids.TryAdd(value.Text, target)) Report(value, $"the id \"{value.Text}\" is taken by another object");
                    break;
                case "name" or "rect" or "use":
                    break;
                case "active":
                    target.Active = Read<bool>(value);
                    break;
                case "layer":
                    var layer = Read<int>(value);
                    if (layer is >= 0 and < 32) target.Layer = layer;
                    else Report(value, "layers go from 0 to 31");
                    break;
                case "position":
                    target.Transform.LocalPosition = Read<Vector3>(value);
                    break;
                case "rotation":
                    target.Transform.LocalRotation = Read<Quaternion>(value);
                    break;
                case "scale":
                    target.Transform.LocalScale = ReadScale(value);
                    break;
                case "components":
                    foreach (var item in ListOf(value)) AddComponent(target, item, place);
                    break;
                case "children":
                    foreach (var item in ListOf(value)) ReadObject(item, target.Transform, place + "/");
                    break;
                case "overrides":
                    // Keys are applied in the order of the text, so a path finds what the template
                    // brought and, beyond that, only children written before this key.
                    foreach (var (path, changes) in value.Members) Override(target, path, changes, place);
                    break;
                default:
                    // Unknown adds the name itself; left as it is, the field would read "foo.foo".
                    _field = "";
                    Unknown(value, name, ObjectKeys);
                    break;
            }
        }

        _field = "";
    }

    /// <summary>Changes a child that came with a used template.</summary>
    private void Override(SceneObject target, string path, ContentNode changes, string place)
    {
        // Fill moves _place and empties _field, so both are set again for each path.
        _place = place;
        _field = "overrides";
        if (target.Transform.Find(path) is { } child) Fill(child.SceneObject, changes, $"{place}/{path}");
        else Report(changes, $"there is no child \"{path}\"" + Spelling.Suggest(path, PathsBelow(target.Transform, "")));
    }

    /// <summary>
    /// Gives each parent before its children, as "arm" and then "arm/hand", in the form that Find
    /// takes, for suggestions when a path is wrong.
    /// </summary>
    private static IEnumerable<string> PathsBelow(Transform from, string prefix)
    {
        var paths = new List<string>();
        foreach (var child in from.Children)
        {
            paths.Add(prefix + child.Name);
            paths.AddRange(PathsBelow(child, $"{prefix}{child.Name}/"));
        }

        return paths;
    }

    private void FillRect(RectTransform rect, ContentNode node)
    {
        // The anchors first: what margins and size mean depends on them.
        if (node["anchorMin"] is { } anchorMin) rect.AnchorMin = Named("rect.anchorMin", () => Read<Vector2>(anchorMin));
        if (node["anchorMax"] is { } anchorMax) rect.AnchorMax = Named("rect.anchorMax", () => Read<Vector2>(anchorMax));
        // Anchors that lie apart span the rectangle by themselves; a size left from before would
        // be added to that span. With anchors 0 0 and 1 1 and no size it is as large as its
        // parent.
        if (node["anchorMin"] is not null && node["size"] is null && rect.AnchorMin != rect.AnchorMax) rect.SizeDelta = Vector2.Zero;
        foreach (var (name, value) in node.Members)
        {
            _field = "rect." + name;
            switch (name)
            {
                case "anchorMin" or "anchorMax":
                    break;
                case "pivot":
                    rect.Pivot = Read<Vector2>(value);
                    break;
                case "position":
                    rect.AnchoredPosition = Read<Vector2>(value);
                    break;
                case "size":
                    rect.SizeDelta = Read<Vector2>(value);
                    break;
                case "margins":
                    // Insets counted inwards from the anchors: 10 20 30 40 gives OffsetMin (10,
                    // 20) and OffsetMax (-30, -40), so positive numbers make the rectangle
                    // smaller.
                    var margins = Read<Vector4>(value);
                    rect.OffsetMin = new Vector2(margins.X, margins.Y);
                    rect.OffsetMax = -new Vector2(margins.Z, margins.W);
                    break;
                case "rotation":
                    rect.LocalRotation = value.Kind == ContentKind.Number
                        ? Rotations.FromEuler(0, 0, Read<float>(value))
                        : Read<Quaternion>(value);
                    break;
                case "scale":
                    rect.LocalScale = ReadScale(value);
                    break;
                default:
                    _field = "rect";
                    Unknown(value, name, RectKeys);
                    break;
            }
        }

        _field = "";
    }

    /// <summary>
    /// A single number scales alike along all axes: 2 gives (2, 2, 2).
    /// </summary>
    private Vector3 ReadScale(ContentNode node) => node.Kind == ContentKind.Number ? new Vector3(Read<float>(node)) : Read<Vector3>(node);

    private void AddComponent(SceneObject target, ContentNode node, string place)
    {
        _field = "components";
        if (node["type"] is not { Kind: ContentKind.Text } typeName)
        {
            Report(node, "a component names its class: { \"type\": … }");
            return;
        }

        if (FindType(typeName, typeof(Component)) is not { } type) return;
        if (typeof(Transform).IsAssignableFrom(type))
        {
            Report(typeName, "placement is written as \"position\" or \"rect\" of the object, not as a component");
            return;
        }

        // In a used template a component of the same class is changed, not doubled.
        var used = target.Components.ToArray()
            .FirstOrDefault(part => part.GetType() == type && !_fields.Exists(waiting => waiting.Component == part));
        var component = used;
        if (component is null)
        {
            component = (Component)Activator.CreateInstance(type, true)!;
            target.Attach(component);
        }

        _fields.Add((component, node, $"{place} ({type.Name})"));
    }

    /// <summary>
    /// Each round ends before the next begins: Loaded runs when the fields of all components are
    /// set, and Check sees components that have all loaded.
    /// </summary>
    private void ReadFields(params IReadOnlyList<SceneObject> roots)
    {
        foreach (var (component, node, place) in _fields)
        {
            _place = place;
            _field = "";
            Component = component;
            ReadMembers(component, node);
        }

        // From here on the rounds go through the tree instead of _fields, so parts that came with
        // a used template take part though the text doesn't name them.
        foreach (var root in roots)
        {
            foreach (var component in root.GetComponentsInChildren<Component>(true)) component.Run(Step.Loaded);
        }

        foreach (var component in roots.SelectMany(root => root.GetComponentsInChildren<Component>(true)))
        {
            if (component is not IChecksContent own) continue;
            _place = $"{PathOf(component.Transform)} ({component.GetType().Name})";
            Component = component;
            own.Check(this);
        }
    }

    private static string PathOf(Transform at) => at.Parent is { } parent ? $"{PathOf(parent)}/{at.SceneObject.Name}" : at.SceneObject.Name;

    /// <summary>
    /// Adds a name to _field while read runs: within "items", "[2]" gives "items[2]", and "speed"
    /// within that gives "items[2].speed". The finally restores the outer name even if read throws,
    /// so later problems aren't put in the wrong field.
    /// </summary>
    private T Named<T>(string name, Func<T> read)
    {
        var outer = _field;
        _field = outer.Length == 0 || name.StartsWith('[') ? outer + name : $"{outer}.{name}";
        try
        {
            return read();
        }
        finally
        {
            _field = outer;
        }
    }

    private void Unknown(ContentNode at, string name, IEnumerable<string> known)
    {
        var message = $"there is no field \"{name}\"" + Spelling.Suggest(name, known);
        Named(name, () =>
        {
            Report(at, message);
            return true;
        });
    }

    /// <summary>
    /// Notes a mistake but still hands back Items, so callers loop without a test of their own.
    /// </summary>
    private IReadOnlyList<ContentNode> ListOf(ContentNode node)
    {
        if (node.Kind != ContentKind.List) Report(node, $"wants a list, not {node}");
        return node.Items;
    }

    /// <summary>
    /// Null comes with a problem already noted, so callers just give up.
    /// </summary>
    private Type? FindType(ContentNode name, Type wanted)
    {
        var type = _library.Types.Find(name.Text, wanted, out var problem);
        if (type is null) Report(name, problem);
        return type;
    }
}
