using MoonSharp.Interpreter;
using Nexarch.Common;
using Nexarch.Domain.Model.Bundles;
using Nexarch.Domain.Model.Experiments;
using Nexarch.Lua;

namespace Nexarch.Tests.Domain;

public class LuaTests
{
    static LuaTests() => RunAsLuaScriptExtension.ExposeToLua<IHero>();

    public interface IHero
    {
        int Level { get; }

        bool Has(string weapon);

        bool Has(string weapon, int level);

        int? Find(string[] names);

        double Nested(string formula);
    }

    [Theory]
    [InlineData("level * 2 + 1", 15)]
    [InlineData("  return level", 7)]
    [InlineData("local x = level\r\nif x > 5 then x = 5 end\r\nreturn x", 5)]
    [InlineData("math.pow(level, 2)", 49)]
    [InlineData("P.Level + P:Find({'a', 'b'})", 5)]
    [InlineData("P.Has('bow', 3) and not P:Has('axe') and 1 or 0", 1)]
    [InlineData("P.Find({}) == nil and nothing == nil and none == nil and 1 or 0", 1)]
    [InlineData("group == 'C' and 1 or 0", 1)]
    [InlineData("P.Nested('level * 3') + level", 13)]
    public void AFormulaCalculatesWithItsArguments(string formula, double expected) => Assert.Equal(expected, Run(formula).CastToNumber());

    [Fact]
    public void TheNamesOfTheArgumentsCountAndNotTheirOrder()
    {
        BundleValue formula = "(a or 0) * 10 + (b or 0)";
        Assert.Equal(12, formula.RunAsLuaScript(new Dictionary<string, object?> { ["a"] = 1, ["b"] = 2 }).Number);
        Assert.Equal(34, formula.RunAsLuaScript(new Dictionary<string, object?> { ["b"] = 4, ["a"] = 3 }).Number);
        Assert.Equal(5, formula.RunAsLuaScript(new Dictionary<string, object?> { ["b"] = 5 }).Number);
        Assert.Equal(1, ((BundleValue)"b").RunAsLuaScript(new Dictionary<string, object?> { ["a"] = 0, ["b"] = 1 }).Number);
        Assert.Equal(0, ((BundleValue)"a").RunAsLuaScript(new Dictionary<string, object?> { ["a"] = 0, ["b"] = 1 }).Number);
    }

    [Theory]
    [InlineData("while true do\nend")]
    [InlineData("local function f() return f() end\nreturn f()")]
    [InlineData("local function f() return 1 + f() end\nreturn f()")]
    [InlineData("for _ in function() return 1 end do\nend")]
    [InlineData("while true do\nP.Has('bow')\nend")]
    public void AnEndlessFormulaIsStopped(string formula)
    {
        var error = Assert.Throws<LuaLimitException>(() => Run(formula));
        Assert.Equal($"The formula was stopped after 10000 instructions: {formula}", error.Message);
        Assert.Equal(7, Run("level").Number);
    }

    /// <summary>Each would reach files, processes or types, or run where the instruction limit does not see it.</summary>
    [Theory]
    [InlineData("io.open('/etc/passwd')", "Formulas can't use 'io'.")]
    [InlineData("os.execute('true')", "Formulas can't use 'os'.")]
    [InlineData("require('x')", "Formulas can't use 'require'.")]
    [InlineData("dofile('/etc/passwd')", "Formulas can't use 'dofile'.")]
    [InlineData("loadfile('/etc/passwd')", "Formulas can't use 'loadfile'.")]
    [InlineData("load('return 1')()", "Formulas can't use 'load'.")]
    [InlineData("debug.getregistry()", "Formulas can't use 'debug'.")]
    [InlineData("dynamic.eval('1')", "Formulas can't use 'dynamic'.")]
    [InlineData("coroutine.wrap(function() while true do end end)()", "Formulas can't use 'coroutine'.")]
    [InlineData("pcall(function() while true do end end)", "Formulas can't use 'pcall'.")]
    [InlineData("table.sort({2, 1}, function() while true do end end)", "Formulas can't use 'table'.")]
    [InlineData("string.rep('x', 1e9)", "Formulas can't use 'string'.")]
    [InlineData("('x'):rep(1e9)", "")]
    [InlineData("setmetatable({}, {})", "Formulas can't use 'setmetatable'.")]
    [InlineData("collectgarbage()", "Formulas can't use 'collectgarbage'.")]
    [InlineData("P:GetType()", "GetType")]
    [InlineData("P.Secret", "Secret")]
    [InlineData("P.Level.GetType()", "")]
    [InlineData("raw.Length", "")]
    public void AFormulaReachesNothingOutside(string formula, string name) =>
        Assert.Contains(name, Assert.ThrowsAny<InterpreterException>(() => Run(formula)).Message);

    [Fact]
    public void AnObjectWithoutAnExposedInterfaceIsRefused() => Assert.Throws<ScriptRuntimeException>(
        () => ((BundleValue)"x ~= nil").RunAsLuaScript(new Dictionary<string, object?> { ["x"] = new MemoryStream() }));

    [Fact]
    public void NoFormulaSpoilsTheNext()
    {
        Assert.Equal(2, Run("math.floor(2.5)").Number);
        Run("math.floor = function() return 666 end\n_G.math.max = nil\ntostring = nil\np__level = 9\nf = nil\nreturn 1");
        Assert.Equal(2, Run("math.floor(2.5)").Number);
        Assert.Equal(2, Run("math.max(1, math.floor(2.9))").Number);
        Assert.Equal(7, Run("level + (tostring and 0 or 1)").Number);
    }

    [Theory]
    [InlineData('(', ')')]
    [InlineData('{', '}')]
    public void DeepBracketsDoNotEndTheProcess(char open, char close)
    {
        var formula = new string(open, 4990) + (open == '(' ? "1" : "") + new string(close, 4990);
        Assert.True(Record.Exception(() => Run(formula)) is null or LuaLimitException);
        Assert.Throws<LuaLimitException>(() => Run(new string(open, 50_000)));
    }

    [Fact]
    public async Task ThreadsThatTakeTurnsShareAnInterpreterAlsoAfterAFormulaWasStopped()
    {
        var interpreters = new HashSet<Script>();
        for (var turn = 0; turn < 20; turn++)
        {
            await Task.Factory.StartNew(
                () =>
                {
                    Assert.Throws<LuaLimitException>(() => Run("while true do\nend"));
                    interpreters.Add(Run("{}").Table.OwnerScript);
                },
                TaskCreationOptions.LongRunning);
        }

        // Other tests may be at work beside this one.
        Assert.InRange(interpreters.Count, 1, 19);
    }

    [Fact]
    public void TheErrorOfAnObjectComesThrough()
    {
        Assert.Contains("Unknown weapon 'spoon'", Assert.ThrowsAny<Exception>(() => Run("P.Has('spoon')")).Message);
        Assert.Throws<SyntaxErrorException>(() => Run("1 +"));
        Assert.Equal(7, Run("level").Number);
    }

    private static DynValue Run(string formula) => ((BundleValue)formula).RunAsLuaScript(new Dictionary<string, object?>
    {
        ["level"] = (BundleValue)7,
        ["P"] = new Hero(),
        ["group"] = Option.Some(ExperimentGroup.C),
        ["nothing"] = Option.None<ExperimentGroup>(),
        ["none"] = null,
        ["raw"] = 1.5,
    });

    private sealed class Hero : IHero
    {
        public string Secret => "secret";

        public int Level => 3;

        public bool Has(string weapon) => Has(weapon, 1);

        public bool Has(string weapon, int level) =>
            weapon is "bow" or "axe" ? weapon == "bow" && level <= 3 : throw new ArgumentException($"Unknown weapon '{weapon}'");

        public int? Find(string[] names) => names.Length == 0 ? null : names.Length;

        public double Nested(string formula) =>
            ((BundleValue)formula).RunAsLuaScript(new Dictionary<string, object?> { ["level"] = 2 }).Number;
    }
}
