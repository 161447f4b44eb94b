/*
 * Clones a tree of scene objects in two passes. Clone first has CopyTree create the objects and
 * components and enter each original with its copy in one dictionary. CopyMembers then fills the
 * components, while CopyValue looks references up in that dictionary. The order matters, because a
 * component may refer to one that the walk creates only later. Step.Loaded runs last, when the
 * values are in place.
 */
using System.Collections;
using System.Collections.Concurrent;

namespace Engine;

/// <summary>Copies a tree of objects with their authored values; references inside the tree point into the copy.</summary>
internal static class Cloner
{
    /// <summary>
    /// Remembers for structure types whether their fields are free of references, so that
    /// reflection need not look through the fields again for each value.
    /// </summary>
    private static readonly ConcurrentDictionary<Type, bool> PlainTypes = new();

    public static SceneObject Clone(SceneObject original, bool isComplete = true)
    {
        var copies = new Dictionary<EngineObject, EngineObject>();
        var copy = CopyTree(original, copies);
        foreach (var (source, target) in copies)
        {
            // Transforms are left out here because CopyTree has carried their placement over
            // already.
            if (source is Component component and not Engine.Transform) CopyMembers(component, target, copies);
        }

        // Without this step the caller gets components that have their values but have not run
        // Step.Loaded.
        if (!isComplete) return copy;
        foreach (var target in copies.Values)
        {
            if (target is Component component) component.Run(Step.Loaded);
        }

        return copy;
    }

    private static SceneObject CopyTree(SceneObject original, Dictionary<EngineObject, EngineObject> copies)
    {
        var copy = SceneObject.CreateClone(original);
        copies.Add(original, copy);
        foreach (var component in original.Components)
        {
            if (component is Transform)
            {
                // Attached before copy.Transform is read below, so that the placement and the
                // dictionary entry go to the transform that the copy has from then on.
                if (component is RectTransform) copy.Attach(new RectTransform());
                copy.Transform.CopyPlacement((Transform)component);
                copies.Add(component, copy.Transform);
                continue;
            }

            var twin = (Component)Activator.CreateInstance(component.GetType())!;
            copy.Attach(twin);
            copies.Add(component, twin);
        }

        foreach (var child in original.Transform.Children) CopyTree(child.SceneObject, copies).Transform.SetParent(copy.Transform, false);
        return copy;
    }

    private static void CopyMembers(object source, object target, Dictionary<EngineObject, EngineObject> copies)
    {
        foreach (var member in AuthoredType.Of(source.GetType()).Members) member.Set(target, CopyValue(member.Get(source), copies));
    }

    private static object? CopyValue(object? value, Dictionary<EngineObject, EngineObject> copies)
    {
        switch (value)
        {
            case null or string:
                return value;
            case EngineObject reference:
                // A reference into the tree becomes its twin; one to anything outside is not in
                // the dictionary and stays shared with the original.
                return copies.GetValueOrDefault(reference, reference);
            case Array array:
                var newArray = (Array)array.Clone();
                // The shallow clone is enough for plain elements, and the loop below, with its
                // single index, can only serve arrays of one dimension.
                if (IsPlain(array.GetType().GetElementType()!) || array.Rank != 1) return newArray;
                for (var index = 0; index < array.Length; index++) newArray.SetValue(CopyValue(array.GetValue(index), copies), index);
                return newArray;
            case IList list:
                var newList = (IList)Activator.CreateInstance(list.GetType())!;
                foreach (var element in list) newList.Add(CopyValue(element, copies));
                return newList;
            case IDictionary dictionary:
                var newDictionary = (IDictionary)Activator.CreateInstance(dictionary.GetType())!;
                // Keys are taken over as they are; only the values are copied in depth.
                foreach (DictionaryEntry entry in dictionary) newDictionary.Add(entry.Key, CopyValue(entry.Value, copies));
                return newDictionary;
        }

        var type = value.GetType();
        if (IsPlain(type) || !AuthoredType.IsRecord(type)) return value;
        // A structure is a box of its own already, and may hold more than its authored members.
        var record = type.IsValueType ? value : Activator.CreateInstance(type, true)!;
        // For a structure, source and target are the same box, so each member is read, copied and
        // written back in place. A new class instance keeps its constructor's values in members
        // that are not authored.
        CopyMembers(value, record, copies);
        return record;
    }

    /// <summary>A value without references, which is its own copy.</summary>
    private static bool IsPlain(Type type) => type.IsPrimitive || type.IsEnum || type == typeof(string)
        || (type.IsValueType && PlainTypes.GetOrAdd(type, static key =>
            key.GetFields(System.Reflection.BindingFlags.Instance | System.Reflection.BindingFlags.Public
                | System.Reflection.BindingFlags.NonPublic)
                .All(field => field.FieldType.IsPrimitive || field.FieldType.IsEnum || field.FieldType == typeof(string)
                    || (field.FieldType.IsValueType && field.FieldType != key && IsPlain(field.FieldType)))));
}
