/*
 * Tests the roster of simulated players, the draw that picks some of them by a seed, and the two
 * services that use it for waiting tiles and running games. The draw has to be repeatable, so most
 * checks compare lists made from equal seeds.
 */
import { TestBed } from '@angular/core/testing';
import { itemsById, wornItems } from '#local/avatar/catalogue';
import { AppStore } from '#app/core/state/app.store';
import { BotService } from './bot.service';
import { BotsService } from './bots.service';
import { drawBots } from './draw-bots';
import { PlayBotService } from './play-bot.service';

describe('bots', () => {
  const roster = () => TestBed.inject(BotsService).all;
  const bots = () => TestBed.inject(PlayBotService);

  it('are 255 different players in clothes that there are', () => {
    // The 32 first names and 33 surnames share no factor, so a pair returns only after 1056
    // players. Lists of equal length would repeat much sooner.
    expect(new Set(roster().map(({ name }) => name)).size).toBe(255);
    expect(new Set(roster().map(({ image }) => image)).size).toBe(255);
    expect(
      roster()
        .flatMap(({ image }) => wornItems(image))
        .filter((id) => !itemsById.has(id)),
    ).toEqual([]);
  });

  it('are the same on every device, and stay until the start or have left before it', () => {
    // The seed 0 draws the smallest number.
    expect(drawBots(0, { min: 3, max: 15 }, roster())).toHaveLength(3);
    for (let seed = 1_700_000_010; seed < 1_700_003_000; seed += 15) {
      const all = bots().generateBots(seed);
      const playing = bots().generateIngameBots(seed);
      expect(playing).toEqual(bots().generateIngameBots(seed));
      expect(all.length).toBeLessThanOrEqual(15);
      expect(playing.map(({ id }) => id)).toEqual(all.filter(({ leaveTime }) => !leaveTime).map(({ id }) => id));
      // A bot can leave only from index 4 on, so the smallest draw of three keeps all its bots.
      expect(playing.length).toBeGreaterThanOrEqual(3);
      expect(new Set(all.map(({ name }) => name)).size).toBe(all.length);
      // The roster's speeds allow 7 to 65 correct answers, and a game a tenth more or less.
      for (const { finalCorrect = 0 } of playing) {
        // The slowest takes 8.58 seconds: 6.99 answers less a tenth round to 6. The fastest that
        // can be drawn takes 0.93 seconds: 64.5 answers and a tenth more round to 71.
        expect(finalCorrect).toBeGreaterThanOrEqual(6);
        expect(finalCorrect).toBeLessThanOrEqual(71);
      }
    }
  });

  it('wait on a tile as they then play, and in greater numbers for good where the Festival has no server', () => {
    const names = (list: { name: string }[]) => list.map(({ name }) => name);
    const [tiles, store] = [TestBed.inject(BotService), TestBed.inject(AppStore)];
    expect(names(tiles.generateBots(990))).toEqual(names(bots().generateBots(990)));
    Object.assign(store, { serverConfig: { servers: {} } });
    expect(tiles.generateBots(0)).toHaveLength(13);
    // The service remembers the larger count, so losing the configuration does not bring the usual
    // one back.
    store.serverConfig = null;
    expect(tiles.generateBots(0)).toHaveLength(13);
  });

  it('play a recorded score again over the length of the game', () => {
    vi.useFakeTimers();
    const service = bots();
    const [rival, idle] = [service.generateDualBot(30, 60, { vorlname: 'Otto' }), service.generateDualBot(0, 60)];
    expect([rival.vorlspeed, idle.vorlspeed, idle.name]).toEqual([2, 99_999, 'Late Entrant']);
    const simulation = service.simulateBots([rival, idle]).subscribe();
    // Answers fall at 0, 2, 4 and so on up to 20 seconds, which makes 11. The extra half second
    // keeps clear of a tick.
    vi.advanceTimersByTime(20_500);
    expect([rival.correct, idle.correct]).toEqual([11, 0]);
    // Unsubscribing sets the full final score, even in the middle of a game.
    simulation.unsubscribe();
    expect(rival.correct).toBe(30);
    vi.useRealTimers();
  });
});
