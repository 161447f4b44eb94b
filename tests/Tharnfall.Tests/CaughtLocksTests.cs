using System.Reflection.Emit;
using System.Reflection.Metadata;
using System.Reflection.PortableExecutable;

namespace Tharnfall.Tests;

/// <summary>
/// The test of <c>catch … when</c> runs before the <c>finally</c> of what it catches, but the compiler lets both use the same variables:
/// it overwrites whether a <c>lock</c> was taken, and nobody gives it back. Where this test fails, put what is locked, or the try around
/// it, into a method of its own.
/// </summary>
public sealed class CaughtLocksTests
{
    private static readonly Dictionary<int, OpCode> Codes =
        typeof(OpCodes).GetFields().Select(field => (OpCode)field.GetValue(null)!).ToDictionary(code => (int)(ushort)code.Value);

    [Fact]
    public void NoTestOfACatchTouchesWhatIsStillToBeGivenBack()
    {
        var rooms = Directory.GetFiles(AppContext.BaseDirectory, "*.dll").Where(file => File.Exists(Path.ChangeExtension(file, ".pdb")));
        Assert.Empty(rooms.SelectMany(FindOverwriting));
    }

    private static IEnumerable<string> FindOverwriting(string assembly)
    {
        using var file = new PEReader(File.OpenRead(assembly));
        var names = file.GetMetadataReader();
        foreach (var method in names.MethodDefinitions.Select(names.GetMethodDefinition).Where(method => method.RelativeVirtualAddress > 0))
        {
            var body = file.GetMethodBody(method.RelativeVirtualAddress);
            var code = body.GetILBytes()!;
            foreach (var caught in body.ExceptionRegions.Where(region => region.Kind == ExceptionRegionKind.Filter))
            {
                var written = FindVariables(code[caught.FilterOffset..caught.HandlerOffset], "stloc", "ldloca");
                var ends = body.ExceptionRegions.Where(region => region.Kind == ExceptionRegionKind.Finally
                    && region.HandlerOffset >= caught.TryOffset && region.HandlerOffset < caught.TryOffset + caught.TryLength);
                var read = ends.SelectMany(end => FindVariables(code[end.HandlerOffset..(end.HandlerOffset + end.HandlerLength)], "ldloc"));
                if (written.Intersect(read).Any())
                    yield return $"{names.GetString(names.GetTypeDefinition(method.GetDeclaringType()).Name)}.{names.GetString(method.Name)}";
            }
        }
    }

    /// <summary>The numbers of the variables that such instructions name.</summary>
    private static HashSet<int> FindVariables(byte[] code, params string[] instructions)
    {
        var found = new HashSet<int>();
        for (var at = 0; at < code.Length;)
        {
            var instruction = Codes[code[at] == 0xFE ? 0xFE00 | code[at + 1] : code[at]];
            at += instruction.Size;
            if (Array.Exists(instructions, instruction.Name!.StartsWith))
            {
                found.Add(instruction.OperandType switch
                {
                    OperandType.InlineNone => instruction.Name[^1] - '0',
                    OperandType.ShortInlineVar => code[at],
                    _ => BitConverter.ToUInt16(code, at),
                });
            }

            at += instruction.OperandType switch
            {
                OperandType.InlineNone => 0,
                OperandType.ShortInlineBrTarget or OperandType.ShortInlineI or OperandType.ShortInlineVar => 1,
                OperandType.InlineVar => 2,
                OperandType.InlineI8 or OperandType.InlineR => 8,
                OperandType.InlineSwitch => 4 + (4 * BitConverter.ToInt32(code, at)),
                _ => 4,
            };
        }

        return found;
    }
}
