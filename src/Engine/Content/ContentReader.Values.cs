/*
 * Turns one value of a content file into an object of the type that a field declares. ReadMembers
 * matches the names in the text with the members of an object and gives each value to TryRead,
 * which picks a reader by type and by the kind of the node. Lists, dictionaries and records come
 * back to TryRead or ReadMembers for what they hold. False from a reader means that its value must
 * not be used; true with null is a real null. Ids must be gathered before components are filled.
 */
using System.Collections;
using System.Globalization;

namespace Engine;

// What stands in the fields: a value for each type that a class may ask for.
public sealed partial class ContentReader
{
    /// <summary>Sets the members of a record or component that the text names.</summary>
    public void ReadMembers(object target, ContentNode node)
    {
        var type = AuthoredType.Of(target.GetType());
        foreach (var (name, value) in node.Members)
        {
            // On engine objects "type" has named the class already and is no field. Elsewhere it
            // is passed over only if the class has no member of that name.
            if (name == "type" && (target is EngineObject || type.Find(name) is null)) continue;
            if (type.Find(name) is not { } member)
            {
                Unknown(value, name, type.Members.Select(known => known.Name));
                continue;
            }

            Named(name, () =>
            {
                // Records and abstract members hand over their present value, so ReadRecord can
                // change it in place: with { "speed": 5 } the other fields keep what they had.
                // Other types get null here and are replaced whole.
                var old = AuthoredType.IsRecord(member.Type) || member.Type.IsAbstract ? member.Get(target) : null;
                // A value that doesn't fit leaves the member as it was. The result is set even
                // when it is the old object, because a value type arrives as a boxed copy.
                if (TryRead(member.Type, value, old, out var read)) member.Set(target, read);
                if (member.Names is { } kind) NoteMentions(kind, value);
                return true;
            });
        }
    }

    /// <summary>
    /// Takes one text or a list of them. The ContentProblem has no message: it only carries the
    /// place, field and line of the mention.
    /// </summary>
    private void NoteMentions(Named kind, ContentNode node)
    {
        foreach (var text in node.Kind == ContentKind.List ? node.Items : [node])
        {
            if (text is { Kind: ContentKind.Text, Text.Length: > 0 })
                _entry.Mentions.Add(new Mention(kind, text.Text, new ContentProblem(_entry.Name, text.Line, _place, _field, "")));
        }
    }

    private bool TryRead(Type type, ContentNode node, object? old, out object? value)
    {
        value = null;
        // int? becomes int for a real value but stays int? for a null, since the next test needs
        // to see that null is allowed. So null gives true with a null value for int? and a mistake
        // for int.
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
        // bool and char are primitive as well, so they have to be dealt with before this line.
        if (type.IsPrimitive) return ReadNumber(type, node, out value);
        if (type == typeof(Color) && node.Kind == ContentKind.Text && !node.Text.StartsWith('#')) return ReadNamedColor(node, out value);
        // True says that ValueForms is in charge of the type, not that the text was good: if it
        // wasn't, wanted holds what was expected.
        if (ValueForms.TryRead(type, node, out value, out var wanted)) return wanted is null || Fail(node, wanted);
        if (typeof(EngineObject).IsAssignableFrom(type)) return ReadReference(type, node, out value);
        if (typeof(IReadsContent).IsAssignableFrom(type) && !type.IsAbstract)
        {
            // An old value, where the caller gave one, is read into again. Mistakes inside are up
            // to Read to report: the answer here is true regardless.
            var own = (IReadsContent)(old ?? Activator.CreateInstance(type, true)!);
            own.Read(node, this);
            value = own;
            return true;
        }

        if (type.IsArray) return ReadList(type.GetElementType()!, node, out value, type);
        if (typeof(IDictionary).IsAssignableFrom(type) && type.IsGenericType) return ReadDictionary(type, node, out value);
        // Arrays are dealt with first, because they are an IList without a List among their base
        // classes and ListElement would give null for them.
        if (ListElement(type) is { } element) return ReadList(element, node, out value, type);
        return ReadRecord(type, node, old, out value);
    }

    private bool Fail(ContentNode node, string wanted)
    {
        Report(node, $"wants {wanted}, not {node}");
        return false;
    }

    /// <summary>
    /// A text that looks like a file name but has no file is still a valid text: it goes to
    /// LooseNames instead of Problems, and the read succeeds.
    /// </summary>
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
        // "night 60%" has 9 characters and its last space at 5, so the span starts at 6, is 9 - 5
        // - 2 = 2 long and gives 60. Without a space, or with one only at the start, the whole
        // text is the name.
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
        // Numbers are taken without asking whether a member has them, so combined flags can be
        // written as one number.
        if (node.Kind == ContentKind.Number && long.TryParse(node.Text, CultureInfo.InvariantCulture, out var number))
        {
            value = Enum.ToObject(type, number);
            return true;
        }

        // Upper and lower case are alike. Enum.TryParse would also take digits in quotes, hence
        // the test of the first character; an empty text yields '0' there and is refused too.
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
            // As decimals even the longest whole numbers are exact.
            object number = isWhole
                ? decimal.Parse(node.Text, NumberStyles.Float, CultureInfo.InvariantCulture)
                : double.Parse(node.Text, NumberStyles.Float, CultureInfo.InvariantCulture);
            // Must come before ChangeType, which would round 2.5 to 2 without a word. 3.0 and 1e3
            // pass, as 3 and 1000.
            if (number is decimal exact && exact != decimal.Truncate(exact)) return Fail(node, "a whole number");
            value = Convert.ChangeType(number, type, CultureInfo.InvariantCulture);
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
        // "#door/handle/knob" has its first slash at 5: the id is "door" and the path
        // "handle/knob".
        var slash = node.Text.IndexOf('/');
        var id = slash < 0 ? node.Text[1..] : node.Text[1..slash];
        // Holds the ids written in this file, not those inside templates it uses. A data asset
        // gathers none, so there "#id" isn't found.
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
                // An item that doesn't fit leaves the default of its type in its slot, so the
                // length and the places of the others stay as written.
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

                // The indexer replaces where Add would throw: "Red" and "red" are the same enum
                // key, and the later one wins.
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
        // Reused only if its class is exactly the one the text asks for; otherwise a new record
        // starts from its defaults and nothing is carried over.
        var record = old?.GetType() == recordType ? old : Activator.CreateInstance(recordType, true)!;
        ReadMembers(record, node);
        value = record;
        return true;
    }

    private Type? RecordType(Type declared, ContentNode node)
    {
        // "type" is an ordinary field where a concrete class other than an asset has a member of
        // that name. Otherwise it names the class, which may be derived from the declared one.
        var isOwnField = !declared.IsAbstract && !typeof(Asset).IsAssignableFrom(declared)
            && AuthoredType.Of(declared).Find("type") is not null;
        if (!isOwnField && node["type"] is { Kind: ContentKind.Text } name) return FindType(name, declared);
        if (!declared.IsAbstract) return declared;
        Report(node,
            $"names its class: \"type\", one of {string.Join(", ", _library.Types.All.Where(declared.IsAssignableFrom).Select(type => type.Name))}");
        return null;
    }
}
