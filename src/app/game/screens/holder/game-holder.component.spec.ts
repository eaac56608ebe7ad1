/*
 * Checks how the holder moves a running game on after a countdown, when it hands a game to the
 * tracker, and how a replay meets the limit of the day. Each test puts a game at a chosen stage
 * into the holder through `host`, with an empty template, then calls its methods or changes its
 * inputs. The mocks are shared and set anew before each test.
 */
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { BehaviorSubject, NEVER } from 'rxjs';
import { DailyPlayService } from '#app/core/domain/play/daily-play.service';
import type { GameModeSettings } from '#app/game/engine/catalogue/game-mode-settings';
import { gameStages, type RunningGame, type StageName } from '#app/game/engine/running/running-game';
import { AbandonedGameTracker } from '#app/game/left-games/abandoned-game.tracker';
import { GameHolderComponent } from './game-holder.component';
import { GameHolderService } from './game-holder.service';

const gamemode = { slug: 'garage', players: 'solo' } as GameModeSettings;

/**
 * The first stage is a record from the game's own list. `NEVER` keeps clock and results silent, so
 * the stage changes only when a test or the holder moves it.
 */
function game(stage: StageName): RunningGame {
  const stages = gameStages();
  const stage$ = new BehaviorSubject(stages.find((record) => record.stage === stage)!);
  return { stages, stage$, results$: NEVER, countdown$: NEVER } as unknown as RunningGame;
}

describe('GameHolderComponent', () => {
  const dailyPlay = { blocks: vi.fn(), isLastGame: vi.fn() };
  const restartGame = vi.fn();
  const trackGame = vi.fn();

  beforeEach(() => {
    trackGame.mockReset();
    dailyPlay.blocks.mockReset().mockReturnValue(false);
    dailyPlay.isLastGame.mockReset().mockReturnValue(false);
    restartGame.mockReset().mockResolvedValue(true);
    const holderService = { restartGame, initialize: () => undefined, cleanup: () => undefined };
    // The holder's constructor chains `.catch` on this result, so it has to be a promise.
    const tracker = { trackGame, checkForAbandonedGames: () => Promise.resolve() };
    TestBed.configureTestingModule({
      providers: [
        provideTranslateService(),
        { provide: DailyPlayService, useValue: dailyPlay },
        { provide: GameHolderService, useValue: holderService },
        { provide: AbandonedGameTracker, useValue: tracker },
      ],
    }).overrideComponent(GameHolderComponent, { set: { template: '', imports: [] } });
  });

  async function host(first: RunningGame) {
    const fixture = TestBed.createComponent(GameHolderComponent);
    const show = async (shown: RunningGame) => {
      fixture.componentRef.setInput('game', shown);
      fixture.componentRef.setInput('stage', shown.stage$.value);
      await fixture.whenStable();
    };
    // Must come before the first `show`: the tracking effect reads this required input and would
    // throw without it.
    fixture.componentRef.setInput('gamemode', gamemode);
    await show(first);
    const asked = vi.fn();
    fixture.componentInstance.resetter.subscribe(asked);
    return { holder: fixture.componentInstance, show, asked };
  }

  // The last row takes a stage that is neither `countdown` nor `preEnd`, where the call changes
  // nothing.
  it.each([
    ['countdown', 'game'],
    ['preEnd', 'end'],
    ['game', 'game'],
  ] as const)('a countdown that is complete leads from %s to %s', async (from, to) => {
    const running = game(from);
    (await host(running)).holder.countdownComplete();
    expect(running.stage$.value.stage).toBe(to);
  });

  it('tracks each game that it shows, once', async () => {
    const first = game('countdown');
    const { show } = await host(first);
    first.stage$.next({ stage: 'game' });
    // The tracking effect depends on `game` alone, so a new stage of the same game doesn't run it
    // again.
    await show(first);
    expect(trackGame.mock.calls).toEqual([[first, gamemode]]);
    const next = game('countdown');
    await show(next);
    expect(trackGame.mock.calls.slice(1)).toEqual([[next, gamemode]]);
  });

  it('keeps to the limit of the day, and tells of its last game first', async () => {
    const { holder, asked } = await host(game('end'));
    dailyPlay.blocks.mockReturnValue(true);
    holder.playAgain();
    dailyPlay.blocks.mockReturnValue(false);
    dailyPlay.isLastGame.mockReturnValue(true);
    holder.playAgain();
    // Covers both calls above: the first returns at the limit, the second only raises the warning.
    expect(restartGame).not.toHaveBeenCalled();
    holder.onLastGameWarningClosed();
    await vi.waitFor(() => expect(asked).toHaveBeenCalledTimes(1));
  });
});
