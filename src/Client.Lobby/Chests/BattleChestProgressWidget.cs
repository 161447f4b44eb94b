using Client.View;
using Engine;

namespace Client.Lobby;

/// <summary>A mark for each battle towards a chest.</summary>
public sealed class BattleChestProgressWidget : Component
{
    private const int Fought = 0;
    private const int Open = 1;

    [Authored]
    private Text? _startBattles;

    [Authored]
    private Text? _finishBattles;

    [Authored]
    private ColorStyleComponent? _finishStyle;

    [Authored]
    private ColorStyleComponent[] _marks = [];

    /// <summary>All numbers count from the first battle of the whole row.</summary>
    public void SetProgress(int startBattles, int currentBattles, int finishBattles)
    {
        _startBattles?.Write(startBattles);
        _finishBattles?.Write(finishBattles);
        for (var index = 0; index < _marks.Length; index++)
        {
            var isShown = _marks[index].SceneObject.Active = index < finishBattles - startBattles;
            if (isShown) _marks[index].ApplyStyle(startBattles + index >= currentBattles ? Open : Fought);
        }

        _finishStyle?.ApplyStyle(currentBattles == finishBattles ? Fought : Open);
    }
}
