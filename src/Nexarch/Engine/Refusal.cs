using System.Collections.Concurrent;
using System.Reflection;
using Nexarch.Common;
using Nexarch.Domain.Model.Purchases;
using Nexarch.Domain.Model.Schedule;
using Nexarch.Persistence;

namespace Nexarch.Sandbox;

/// <summary>Tells what the rules forbid, which is everyday business, from what went wrong.</summary>
/// <remarks>
/// Both throw the same exceptions. While a player's order is carried out they are the rules' answer to it. While he is loaded or brought up
/// to date nobody has asked for anything: something is broken.
/// </remarks>
public static class Refusal
{
    private const string Answer = "Nexarch.Refusal";

    private static readonly ConcurrentDictionary<Assembly, bool> Games = [];

    public static bool Is(Exception error) => IsOfRules(error) && error.Data[Answer] is not false;

    /// <summary>Does what was asked for. What it throws is the answer.</summary>
    internal static void Obey(Action order)
    {
        try
        {
            order();
        }
        catch (Exception error) when (IsOfRules(error))
        {
            error.Data[Answer] = true;
            throw;
        }
    }

    /// <summary>An operation has failed: what was no answer until now is an accident.</summary>
    internal static void Judge(Exception error)
    {
        if (IsOfRules(error))
            error.Data[Answer] ??= error is PlayerNotFoundException or OptimisticLockException or TaskNotFoundException;
    }

    private static bool IsOfRules(Exception error) =>
        error is NexarchException or PurchaseVerificationException or UnmetConditionException
        || (error is ArgumentException && IsOfGame(error.TargetSite?.Module.Assembly));

    /// <summary>
    /// Rules refuse a wrong argument, and so do .NET and whatever else the game stands on; but from those it is a fault of ours. Only what
    /// is written for this framework can hold rules.
    /// </summary>
    private static bool IsOfGame(Assembly? thrower) => thrower is not null && Games.GetOrAdd(thrower, static assembly =>
    {
        var framework = typeof(Refusal).Assembly;
        return assembly == framework || assembly.GetReferencedAssemblies().Any(known => known.Name == framework.GetName().Name);
    });
}
