using System.Runtime.ExceptionServices;
using System.Text;
using MoonSharp.Interpreter;
using Nexarch.Common;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Experiments;

namespace Nexarch.Lua;

/// <summary>An interpreter with the formulas that it has compiled, for one run at a time.</summary>
/// <remarks>
/// Formulas are data, and data may be hostile. Each gets only what calculations and conditions need, in tables of its own, so that it
/// can spoil nothing for the next one. The interpreter stops a formula after a number of instructions by suspending its coroutine. It
/// can't do so inside a library function that calls back into the formula (sorting, replacing in texts, protected calls, coroutines),
/// nor end a library function that works for long by itself (text patterns, repeating a text); so no such function is offered.
/// </remarks>
internal sealed class LuaScriptCacheEntry
{
    /// <summary>
    /// Enough for any formula. Joining texts makes an instruction dear: ten times as many could hold a thread for a minute.
    /// </summary>
    public const int InstructionLimit = 10_000;
    public const int LengthLimit = 10_000;

    private const CoreModules Modules = CoreModules.Preset_HardSandbox & ~(CoreModules.String | CoreModules.Table);

    // Known to everybody who knows the language, so that a plain "attempt to call a nil value" would puzzle them.
    private static readonly HashSet<string> Withheld =
    [
        "collectgarbage", "coroutine", "debug", "dofile", "dynamic", "getmetatable", "io", "json", "load", "loadfile", "os", "pcall",
        "print", "rawequal", "rawget", "rawlen", "rawset", "require", "setmetatable", "string", "table", "unpack", "xpcall",
    ];

    // The interpreter's parser calls itself for every nested bracket. This is enough for a formula that consists of nothing else.
    private const int ParserStackSize = 64 * 1024 * 1024;

    private readonly Script _lua = new(CoreModules.None);
    private readonly Dictionary<string, List<Chunk>> _scripts = new(StringComparer.Ordinal);
    private readonly Table _withheld;
    private readonly DynValue _loop;
    private Coroutine? _runner;
    private (object? Host, DynValue? Value) _lastArgument;

    public LuaScriptCacheEntry()
    {
        var globals = new Table(_lua);
        globals.RegisterCoreModules(CoreModules.Coroutine);
        _withheld = new Table(_lua)
        {
            ["__index"] = DynValue.NewCallback((_, arguments) => Withheld.Contains(arguments[1].CastToString() ?? "")
                ? throw new ScriptRuntimeException($"Formulas can't use '{arguments[1].CastToString()}'.")
                : DynValue.Nil),
        };
        _loop = _lua.DoString("local yield = coroutine.yield\nreturn function(f) while true do f = yield(f()) end end", globals);
    }

    public DynValue Run(string script, IReadOnlyDictionary<string, object?> args)
    {
        var chunk = FindChunk(script, args) ?? ParseScriptBody(script, args);
        for (var i = 0; i < chunk.ArgumentNames.Length; i++) chunk.Globals.Set(chunk.GlobalNames[i], Convert(args[chunk.ArgumentNames[i]]));

        // A new coroutine is slow to make, so one serves all runs. It is not put back when a run fails, since it is dead then.
        var runner = _runner ?? CreateRunner();
        _runner = null;
        var result = runner.Resume(chunk.Function);
        if (runner.State == CoroutineState.ForceSuspended)
            throw new LuaLimitException($"The formula was stopped after {InstructionLimit} instructions: {script}");

        _runner = runner;
        return result;
    }

    /// <summary>Many formulas in a row get the same object, and it takes long to find out what they may see of it.</summary>
    private DynValue Convert(object? value)
    {
        if (value is not null && ReferenceEquals(value, _lastArgument.Host)) return _lastArgument.Value!;

        var converted = DynValue.FromObject(_lua, ConvertToLuaType(value));
        if (converted.Type == DataType.UserData) _lastArgument = (value, converted);

        return converted;
    }

    private static object? ConvertToLuaType(object? value) => value switch
    {
        BundleValue held => held.AsObject(),
        ExperimentGroup group => group.ToString(),
        Option<ExperimentGroup> group => group.IsExists ? group.Value.ToString() : null,
        _ => value,
    };

    private Coroutine CreateRunner()
    {
        var runner = _lua.CreateCoroutine(_loop).Coroutine;
        runner.AutoYieldCounter = InstructionLimit;
        return runner;
    }

    /// <summary>The same formula with other argument names is another chunk; the order of the names does not count.</summary>
    private Chunk? FindChunk(string script, IReadOnlyDictionary<string, object?> args)
    {
        if (_scripts.TryGetValue(script, out var chunks))
        {
            foreach (var chunk in chunks)
            {
                if (chunk.Takes(args)) return chunk;
            }
        }

        return null;
    }

    private Chunk ParseScriptBody(string script, IReadOnlyDictionary<string, object?> args)
    {
        if (script.Length > LengthLimit)
            throw new LuaLimitException($"A formula can have {LengthLimit} characters, and this one has {script.Length}.");

        string[] names = [.. args.Keys];
        var globals = new Table(_lua);
        globals.RegisterCoreModules(Modules);
        globals.Remove("print");
        globals.Remove("collectgarbage");
        globals.MetaTable = _withheld;
        var chunk = new Chunk(names, globals, Load(Wrap(script, names), globals));
        if (!_scripts.TryGetValue(script, out var chunks)) _scripts.Add(script, chunks = []);

        chunks.Add(chunk);
        return chunk;
    }

    private static string GlobalName(string argument) => "p__" + argument;

    /// <summary>Puts the formula's arguments before it. A single line needs no "return".</summary>
    private static string Wrap(string script, string[] names)
    {
        var lines = script.Split('\n');
        var text = new StringBuilder();
        if (names.Length > 0) text.Append($"local {string.Join(", ", names)} = {string.Join(", ", names.Select(GlobalName))};");

        text.Append('\n');
        if (lines.Length == 1 && !script.TrimStart().StartsWith("return ", StringComparison.Ordinal)) text.Append("return ");

        foreach (var line in lines) text.Append(line.TrimEnd()).Append('\n');

        return text.ToString();
    }

    private DynValue Load(string text, Table globals)
    {
        DynValue? function = null;
        ExceptionDispatchInfo? failure = null;
        var parser = new Thread(
            () =>
            {
                try
                {
                    function = _lua.LoadString(text, globals);
                }
                catch (Exception error)
                {
                    failure = ExceptionDispatchInfo.Capture(error);
                }
            },
            ParserStackSize);
        parser.Start();
        parser.Join();
        failure?.Throw();
        return function!;
    }

    private sealed record Chunk(string[] ArgumentNames, Table Globals, DynValue Function)
    {
        public string[] GlobalNames { get; } = Array.ConvertAll(ArgumentNames, GlobalName);

        public bool Takes(IReadOnlyDictionary<string, object?> args)
        {
            foreach (var name in ArgumentNames)
            {
                if (!args.ContainsKey(name)) return false;
            }

            return args.Count == ArgumentNames.Length;
        }
    }
}
