using System.Numerics;
using Engine;

namespace Client.Battle.Tests;

/// <summary>Most of what shows a fight rests while other screens are open, and the fight goes on.</summary>
public class BreakTests
{
    private const uint Me = RehearsedFight.ClientId;

    [Fact]
    public void WhoComesBackSeesWhatANewcomerSees() => Assert.Equal(Look(wasThereBefore: false), Look(wasThereBefore: true));

    /// <summary>All that is drawn a moment after the player has come, or come back.</summary>
    private static string[] Look(bool wasThereBefore)
    {
        using var fixture = new HudFixture();
        var (state, enemy, friend, fallen) = (fixture.Fight.State, Me + 1, Me + 2, Me + 3);
        foreach (var kind in Enumerable.Range(1, 4)) fixture.Fight.Tharns.GetUi(kind)!.TharnIcon = new Sprite { Name = $"face {kind}" };
        var places = fixture.Open<IChooseSpawnPointWindow>();
        var map = new MiniMapUpdater(
            places, fixture.Camera, new ChooseSpawnPointControlPointsUpdater(places), new MiniMapPlayersUpdater(places, fixture.Fight),
            null, "arena_minimap.prefab");
        var hud = fixture.Start();
        // So far apart that their bars don't make room for each other.
        fixture.Fight.Place(enemy, new Vector3(-9, 0, 20), Quaternion.Identity);
        fixture.Fight.Place(friend, new Vector3(9, 0, 20), Quaternion.Identity);
        state.WorldState.CTransform.Delete(fallen);
        var death = state.WorldState[fallen]!.AddDead();
        if (wasThereBefore) Play(3);

        // Meanwhile one comes back as another creature, and another one falls again.
        fixture.Wait(8);
        var world = state.WorldState;
        var other = world.Avatar[enemy]!;
        (other.SelectedDropTeamMemberId, other.LastSpawnTick) = (world.Avatar[Me]!.SelectedDropTeamMemberId, 900);
        world.Carapace.Delete(enemy);
        world[enemy]!.AddArmor(3000, 2000);
        death.RespawnTick = 1100;
        Play(0.7);
        return [.. from item in fixture.Find<Canvas>().Items.ToArray()
                   where item.Alpha > 0
                   select Describe(item) into line
                   orderby line
                   select line];

        void Play(double seconds) => fixture.Wait(seconds, () =>
        {
            hud.PostUpdate(state, Me, 0.02);
            hud.PostCameraUpdate(state, Me, false);
            map.PostUpdate(state, Me);
        });
    }

    private static string Describe(DrawItem item) =>
        $"{item.Graphic.SceneObject.Name} {item.Graphic.Rect!.ScreenBounds:0} {item.Alpha:0.0} {item.Graphic.Color} "
        + (item.Graphic is Image image ? $"{image.Sprite?.Name} {image.FillAmount:0.00}" : (item.Graphic as Text)?.Value);
}
