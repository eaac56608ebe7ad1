/*
 * Hides the leaderboards of two battles at once, with an API whose answers the test holds back. It
 * compares what the service says is hidden with what the listed records say, before and after each
 * answer. The first must be right from the start, and the second catches up save by save.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { expect, it } from 'vitest';
import type { Competition } from '#app/core/net/endpoints/competition/competition-records';
import { CompetitionApi } from '#app/core/net/endpoints/competition/competition.api';
import { listedBattles } from '#app/competitions/list/listed-battles';
import { HiddenLeaderboardsService } from './hidden-leaderboards.service';

it('shows what was chosen for each battle while several are being saved', async () => {
  // Holds the resolver of each pending update; calling one lets that save finish.
  const answers: (() => void)[] = [];
  const updateCompetitionInfo = () => new Promise<void>((resolve) => answers.push(resolve));
  const api = { latest: async (battle: Competition) => battle, updateCompetitionInfo };
  TestBed.configureTestingModule({
    providers: [provideTranslateService(), { provide: CompetitionApi, useValue: api }],
  });
  const service = TestBed.inject(HiddenLeaderboardsService);
  const battles = [1, 2].map((id) => ({ id, startTs: 1, endTs: 2 }) as Competition);
  // Needs an injection context, as the list injects what it depends on.
  const listed = TestBed.runInInjectionContext(() =>
    listedBattles(
      () => battles,
      () => {},
    ),
  );
  const shown = () => listed().map((battle) => service.isHidden(battle));
  const saved = () => listed().filter(({ hideResults }) => hideResults).length;

  // Both choices are made before either save has finished.
  const done = battles.map((battle) => service.setHidden(battle, true));
  // Expects the second update to be sent only after the first was answered. In round 1 no record
  // is changed yet, in round 2 one is, and both battles are shown as hidden throughout.
  for (const count of [1, 2]) {
    await expect.poll(() => answers.length).toBe(count);
    expect([saved(), shown()]).toEqual([count - 1, [true, true]]);
    answers[count - 1]();
  }
  await Promise.all(done);
  expect([saved(), shown()]).toEqual([2, [true, true]]);
});
