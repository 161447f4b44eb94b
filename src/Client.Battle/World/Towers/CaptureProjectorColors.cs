using Engine;

namespace Client.Battle;

/// <summary>The colours in which towers and their zones show whose they are.</summary>
public sealed class CaptureProjectorColors : Asset
{
    public Color ProjectorNeutralColor = Color.White;
    public Color ProjectorAllyColor = Color.White;
    public Color ProjectorEnemyColor = Color.White;
    public Color ProjectorTutorilaColor = Color.White;
    public Color WeakSpotAllyColor = Color.White;
    public Color WeakSpotEnemyColor = Color.White;
    public Color GlowSpotAllyColor = Color.White;
    public Color GlowSpotEnemyColor = Color.White;
    public Color WeakSpotAllyLightColor = Color.White;
    public Color WeakSpotEnemyLightColor = Color.White;
}
