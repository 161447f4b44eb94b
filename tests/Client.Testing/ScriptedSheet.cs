using VX.NativeServices;

namespace Client.Testing;

/// <summary>Answers for the person at the machine: one button after the other, and then whatever closes the sheet.</summary>
public sealed class ScriptedSheet(params int[] buttons) : ISheet
{
    private readonly Queue<int> _buttons = new(buttons);

    public List<SheetQuestion> Asked { get; } = [];

    /// <summary>What the person types; null for what stands in the field.</summary>
    public string? Typed { get; set; }

    /// <summary>He closes the game instead.</summary>
    public bool IsLeft { get; init; }

    public bool IsAsking => false;

    public Task<SheetAnswer> Ask(SheetQuestion question)
    {
        Asked.Add(question);
        return Task.FromResult(new SheetAnswer(_buttons.TryDequeue(out var button) ? button : question.Buttons.Length - 1)
        {
            Toggles = [.. question.Toggles.Select(toggle => toggle.IsOn)], Text = Typed ?? question.Field ?? "", WasLeft = IsLeft,
        });
    }
}
