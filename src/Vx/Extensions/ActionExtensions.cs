/*
 * Calls the handlers of a delegate separately, so that an exception from one is reported through
 * EngineLog and does not reach the caller. The overloads with arguments walk the invocation list
 * and wrap each handler in a parameterless lambda, which they pass to the plain Action overload,
 * where the only try block is.
 */
using Engine;

namespace VX.Common.Extensions;

/// <summary>Raises callbacks one by one: one that fails is logged, and the others still run.</summary>
public static class ActionExtensions
{
    public static void InvokeSafe(this Action? action)
    {
        foreach (var single in Delegate.EnumerateInvocationList(action))
        {
            try
            {
                // Handlers run synchronously in the order of the list; a null action enumerates as
                // an empty list, so nothing happens.
                single();
            }
            catch (Exception exception)
            {
                EngineLog.Report(exception);
            }
        }
    }

    public static void InvokeSafe<T>(this Action<T>? action, T value)
    {
        foreach (var single in Delegate.EnumerateInvocationList(action)) InvokeSafe(() => single(value));
    }

    public static void InvokeSafe<T1, T2>(this Action<T1, T2>? action, T1 t1, T2 t2)
    {
        foreach (var single in Delegate.EnumerateInvocationList(action)) InvokeSafe(() => single(t1, t2));
    }

    public static void InvokeSafe<T1, T2, T3>(this Action<T1, T2, T3>? action, T1 t1, T2 t2, T3 t3)
    {
        foreach (var single in Delegate.EnumerateInvocationList(action)) InvokeSafe(() => single(t1, t2, t3));
    }

    public static void InvokeSafe<T1, T2, T3, T4>(this Action<T1, T2, T3, T4>? action, T1 t1, T2 t2, T3 t3, T4 t4)
    {
        foreach (var single in Delegate.EnumerateInvocationList(action)) InvokeSafe(() => single(t1, t2, t3, t4));
    }

    /// <summary>
    /// The arguments are evaluated by the caller even when the condition is false.
    /// </summary>
    public static void InvokeSafeCondition<T>(this Action<T>? action, bool condition, T value)
    {
        if (condition) action.InvokeSafe(value);
    }
}
