/*
 * Checks what size NumpadService gives the answer unit and when it shows the number pad. The table
 * of cases runs through one test, which stubs the breakpoint and the keyboard, puts the settings
 * into the store and only then asks for a size. A second test changes both stubs while the service
 * lives, to see that the pad's visibility follows them.
 */
import { BreakpointObserver } from '@angular/cdk/layout';
import { computed } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { BehaviorSubject, of } from 'rxjs';
import { MobileService } from '#app/core/platform/phone/mobile.service';
import { AppStore } from '#app/core/state/app.store';
import { NumpadService, type UnitSize } from './numpad.service';

interface Case {
  /**
   * Chooses which of the service's two methods is called, whatever the breakpoint says.
   */
  screen: 'desktop' | 'mobile';
  narrow?: boolean;
  /** 1 classic, 2 Jamming, 3 Soundcheck. */
  mode?: 1 | 2 | 3;
  /**
   * This and `hideScoring` reach the store's settings under their own names, as the rest of the
   * destructured case.
   */
  hideNumpad?: boolean;
  hideScoring?: boolean;
  /** Height and width of the container. */
  room: UnitSize;
  size: UnitSize;
}

/**
 * A unit that takes the whole width has its height by a factor of the rule, and the other way round; margins come off.
 * The first one is 1.243 × 500 - 4 by 500 - 4.
 */
const cases: Case[] = [
  { screen: 'desktop', room: [700, 500], size: [617.5, 496] },
  { screen: 'mobile', room: [700, 500], size: [621.5, 500] },
  { screen: 'desktop', room: [586.5, 500], size: [584.5, 469.2] },
  { screen: 'desktop', narrow: true, room: [700, 500], size: [700, 455] },
  { screen: 'mobile', narrow: true, room: [1478, 1000], size: [1460, 1000] },
  { screen: 'desktop', hideNumpad: true, room: [500, 800], size: [332, 800] },
  { screen: 'desktop', mode: 2, room: [700, 800], size: [696, 560] },
  { screen: 'desktop', mode: 3, hideScoring: true, room: [700, 800], size: [696, 595] },
  { screen: 'mobile', mode: 2, narrow: true, room: [800, 400], size: [592, 400] },
  { screen: 'mobile', mode: 3, narrow: true, room: [500, 400], size: [498, 333] },
  { screen: 'desktop', mode: 3, narrow: true, hideNumpad: true, room: [500, 800], size: [320, 800] },
  { screen: 'mobile', mode: 3, narrow: true, hideNumpad: true, room: [500, 800], size: [336, 800] },
  // A tablet held upright, with the score column beside the unit.
  { screen: 'desktop', mode: 2, room: [1000, 480], size: [596.64, 480] },
];

it.each(cases)(
  '$screen, narrow: $narrow, mode $mode, room $room',
  ({ screen, narrow, mode = 1, room, size, ...settings }) => {
    TestBed.configureTestingModule({
      providers: [
        { provide: BreakpointObserver, useValue: { observe: () => of({ matches: !!narrow }) } },
        { provide: MobileService, useValue: { hasPhysicalKeyboard: () => true } },
      ],
    });
    const store = TestBed.inject(AppStore);
    store.settings = { ...store.settings, ...settings };
    const service = TestBed.inject(NumpadService);
    const [height, width] =
      screen === 'desktop'
        ? service.setDesktopHeightAndWidth(...room, mode)
        : service.setMobileHeightAndWidth(...room, mode);
    // Products such as 1.243 × 480 needn't be exact in floating point, so both sides are compared
    // as text with two decimals.
    expect([height.toFixed(2), width.toFixed(2)]).toEqual(size.map((side) => side.toFixed(2)));
  },
);

it('brings the hidden pad back when a tablet is turned upright', () => {
  // It holds a new value before passing it on, so the keyboard stub already agrees with it when a
  // subscriber hears of the turn.
  const onItsSide = new BehaviorSubject({ matches: true });
  TestBed.configureTestingModule({
    providers: [
      { provide: BreakpointObserver, useValue: { observe: () => onItsSide } },
      { provide: MobileService, useValue: { hasPhysicalKeyboard: () => onItsSide.value.matches } },
    ],
  });
  const store = TestBed.inject(AppStore);
  store.settings = { ...store.settings, hideNumpad: true };
  const service = TestBed.inject(NumpadService);
  // A computed signal keeps its value until a signal it has read changes, so the second reading
  // can differ only if `shouldShowNumpad` rests on signals.
  const isShown = computed(() => service.shouldShowNumpad);
  expect(isShown()).toBe(false);
  onItsSide.next({ matches: false });
  expect(isShown()).toBe(true);
});
