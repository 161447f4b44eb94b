using MoonSharp.Interpreter;
using MoonSharp.Interpreter.Interop;
using Nexarch.Common;
using Nexarch.Domain.Model.Bundles;

namespace Nexarch.Lua;

/// <summary>Runs the formulas that catalog attributes hold as text.</summary>
public static class RunAsLuaScriptExtension
{
    /// <summary>
    /// Runs a formula with the named arguments; read the result as a truth value or as a number. Of an object among the arguments the
    /// formula sees the members of the interfaces that were exposed, and nothing else.
    /// </summary>
    public static DynValue RunAsLuaScript(this BundleValue value, IReadOnlyDictionary<string, object?> args) =>
        LuaScriptCache.Run(value, args);

    /// <summary>Lets formulas use the members of an interface. Call it once, before the first formula that gets such an object.</summary>
    public static void ExposeToLua<TInterface>()
        where TInterface : class
    {
        Ensure.That(typeof(TInterface).IsInterface, $"Formulas may only see interfaces, and {typeof(TInterface).Name} is none.");

        // Known one by one, the interpreter would look for a member in each of them, and in each under several spellings.
        var all = new StandardUserDataDescriptor(typeof(TInterface), InteropAccessMode.Default);
        foreach (var inherited in typeof(TInterface).GetInterfaces())
        {
            foreach (var (name, member) in new StandardUserDataDescriptor(inherited, InteropAccessMode.Default).Members)
                all.AddMember(name, member);
        }

        UserData.RegisterType(all);
    }
}

/// <summary>A formula ran for too long, or is too long to be read.</summary>
public sealed class LuaLimitException(string message) : NexarchException(message);
