import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { type Observable, of, throwError } from 'rxjs';
import { AppStore } from '#app/core/state/app.store';
import { StorageService } from '#app/core/storage/storage.service';
import type { GameModeSettings } from '#app/game/engine/catalogue/game-mode-settings';
import type { AnswerRecord } from '#app/game/engine/running/running-game';
import { GameApi } from '#app/game/stats/game.api';
import { ChallengeSavingService } from './challenge-saving.service';

const started = 1_790_000_000;
const history = [
  { timeAnswered: 2, correct: true },
  { timeAnswered: 4, correct: false },
] as AnswerRecord[];

describe('a challenge', () => {
  /** What the service has, whatever it answers. */
  let there: { challengee_id: string; challenger_score: number; date_created: string }[];
  /** The line breaks before the service, after it, or for every call. */
  let line: 'sound' | 'drop' | 'lose' | 'down';
  // Status 0 is outside 400 to 499, so it doesn't count as a refusal and the score stays on the
  // device.
  const broken = throwError(() => ({ status: 0 }));
  const api = {
    newVorlslam: vi.fn((_user: number, _org: number, opponents: string[], _data: string[]): Observable<unknown> => {
      // This is 65 seconds after the start, so the search for challenges since the game began
      // finds it.
      const date_created = new Date((started + 65) * 1000).toISOString();
      // The score 1 matches the single right answer in `history`; the search passes over
      // challenges with another score.
      const sent = opponents.map((challengee_id) => ({ challengee_id, challenger_score: 1, date_created }));
      if (line !== 'drop' && line !== 'down') there.push(...sent);
      return line === 'sound' ? of(sent) : broken;
    }),
    // The page has no `length`, so the search ends after one page.
    vorlslamsPaginated: (_user: number, _org: number, _page: number, filter: string) =>
      line === 'down' ? broken : of({ vorlslams: filter === 'sent' ? there : [] }),
  };

  beforeEach(async () => {
    // All cases share these mocks, so calls from an earlier case would be counted here too.
    api.newVorlslam.mockClear();
    vi.spyOn(console, 'warn').mockReturnValue();
    const earlier = new Date((started - 10) * 1000).toISOString();
    // Same opponent and same score, but 10 seconds before the start: only its time keeps it from
    // being taken for the new challenge, which would leave pupil 8 out.
    there = [{ challengee_id: '8', challenger_score: 1, date_created: earlier }];
    TestBed.configureTestingModule({ providers: [provideTranslateService(), { provide: GameApi, useValue: api }] });
    localStorage.clear();
    await TestBed.inject(StorageService).clear();
    TestBed.inject(AppStore).user = { id: 7 };
  });

  // After the line come the challenges told at first, the scores left waiting, the challenges told
  // by the repeat, and the opponents of each call.
  it.each([
    ['sound', 2, 0, 2, ['8,9']],
    // The answer was lost: the challenge is there, and nobody need try again.
    ['lose', 2, 0, 2, ['8,9']],
    ['drop', 0, 1, 2, ['8,9', '8,9']],
    // Nothing is known: nothing is sent before somebody has looked.
    ['down', 0, 1, 0, ['8,9']],
  ] as const)('reaches each opponent once when the line is %s', async (first, told, waiting, later, sent) => {
    const saving = TestBed.inject(ChallengeSavingService);
    const settings = { userid: 7, opponent_id: ['8', '9'], timestamp: started } as unknown as GameModeSettings;
    const replies: unknown[][] = [];
    const reply = { next: (challenges: unknown) => void replies.push(challenges as unknown[]) };
    line = first;
    await saving.save(history, settings, reply);
    expect(TestBed.inject(AppStore).pendingGameSaves).toHaveLength(waiting);
    if (line === 'drop') line = 'sound';
    await saving.save(history, settings, reply, true);
    expect(replies.map(({ length }) => length)).toEqual([told, later]);
    expect(api.newVorlslam.mock.calls.map(([, , opponents]) => opponents.join())).toEqual(sent);
    expect(api.newVorlslam.mock.calls[0][3]).toEqual(['2-y', '4-n']);
  });

  it.each([
    ['refuses', throwError(() => ({ status: 403 }))],
    // A challenge that was deleted meanwhile is left out of the answer.
    ['has no more', of([])],
  ])('that the service %s is told apart from one that was not sent, and is not kept', async (_what, answer) => {
    const settings = { userid: 7, opponent_id: ['8'], timestamp: started } as unknown as GameModeSettings;
    const reply = { next: vi.fn() };
    api.newVorlslam.mockReturnValueOnce(answer);
    await TestBed.inject(ChallengeSavingService).save(history, settings, reply);
    // Null means that no challenge came of the score, while an empty list means that the outcome
    // isn't known.
    expect(reply.next.mock.calls).toEqual([[null]]);
    expect(TestBed.inject(AppStore).pendingGameSaves).toEqual([]);
  });
});
