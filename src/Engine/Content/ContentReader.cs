using System.Collections;
using System.Globalization;
using System.Numerics;

namespace Engine;

/// <summary>
/// Turns one content file into objects. All objects of the file exist before the first field is read, so that references may
/// point anywhere in it.
/// </summary>
public sealed class ContentReader
{
    private static readonly string[] ObjectKeys =
        ["id", "name", "active", "layer", "position", "rotation", "scale", "rect", "use", "overrides", "components", "children"];

    private static readonly string[] RectKeys =
        ["anchorMin", "anchorMax", "pivot", "position", "size", "margins", "rotation", "scale"];

    private readonly ContentLibrary _library;
    private readonly ContentLibrary.Entry _entry;
    private readonly string _key;
    private readonly Dictionary<string, SceneObject> _ids = new(StringComparer.Ordinal);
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
        var scene = new SceneAsset { Name = _entry.Name[(_entry.Name.LastIndexOf('/') + 1)..^ContentLibrary.SceneEnding.Length] };
        _entry.Value = scene;
        foreach (var (name, value) in root.Members)
        {
            if (name != "roots") Unknown(value, name, ["roots"]);
            else if (value.Kind != ContentKind.List) Report(value, $"\"roots\" is a list of objects, not {value}");
            else scene.Roots.AddRange(value.Items.Select(item => ReadObject(item, null, "")).OfType<SceneObject>());
        }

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

        var name = node["name"]?.Text ?? node["id"]?.Text ?? "";
        SceneObject made;
        if (node["use"] is { } use)
        {
            _place = parentPlace + name;
            if (Use(use) is not { } template) return null;
            made = Cloner.Clone(template, false);
            if (name.Length > 0) made.Name = name;
        }
        else
        {
            if (name.Length == 0) name = parent is null ? Path.GetFileNameWithoutExtension(_entry.Name) : "Object";
            made = SceneObject.CreateTemplate(name);
        }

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
                    foreach (var (path, changes) in value.Members)
                    {
                        _place = place;
                        _field = "overrides";
                        if (target.Transform.Find(path) is { } child) Fill(child.SceneObject, changes, $"{place}/{path}");
                        else Report(changes, $"there is no child \"{path}\"" + Spelling.Suggest(path, PathsBelow(target.Transform, "")));
                    }

                    break;
                default:
                    _field = "";
                    Unknown(value, name, ObjectKeys);
                    break;
            }
        }

        _field = "";
    }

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

    private void ReadFields(params IReadOnlyList<SceneObject> roots)
    {
        foreach (var (component, node, place) in _fields)
        {
            _place = place;
            _field = "";
            Component = component;
            ReadMembers(component, node);
        }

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

    /// <summary>Sets the members of a record or component that the text names.</summary>
    public void ReadMembers(object target, ContentNode node)
    {
        var type = AuthoredType.Of(target.GetType());
        foreach (var (name, value) in node.Members)
        {
            if (name == "type" && (target is EngineObject || type.Find(name) is null)) continue;
            if (type.Find(name) is not { } member)
            {
                Unknown(value, name, type.Members.Select(known => known.Name));
                continue;
            }

            Named(name, () =>
            {
                var old = AuthoredType.IsRecord(member.Type) || member.Type.IsAbstract ? member.Get(target) : null;
                if (TryRead(member.Type, value, old, out var read)) member.Set(target, read);
                if (member.Names is { } kind) NoteMentions(kind, value);
                return true;
            });
        }
    }

    private void NoteMentions(Named kind, ContentNode node)
    {
        foreach (var text in node.Kind == ContentKind.List ? node.Items : [node])
        {
            if (text is { Kind: ContentKind.Text, Text.Length: > 0 })
                _entry.Mentions.Add(new Mention(kind, text.Text, new ContentProblem(_entry.Name, text.Line, _place, _field, "")));
        }
    }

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

    private IReadOnlyList<ContentNode> ListOf(ContentNode node)
    {
        if (node.Kind != ContentKind.List) Report(node, $"wants a list, not {node}");
        return node.Items;
    }

    private Type? FindType(ContentNode name, Type wanted)
    {
        var type = _library.Types.Find(name.Text, wanted, out var problem);
        if (type is null) Report(name, problem);
        return type;
    }

    private bool TryRead(Type type, ContentNode node, object? old, out object? value)
    {
        value = null;
        type = Nullable.GetUnderlyingType(type) is { } inner && node.Kind != ContentKind.Null ? inner : type;
        if (node.Kind == ContentKind.Null)
        {
            if (!type.IsValueType || Nullable.GetUnderlyingType(type) is not null) return true;
            return Fail(node, type.Name);
        }

        if (type == typeof(ContentNode))
        {
            value = node;
            return true;
        }

        if (type == typeof(string)) return ReadText(node, out value);
        if (type == typeof(bool))
        {
            value = node.Text == "true";
            return node.Kind == ContentKind.Bool || Fail(node, "true or false");
        }

        if (type == typeof(char))
        {
            value = node.Text.Length == 1 ? node.Text[0] : null;
            return (node.Kind == ContentKind.Text && value is not null) || Fail(node, "one letter");
        }

        if (type.IsEnum) return ReadEnum(type, node, out value);
        if (type.IsPrimitive) return ReadNumber(type, node, out value);
        if (type == typeof(Color) && node.Kind == ContentKind.Text && !node.Text.StartsWith('#')) return ReadNamedColor(node, out value);
        if (ValueForms.TryRead(type, node, out value, out var wanted)) return wanted is null || Fail(node, wanted);
        if (typeof(EngineObject).IsAssignableFrom(type)) return ReadReference(type, node, out value);
        if (typeof(IReadsContent).IsAssignableFrom(type) && !type.IsAbstract)
        {
            var own = (IReadsContent)(old ?? Activator.CreateInstance(type, true)!);
            own.Read(node, this);
            value = own;
            return true;
        }

        if (type.IsArray) return ReadList(type.GetElementType()!, node, out value, type);
        if (typeof(IDictionary).IsAssignableFrom(type) && type.IsGenericType) return ReadDictionary(type, node, out value);
        if (ListElement(type) is { } element) return ReadList(element, node, out value, type);
        return ReadRecord(type, node, old, out value);
    }

    private bool Fail(ContentNode node, string wanted)
    {
        Report(node, $"wants {wanted}, not {node}");
        return false;
    }

    private bool ReadText(ContentNode node, out object? value)
    {
        value = node.Text;
        if (node.Kind != ContentKind.Text) return Fail(node, "a text");
        if (_library.LooksLikeAssetName(node.Text) && !_library.Has(node.Text))
            _entry.LooseNames.Add(new ContentProblem(_entry.Name, node.Line, _place, _field, $"there is no file \"{node.Text}\""));
        return true;
    }

    /// <summary>"lime", or "night 60%" with an alpha.</summary>
    private bool ReadNamedColor(ContentNode node, out object? value)
    {
        value = null;
        var name = node.Text;
        var alpha = 100f;
        if (name.EndsWith('%') && name.LastIndexOf(' ') is var space and > 0
            && float.TryParse(name.AsSpan(space + 1, name.Length - space - 2), CultureInfo.InvariantCulture, out alpha))
        {
            name = name[..space];
        }

        if (_library.Palette.TryGetValue(name, out var color))
        {
            value = color.WithAlpha(color.A * alpha / 100);
            return true;
        }

        Report(node, $"there is no colour \"{name}\"" + Spelling.Suggest(name, _library.Palette.Keys));
        return false;
    }

    private bool ReadEnum(Type type, ContentNode node, out object? value)
    {
        value = null;
        if (node.Kind == ContentKind.Number && long.TryParse(node.Text, CultureInfo.InvariantCulture, out var number))
        {
            value = Enum.ToObject(type, number);
            return true;
        }

        if (node.Kind == ContentKind.Text && !char.IsAsciiDigit(node.Text.FirstOrDefault('0'))
            && Enum.TryParse(type, node.Text, true, out value))
        {
            return true;
        }
        Report(node, $"{type.Name} has no {node}" + Spelling.Suggest(node.Text, Enum.GetNames(type)));
        return false;
    }

    private bool ReadNumber(Type type, ContentNode node, out object? value)
    {
        value = null;
        var isWhole = type != typeof(float) && type != typeof(double);
        if (node.Kind != ContentKind.Number) return Fail(node, isWhole ? "a whole number" : "a number");
        try
        {
            value = isWhole
                ? Convert.ChangeType(decimal.Parse(node.Text, NumberStyles.Float, CultureInfo.InvariantCulture) is var exact
                    && exact == decimal.Truncate(exact)
                    ? exact : throw new FormatException(), type, CultureInfo.InvariantCulture)
                : Convert.ChangeType(
                    double.Parse(node.Text, NumberStyles.Float, CultureInfo.InvariantCulture), type, CultureInfo.InvariantCulture);
            return true;
        }
        catch (Exception mistake) when (mistake is FormatException or OverflowException)
        {
            return Fail(node, mistake is OverflowException ? $"a number that fits {type.Name}" : "a whole number");
        }
    }

    private bool ReadReference(Type type, ContentNode node, out object? value)
    {
        value = null;
        if (node.Kind == ContentKind.Object && typeof(Asset).IsAssignableFrom(type))
        {
            if (RecordType(type, node) is not { } assetType) return false;
            var asset = (Asset)Activator.CreateInstance(assetType, true)!;
            ReadMembers(asset, node);
            asset.FinishLoading();
            value = asset;
            return true;
        }

        if (node.Kind != ContentKind.Text) return Fail(node, "\"#id\" or a file name");
        if (node.Text.StartsWith('#')) return ReadId(type, node, out value);
        value = _library.Resolve(node.Text, type, _entry, out var problem);
        if (problem.Length > 0) Report(node, problem);
        return value is not null;
    }

    /// <summary>"#id" or "#id/child/path"; for a component field, the component of that class on the object.</summary>
    private bool ReadId(Type type, ContentNode node, out object? value)
    {
        value = null;
        var slash = node.Text.IndexOf('/');
        var id = slash < 0 ? node.Text[1..] : node.Text[1..slash];
        if (!_ids.TryGetValue(id, out var target))
        {
            Report(node, $"no object of this file has the id \"{id}\"" + Spelling.Suggest(id, _ids.Keys));
            return false;
        }

        if (slash >= 0)
        {
            var path = node.Text[(slash + 1)..];
            if (target.Transform.Find(path) is not { } child)
            {
                Report(node, $"\"{target.Name}\" has no child \"{path}\"" + Spelling.Suggest(path, PathsBelow(target.Transform, "")));
                return false;
            }

            target = child.SceneObject;
        }

        value = type.IsInstanceOfType(target) ? target : target.GetComponent(type);
        if (value is not null) return true;
        Report(node, $"\"{target.Name}\" has no component {type.Name}");
        return false;
    }

    private static Type? ListElement(Type type)
    {
        if (type.IsInterface && type.IsGenericType && typeof(IEnumerable).IsAssignableFrom(type)) return type.GetGenericArguments()[0];
        if (!typeof(IList).IsAssignableFrom(type)) return null;
        for (var at = type; at is not null; at = at.BaseType)
        {
            if (at.IsGenericType && at.GetGenericTypeDefinition() == typeof(List<>)) return at.GetGenericArguments()[0];
        }

        return null;
    }

    private bool ReadList(Type element, ContentNode node, out object? value, Type type)
    {
        value = null;
        if (node.Kind != ContentKind.List) return Fail(node, "a list");
        var items = Array.CreateInstance(element, node.Items.Count);
        for (var index = 0; index < items.Length; index++)
        {
            var at = index;
            Named($"[{index}]", () =>
            {
                if (TryRead(element, node.Items[at], null, out var item)) items.SetValue(item, at);
                return true;
            });
        }

        if (type.IsArray || type.IsInterface)
        {
            value = items;
            return true;
        }

        var list = (IList)Activator.CreateInstance(type, true)!;
        foreach (var item in items) list.Add(item);
        value = list;
        return true;
    }

    private bool ReadDictionary(Type type, ContentNode node, out object? value)
    {
        value = null;
        if (node.Kind != ContentKind.Object) return Fail(node, "an object");
        var (keyType, valueType) = (type.GetGenericArguments()[0], type.GetGenericArguments()[1]);
        var dictionary = (IDictionary)Activator.CreateInstance(type)!;
        foreach (var (name, member) in node.Members)
        {
            Named($"[{name}]", () =>
            {
                object? key = name;
                if (keyType != typeof(string)
                    && !(keyType.IsEnum ? Enum.TryParse(keyType, name, true, out key) : TryKey(keyType, name, out key)))
                {
                    return Fail(member, $"names that are {keyType.Name}");
                }
                if (TryRead(valueType, member, null, out var read)) dictionary[key!] = read;
                return true;
            });
        }

        value = dictionary;
        return true;

        static bool TryKey(Type keyType, string name, out object? key)
        {
            try
            {
                key = Convert.ChangeType(name, keyType, CultureInfo.InvariantCulture);
                return true;
            }
            catch (Exception mistake) when (mistake is FormatException or OverflowException or InvalidCastException)
            {
                key = null;
                return false;
            }
        }
    }

    private bool ReadRecord(Type type, ContentNode node, object? old, out object? value)
    {
        value = null;
        // An interface can be met by a component as well as by a record.
        if (node.Kind == ContentKind.Text && type.IsInterface)
            return node.Text.StartsWith('#') ? ReadId(type, node, out value) : ReadReference(type, node, out value);
        if (node.Kind != ContentKind.Object) return Fail(node, $"an object of {type.Name}");
        if (RecordType(type, node) is not { } recordType) return false;
        var record = old?.GetType() == recordType ? old : Activator.CreateInstance(recordType, true)!;
        ReadMembers(record, node);
        value = record;
        return true;
    }

    private Type? RecordType(Type declared, ContentNode node)
    {
        var isOwnField = !declared.IsAbstract && !typeof(Asset).IsAssignableFrom(declared)
            && AuthoredType.Of(declared).Find("type") is not null;
        if (!isOwnField && node["type"] is { Kind: ContentKind.Text } name) return FindType(name, declared);
        if (!declared.IsAbstract) return declared;
        Report(node,
            $"names its class: \"type\", one of {string.Join(", ", _library.Types.All.Where(declared.IsAssignableFrom).Select(type => type.Name))}");
        return null;
    }
}
