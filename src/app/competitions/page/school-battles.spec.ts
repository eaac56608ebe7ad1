/*
 * Drives the real `SchoolBattles` against a fake search with ten battles per page, and checks the
 * status, the page and the open panels after each step. The totals are objects that the tests
 * change between loads, so a later reload finds fewer battles than the first one did.
 */
import { ApplicationRef } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { expect, it } from 'vitest';
import {
  type CompetitionSearchFilter,
  CompetitionStatus,
} from '#app/core/net/endpoints/competition/competition-records';
import { CompetitionApi } from '#app/core/net/endpoints/competition/competition.api';
import { CompetitionService } from '#app/competitions/writing/competition.service';
import { SchoolBattles } from './school-battles';

const { Active, Upcoming, Past } = CompetitionStatus;

/** A service with so many battles of each status; their ids count from 1. */
function setUp(totals: Partial<Record<CompetitionStatus, number>>) {
  const search = async ({ status, autoScrollBattleId }: CompetitionSearchFilter, asked: number) => {
    const total = totals[status] ?? 0;
    // Pages count from 0 here, as in the API, and `SchoolBattles` adds 1. Battle 12 gives floor(11
    // / 10) = 1, which is shown as page 2.
    const page = autoScrollBattleId ? Math.floor((autoScrollBattleId - 1) / 10) : asked;
    const all = Array.from({ length: total }, (_, index) => ({ id: index + 1, startTs: 1, endTs: 2 }));
    return { total, page, data: all.slice(page * 10, page * 10 + 10) };
  };
  TestBed.configureTestingModule({
    providers: [SchoolBattles, provideTranslateService(), { provide: CompetitionApi, useValue: { search } }],
  });
  const school = TestBed.inject(SchoolBattles);
  // Waits until the resource has settled before reading, then gives the status, the page and the
  // ids of the battles whose panel is open.
  const shown = async () => {
    await TestBed.inject(ApplicationRef).whenStable();
    const open = school.battles.value()?.data.filter(({ openResults }) => openResults);
    return [school.status(), school.selectedPage(), open?.map(({ id }) => id)];
  };
  return { school, shown };
}

it.each([
  [{ [Active]: 1, [Past]: 1 }, Active],
  [{ [Past]: 1 }, Past],
  [{}, Upcoming],
])('opens on the first status that has battles, and stays there when they are gone', async (totals, status) => {
  const { school, shown } = setUp(totals);
  school.start();
  expect(await shown()).toEqual([status, 1, []]);
  // Changes the same object that the fake search reads. In the first row, a new pass through the
  // statuses would now land on Past; the reload must stay on Active.
  Object.assign(totals, { [status]: 0 });
  school.reload();
  expect(await shown()).toEqual([status, 1, []]);
});

it('opens a linked battle on its page, keeps it open through a reload, and then pages freely', async () => {
  const { school, shown } = setUp({ [Upcoming]: 25, [Past]: 25 });
  // The link says page 1, but battle 12 is on page 2. The reload must ask for page 2 itself, as
  // the battle's id is only sent for the first load.
  school.start({ status: Upcoming, page: 1, battleId: 12 });
  expect(await shown()).toEqual([Upcoming, 2, [12]]);
  school.reload();
  expect(await shown()).toEqual([Upcoming, 2, [12]]);
  school.pageChanged(3);
  expect(await shown()).toEqual([Upcoming, 3, []]);
  school.loadBattles(Past);
  expect(await shown()).toEqual([Past, 1, []]);
});

it('keeps the panel of a battle open that was moved', async () => {
  const { school, shown } = setUp({ [Upcoming]: 3 });
  school.start({ status: Upcoming, page: 1, battleId: 2 });
  await shown();
  // The copy carries `openResults` along, from which the next load learns which panels were open.
  const battle = { ...school.listed()[1], startTs: 0 };
  school.listed.set([battle]);
  TestBed.inject(CompetitionService).changed.next({ battle, saved: { startTs: 1 } });
  expect(await shown()).toEqual([Upcoming, 1, [2]]);
});

it('goes to the last page there is when its own has been emptied', async () => {
  const totals = { [Past]: 31 };
  const { school, shown } = setUp(totals);
  school.start({ status: Past, page: 4 });
  await shown();
  // Page 4 held only battle 31. With 15 battles left there are two pages, so the reload must end
  // on page 2.
  totals[Past] = 15;
  school.reload();
  expect(await shown()).toEqual([Past, 2, []]);
});
