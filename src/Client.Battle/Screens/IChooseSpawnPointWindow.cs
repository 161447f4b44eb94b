using Client.View;
using Engine;

namespace Client.Battle;

/// <summary>The large map on which a player chooses where to enter the battle.</summary>
public interface IChooseSpawnPointWindow : IExtendedWindow, IMapWindow
{
    bool ChangeTharn { get; }

    bool ChangePoint { get; }

    bool GoBattle { get; }

    /// <summary>The capture point's entity; 0 for the team's own base.</summary>
    uint SelectedPoint { get; }

    IBattleInfoBarWindow BattleInfoBar { get; }

    void Deselect(IChooseSpawnPointControlPointWidget point);

    void SetSelectedTharn(int tharnDbId, int rank);

    void SetTutorial(bool showTutor, bool pointChosen);
}

public interface IChooseSpawnPointControlPointWidget : IMinimapControlPointWidget
{
    uint PointId { get; set; }

    Button ButtonSelect { get; }

    void Deselect();

    void SetTutorial(bool showTutorial);
}

public interface IBaseWidget
{
    void Select();

    void Deselect();
}
