/*
 * Checks the colours that the real service gives for speeds, for changes of speed and for
 * positions on the speed scale. Each test asks the injector for the service, whose constructor has
 * by then built both scales from the store's settings.
 */
import { TestBed } from '@angular/core/testing';
import { AppStore } from '#app/core/state/app.store';
import { RainbowService } from './rainbow.service';

describe('RainbowService', () => {
  const rainbow = () => TestBed.inject(RainbowService);

  it('gives each whole second its colour, in greys for colour-blind users', () => {
    // Part seconds round up: 1.01 takes the second colour. Below 1 the first is used, above 10 the
    // last; 0 counts as no speed.
    const speeds: [number | undefined, string][] = [
      [undefined, '#DEDEDE'],
      [0, '#DEDEDE'],
      [-2, '#5fa747'],
      [1, '#5fa747'],
      [1.01, '#84b741'],
      [3.2, '#b4cd3f'],
      [25, '#cb291d'],
    ];
    for (const [seconds, colour] of speeds) expect(rainbow().getBgColorOfSpeed(seconds)).toBe(colour);

    const store = TestBed.inject(AppStore);
    store.settings = { ...store.settings, colourBlind: true };
    // The setting is read in `init` only, so a change in the store shows after this call.
    rainbow().init();
    expect(rainbow().getBgColorOfSpeed(3.2)).toBe('#9f9f9f');
  });

  it('runs from green through white to red for changes', () => {
    const changes: [number | undefined, string][] = [
      [undefined, '#ffffff'],
      [-3, '#90e126'],
      [0.1, '#90e126'],
      [1, '#a4e64d'],
      [2.5, '#c5ef8e'],
      [5, '#fdfefb'],
      [5.01, '#ffffff'],
      [7.5, '#ff8585'],
      [15, '#ff0505'],
    ];
    for (const [change, colour] of changes) expect(rainbow().getBgColorOfChange(change), `${change}`).toBe(colour);
  });

  it('blends between the speed colours', () => {
    // Eleven colours make ten segments of width 10, so 5 lies halfway between the first two: red
    // 95 and 132 give 114, hexadecimal 72.
    const places = {
      0: '5fa747',
      5: '72af44',
      50: 'e7ad3d',
      55: 'e9a138',
      99: 'cc2c1e',
      120: 'cb291d',
      [-5]: '5fa747',
    };
    for (const [place, colour] of Object.entries(places)) expect(rainbow().colourAt(Number(place))).toBe(colour);
    expect(() => rainbow().colourAt(Number('fast'))).toThrow('is not a number');
  });
});
