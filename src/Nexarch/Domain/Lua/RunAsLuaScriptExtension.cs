using MoonSharp.Interpreter;
using MoonSharp.Interpreter.Interop;
using MoonSharp.Interpreter.Interop.BasicDescriptors;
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

        foreach (var overloaded in all.Members.Select(member => member.Value).OfType<OverloadedMethodMemberDescriptor>().ToList())
        {
            all.RemoveMember(overloaded.Name);
            all.AddMember(overloaded.Name, new OneForEachThread(overloaded));
        }

        UserData.RegisterType(all);
    }

    /// <summary>
    /// The interpreter remembers which overload the last arguments chose, and lets threads read that while another one writes it. If they
    /// shared it, players would get each other's overload for as long as the process lives.
    /// </summary>
    private sealed class OneForEachThread(OverloadedMethodMemberDescriptor member) : IMemberDescriptor
    {
        private readonly ThreadLocal<IMemberDescriptor> _own = new(() =>
            new StandardUserDataDescriptor(member.DeclaringType, InteropAccessMode.Default).FindMember(member.Name));

        public bool IsStatic => member.IsStatic;

        public string Name => member.Name;

        public MemberDescriptorAccess MemberAccess => member.MemberAccess;

        public DynValue GetValue(Script script, object obj) => _own.Value!.GetValue(script, obj);

        public void SetValue(Script script, object obj, DynValue value) => member.SetValue(script, obj, value);
    }
}

/// <summary>A formula ran for too long, or is too long to be read.</summary>
public sealed class LuaLimitException(string message) : NexarchException(message);
