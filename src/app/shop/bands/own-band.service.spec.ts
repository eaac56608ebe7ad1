import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { expect, it } from 'vitest';
import type { BandStats } from '#app/core/domain/band-record';
import { AppStore } from '#app/core/state/app.store';
import { OwnBandService } from './own-band.service';

const hidden = { name: '(Me) Pupil is Hidden', vorlname: '(Me) Pupil is Hidden', image: 'none.png' };
const named = { name: 'Ada L', vorlname: 'Neon Fox', image: 'old.png' };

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
  TestBed.configureTestingModule({ providers: [provideTranslateService()] });
  TestBed.inject(AppStore).user = { id: 7, vorlname: 'Neon Fox', image: 'new.png', qlvo: { anonymise } };
  const band = { users: [Object.freeze(member)] } as unknown as BandStats;
  const [{ vorlname, image, own }] = TestBed.inject(OwnBandService).membersOf(band);
  expect([vorlname, image, own]).toEqual(expected);
});
