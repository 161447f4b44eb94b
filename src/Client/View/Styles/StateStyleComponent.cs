using Client.Texts;
using Engine;

namespace Client.View;

/// <summary>One state of a group: a look for each style component, a switch for each object, a key for each text.</summary>
public sealed class StateStyle
{
    public string Name = "";
    public int[] Styles = [];
    public bool[] ObjectsActive = [];
    [Names(Named.Text)] public string[] LocalizationKeys = [];
}

/// <summary>
/// Switches a whole group of elements between authored states with one number, such as a faction, a rank or the state of a button.
/// </summary>
public sealed class StateStyleComponent : Component
{
    /// <summary>For those who edit the template.</summary>
    public string Label = "";

    public BaseStyleComponent[] StyleComponents = [];
    public SceneObject[] Objects = [];
    public Text[] LocalizedTexts = [];
    public List<StateStyle> States = [];

    public void ApplyStyle(int state)
    {
        var wanted = States[state];
        for (var index = 0; index < StyleComponents.Length; index++) StyleComponents[index].ApplyStyle(wanted.Styles[index]);
        for (var index = 0; index < Objects.Length; index++) Objects[index].Active = wanted.ObjectsActive[index];
        for (var index = 0; index < LocalizedTexts.Length; index++) LocalizedTexts[index].Localize(wanted.LocalizationKeys[index]);
    }

    /// <summary>Moves the colours to the state; objects switch when the movement begins, and texts and pictures stay.</summary>
    public Sequence To(int state, float duration)
    {
        var wanted = States[state];
        var sequence = Sequence.New();
        for (var index = 0; index < Objects.Length; index++)
        {
            var (target, active) = (Objects[index], wanted.ObjectsActive[index]);
            sequence.At(0).Call(() => target.Active = active);
        }

        for (var index = 0; index < StyleComponents.Length; index++)
        {
            if (StyleComponents[index] is ColorStyleComponent color) sequence.At(0).Add(color.To(wanted.Styles[index], duration));
        }

        return sequence;
    }
}
