/*
 * Checks OwnBandService against the AppStore that TestBed injects, with state written straight
 * into that store. A table of cases passes one member at a time through membersOf and compares the
 * name, picture and ownership that come out. The last test follows ofType through a kept class, a
 * change of coins and the reload this causes.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { of } from 'rxjs';
import { expect, it, vi } from 'vitest';
import type { BandStats } from '#app/core/domain/band-record';
import { BandService } from '#app/core/domain/band.service';
import { AppStore } from '#app/core/state/app.store';
import { OwnBandService } from './own-band.service';

const hidden = { name: '(Me) Pupil is Hidden', vorlname: '(Me) Pupil is Hidden', image: 'none.png' };
const named = { name: 'Ada L', vorlname: 'Neon Fox', image: 'old.png' };

// Whoever is hidden has "avatar_76.png", a background alone.
it.each([
  ['who has hidden since', true, { id: '7', ...named }, ['PLAY.pupilIsHiddenMe', 'avatar_76.png', true]],
  ['who has unhidden since', false, { id: 7, ...hidden }, ['Neon Fox', 'new.png', true]],
  ['a classmate of the same game name', true, { id: 8, ...named }, ['Neon Fox', 'old.png', false]],
  [
    'a classmate of whom only one name says hidden',
    false,
    { id: 8, ...named, name: 'Pupil is Hidden' },
    ['PLAY.pupilIsHidden', 'avatar_76.png', false],
  ],
])('shows of a kept class %s, and leaves the class as it is', (_, anonymise, member, expected) => {
  // No translations are loaded, so the expected names are the translation keys themselves.
  TestBed.configureTestingModule({ providers: [provideTranslateService()] });
  // This id is a number, while the first case has '7' as text. The service compares both through
  // Number, so that entry still counts as the user's own.
  TestBed.inject(AppStore).user = { id: 7, vorlname: 'Neon Fox', image: 'new.png', qlvo: { anonymise } };
  // A write to a frozen object throws in a module, so membersOf has to build new entries.
  const band = { users: [Object.freeze(member)] } as unknown as BandStats;
  const [{ vorlname, image, own }] = TestBed.inject(OwnBandService).membersOf(band);
  expect([vorlname, image, own]).toEqual(expected);
});

it('loads a stored class anew once the pupil has earned coins', async () => {
  const classWith = (coins: number) => ({ id: 3, users: [{ id: 7, coins, total_coins: coins }] }) as BandStats;
  const getStudentBandStats = vi.fn(() => of(classWith(40)));
  const bands = { loadStoreUserBands: () => Promise.resolve(), getStudentBandStats };
  TestBed.configureTestingModule({
    providers: [provideTranslateService(), { provide: BandService, useValue: bands }],
  });
  const store = TestBed.inject(AppStore);
  store.user = { id: 7 };
  store.studentMaths = { id: 3 } as AppStore['studentMaths'];
  // Id 3 and 30 coins agree with the store, so the first call returns this class without a
  // request.
  store.mathsBandStats = classWith(30);
  store.userStats = { ...store.userStats, coins: 30, total_coins: 30 };
  const own = async () => (await TestBed.inject(OwnBandService).ofType('maths'))?.users?.[0].coins;
  expect(await own()).toBe(30);
  store.userStats = { ...store.userStats, coins: 40, total_coins: 40 };
  // The first call finds 30 against 40, loads the class and keeps it. The second finds 40 on both
  // sides, so one request serves the two.
  expect([await own(), await own()]).toEqual([40, 40]);
  expect(getStudentBandStats).toHaveBeenCalledTimes(1);
});
