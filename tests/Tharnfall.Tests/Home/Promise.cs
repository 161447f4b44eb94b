using Client.Lobby;
using Client.Texts;
using Engine;

namespace Tharnfall.Tests.Home;

/// <summary>What a player reads before he presses a button, held against what he has and reads afterwards.</summary>
/// <param name="name">Of the button.</param>
/// <param name="button">He presses it next.</param>
internal sealed class Promise(Visitor visitor, string name, Button button)
{
    private readonly (Dictionary<string, int> Money, Dictionary<string, int> Creatures) _had = visitor.Belongings;
    private readonly List<string> _words = [.. visitor.Texts];
    private readonly List<string> _label = Read(button);
    private readonly List<string> _prices = ReadPrices(button);
    private readonly int _orders = visitor.Orders.Count;
    private readonly int _charges = visitor.Charged.Count;

    public IEnumerable<string> FindBreaches()
    {
        var charges = visitor.Charged.Skip(_charges).ToList();
        var hasOrdered = visitor.Orders.Count > _orders;
        if (hasOrdered || charges.Count > 0) visitor.Wait(1.5);
        var (has, after) = (visitor.Belongings, visitor.Texts.ToList());
        var paid = FindChanges(has.Money, _had.Money, -1).ToList();
        foreach (var charge in charges.Where(charge => !_label.Exists(word => word.Replace(',', '.') == charge)))
            yield return Tell($"took {charge}");
        foreach (var (currency, amount) in paid.Where(sum => !(_prices.Count > 0 ? _prices : _words).Contains(sum.Amount)))
            yield return Tell($"took {amount} {currency}");
        // Some ask first, and repeat it.
        if (_prices.Count > 0 && paid.Count == 0 && (hasOrdered || !_prices.Exists(after.Contains)))
            yield return Tell("did not take its price");
        foreach (var (currency, amount) in FindChanges(has.Money, _had.Money, 1))
        {
            if (!_words.Concat(after).Any(word => word.Contains(amount))) yield return Tell($"gave {amount} {currency} without a word");
        }

        foreach (var (creature, _) in FindChanges(has.Creatures, _had.Creatures, 1))
        {
            if (!_words.Exists(word => word.Contains(LocalizationWrapper.Localize(creature)))) yield return Tell($"changed {creature}");
        }

        // What he has got covers the button.
        for (var press = 0; press < 20 && visitor.Shown.Contains(nameof(RewardPopup)); press++)
        {
            visitor.Press(Key.Escape);
            visitor.Wait(0.5);
        }

        var isUsable = button is { IsActiveAndEnabled: true, IsInteractable: true };
        if (hasOrdered && paid.Count == 0 && isUsable && Read(button).SequenceEqual(_label))
            yield return Tell("still says the same, though it is done");
    }

    /// <summary>What is written on a button, but for those within it.</summary>
    private static List<string> Read(Button button) => button.SceneObject.GetComponentsInChildren<Text>()
        .FindAll(text => text.SceneObject.GetComponentInParent<Button>() == button).ConvertAll(static text => text.Value);

    /// <summary>Numbers alone, beside the sign of a currency.</summary>
    private static List<string> ReadPrices(Button button) =>
        button.SceneObject.GetComponentsInChildren<Image>().Exists(static image => image.Sprite?.Name.StartsWith("currency-") == true)
            ? Read(button).FindAll(static word => word.Length > 0 && word.All(static letter => char.IsAsciiDigit(letter) || letter == ' '))
            : [];

    /// <param name="direction">1 for what has become more, -1 for what has become less.</param>
    private static IEnumerable<(string Name, string Amount)> FindChanges(
        Dictionary<string, int> now, Dictionary<string, int> before, int direction) =>
        from name in now.Keys.Union(before.Keys)
        let change = (now.GetValueOrDefault(name) - before.GetValueOrDefault(name)) * direction
        where change > 0
        select (name, NumericFormatExtension.Format(change));

    private string Tell(string breach) => $"{name} \"{string.Join(' ', _label)}\" {breach}";
}
