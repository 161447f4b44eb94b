/*
 * Holds the contracts for work done on one projectile at a time, over one to four components or
 * with a list as the last one, and the loops that drive them. `Include` tells a query which types
 * a rule needs, and `Apply` later walks the query's rows and calls `Process` once for each. The
 * compensation base classes show the order: `InitQuery` calls `Include` once during `Init`, then
 * each `Execute` updates the query before `OnExecute` calls `Apply`. Nothing is stored here
 * between calls; the query carries the state, and the rule's type arguments keep both halves on
 * the same components.
 */
using Tharn.Common.Projectiles.Ecs;

namespace Tharn.Common.Projectiles;

/// <summary>What a system does with each projectile that has the component; the reference leads into the table.</summary>
public interface IRule<T1>
    where T1 : struct, IComponentData
{
    /// <remarks>
    /// May write the components, delete them, destroy the entity and add other components, but none of a type that the system's query
    /// includes: that would move the rows that are being handed out.
    /// </remarks>
    void Process(Ecs.Entity entity, ref T1 component);
}

/// <inheritdoc cref="IRule{T1}"/>
public interface IRule<T1, T2>
    where T1 : struct, IComponentData
    where T2 : struct, IComponentData
{
    /// <inheritdoc cref="IRule{T1}.Process"/>
    void Process(Ecs.Entity entity, ref T1 component1, ref T2 component2);
}

/// <inheritdoc cref="IRule{T1}"/>
public interface IRule<T1, T2, T3>
    where T1 : struct, IComponentData
    where T2 : struct, IComponentData
    where T3 : struct, IComponentData
{
    /// <inheritdoc cref="IRule{T1}.Process"/>
    void Process(Ecs.Entity entity, ref T1 component1, ref T2 component2, ref T3 component3);
}

/// <inheritdoc cref="IRule{T1}"/>
public interface IRule<T1, T2, T3, T4>
    where T1 : struct, IComponentData
    where T2 : struct, IComponentData
    where T3 : struct, IComponentData
    where T4 : struct, IComponentData
{
    /// <inheritdoc cref="IRule{T1}.Process"/>
    void Process(Ecs.Entity entity, ref T1 component1, ref T2 component2, ref T3 component3, ref T4 component4);
}

/// <summary>A rule that also gets the projectile's list of a list component.</summary>
public interface IListRule<T1, T2>
    where T1 : struct, IComponentData
    where T2 : struct, IComponentListData
{
    /// <inheritdoc cref="IRule{T1}.Process"/>
    void Process(Ecs.Entity entity, ref T1 component1, List<T2> list2);
}

/// <inheritdoc cref="IListRule{T1, T2}"/>
public interface IListRule<T1, T2, T3>
    where T1 : struct, IComponentData
    where T2 : struct, IComponentData
    where T3 : struct, IComponentListData
{
    /// <inheritdoc cref="IRule{T1}.Process"/>
    void Process(Ecs.Entity entity, ref T1 component1, ref T2 component2, List<T3> list3);
}

/// <summary>
/// The one way in which every system visits its projectiles, whatever its stage: ask the query for the components of the rule, then
/// apply the rule entity by entity, ascending. Nothing is looked up for a single entity.
/// </summary>
internal static class Passes
{
    /// <summary>
    /// The rule itself is not read, hence the discard; it is there so that the compiler infers the
    /// component types from the interface that the caller implements. A system can thus write
    /// `this.Include(query)` without naming them. A class that implemented two of these interfaces
    /// would make that call ambiguous.
    /// </summary>
    public static void Include<T1>(this IRule<T1> _, IEntityQuery query)
        where T1 : struct, IComponentData =>
        query.Include<T1>();

    public static void Include<T1, T2>(this IRule<T1, T2> _, IEntityQuery query)
        where T1 : struct, IComponentData
        where T2 : struct, IComponentData
    {
        query.Include<T1>();
        query.Include<T2>();
    }

    /// <summary>
    /// Adds to whatever the query already holds. On the server the compensation base has included
    /// `ProjectileCompensationTag` before this runs, so the query can be narrower than the rule's
    /// own types suggest.
    /// </summary>
    public static void Include<T1, T2, T3>(this IRule<T1, T2, T3> _, IEntityQuery query)
        where T1 : struct, IComponentData
        where T2 : struct, IComponentData
        where T3 : struct, IComponentData
    {
        query.Include<T1>();
        query.Include<T2>();
        query.Include<T3>();
    }

    /// <summary>
    /// The types named here have to stay the same as those that the `Apply` with four components
    /// fetches.
    /// </summary>
    public static void Include<T1, T2, T3, T4>(this IRule<T1, T2, T3, T4> _, IEntityQuery query)
        where T1 : struct, IComponentData
        where T2 : struct, IComponentData
        where T3 : struct, IComponentData
        where T4 : struct, IComponentData
    {
        query.Include<T1>();
        query.Include<T2>();
        query.Include<T3>();
        query.Include<T4>();
    }

    public static void Include<T1, T2>(this IListRule<T1, T2> _, IEntityQuery query)
        where T1 : struct, IComponentData
        where T2 : struct, IComponentListData
    {
        query.Include<T1>();
        // The list type goes through `IncludeList` because it is an `IComponentListData`, not an
        // `IComponentData`.
        query.IncludeList<T2>();
    }

    public static void Include<T1, T2, T3>(this IListRule<T1, T2, T3> _, IEntityQuery query)
        where T1 : struct, IComponentData
        where T2 : struct, IComponentData
        where T3 : struct, IComponentListData
    {
        query.Include<T1>();
        query.Include<T2>();
        query.IncludeList<T3>();
    }

    /// <summary>
    /// Works on the rows that the query holds at the time of the call, so the query must be updated
    /// first, as `Execute` does. With no matching projectile the loop body does not run.
    /// </summary>
    public static void Apply<T1>(this IRule<T1> rule, IEntityQuery query)
        where T1 : struct, IComponentData
    {
        var entities = query.GetEntities();
        var first = query.GetComponents<T1>();
        // Passing `ref first[i]` hands over the element itself, so what the rule writes stays
        // after the call without being copied back.
        for (var i = 0; i < entities.Count; i++) rule.Process(entities[i], ref first[i]);
    }

    public static void Apply<T1, T2>(this IRule<T1, T2> rule, IEntityQuery query)
        where T1 : struct, IComponentData
        where T2 : struct, IComponentData
    {
        var entities = query.GetEntities();
        var first = query.GetComponents<T1>();
        var second = query.GetComponents<T2>();
        // The index ties the columns together: with three matches, the turn with `i` = 1 passes
        // `entities[1]`, `first[1]` and `second[1]`, all of one projectile.
        for (var i = 0; i < entities.Count; i++) rule.Process(entities[i], ref first[i], ref second[i]);
    }

    public static void Apply<T1, T2, T3>(this IRule<T1, T2, T3> rule, IEntityQuery query)
        where T1 : struct, IComponentData
        where T2 : struct, IComponentData
        where T3 : struct, IComponentData
    {
        // The columns are fetched once, ahead of the loop, and not again between rows; this is why
        // a rule must not add components of the included types while it runs.
        var entities = query.GetEntities();
        var first = query.GetComponents<T1>();
        var second = query.GetComponents<T2>();
        var third = query.GetComponents<T3>();
        for (var i = 0; i < entities.Count; i++) rule.Process(entities[i], ref first[i], ref second[i], ref third[i]);
    }

    public static void Apply<T1, T2, T3, T4>(this IRule<T1, T2, T3, T4> rule, IEntityQuery query)
        where T1 : struct, IComponentData
        where T2 : struct, IComponentData
        where T3 : struct, IComponentData
        where T4 : struct, IComponentData
    {
        var entities = query.GetEntities();
        var first = query.GetComponents<T1>();
        var second = query.GetComponents<T2>();
        var third = query.GetComponents<T3>();
        var fourth = query.GetComponents<T4>();
        for (var i = 0; i < entities.Count; i++) rule.Process(entities[i], ref first[i], ref second[i], ref third[i], ref fourth[i]);
    }

    public static void Apply<T1, T2>(this IListRule<T1, T2> rule, IEntityQuery query)
        where T1 : struct, IComponentData
        where T2 : struct, IComponentListData
    {
        var entities = query.GetEntities();
        var first = query.GetComponents<T1>();
        var lists = query.GetComponentLists<T2>();
        // The list is passed without `ref`: a rule can add, change or remove its items, but cannot
        // put another list in its place.
        for (var i = 0; i < entities.Count; i++) rule.Process(entities[i], ref first[i], lists[i]);
    }

    public static void Apply<T1, T2, T3>(this IListRule<T1, T2, T3> rule, IEntityQuery query)
        where T1 : struct, IComponentData
        where T2 : struct, IComponentData
        where T3 : struct, IComponentListData
    {
        var entities = query.GetEntities();
        var first = query.GetComponents<T1>();
        var second = query.GetComponents<T2>();
        var lists = query.GetComponentLists<T3>();
        // Components come by reference and the list as an object, in the order of the type
        // arguments, so the list type has to be the last one.
        for (var i = 0; i < entities.Count; i++) rule.Process(entities[i], ref first[i], ref second[i], lists[i]);
    }
}
