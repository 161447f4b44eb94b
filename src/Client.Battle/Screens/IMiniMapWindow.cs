using System.Numerics;
using Client.View;

namespace Client.Battle;

/// <summary>The small map in the corner.</summary>
public interface IMiniMapWindow : IExtendedWindow, IMapWindow;

/// <summary>A picture of the arena with markers; positions are in units of the canvas from the map's middle.</summary>
public interface IMapWindow
{
    Vector2 Size { get; }

    /// <summary>The map's picture is there.</summary>
    bool IsInitialized { get; }

    IMinimapPlayerWidget CreatePlayer(TharnMiniMapData data);

    IMinimapControlPointWidget CreatePoint(char litera, Vector2 position);

    void CreateHome(Vector2 allySpawnPoint, Vector2 enemySpawnPoint);

    /// <summary>Starts loading the map's picture.</summary>
    void CreateMap(string? miniMapPrefab);
}

/// <summary>A marker goes back to its pool when it is disposed.</summary>
public interface IMinimapPlayerWidget : IDisposable
{
    /// <summary>Angles in degrees, counted as the canvas turns.</summary>
    void WidgetUpdate(float playerRot, float viewRot, Vector2 position);

    void SetActive(bool value);
}

public interface IMinimapControlPointWidget : IDisposable
{
    void SetSettings(string pointName, Vector2 position);

    void WidgetUpdate(bool captured, bool captureAllyTeam, float captureProgress);
}

public readonly record struct TharnMiniMapData(int TharnDbId, bool IsSelfPlayer, bool IsAllyTeam);
