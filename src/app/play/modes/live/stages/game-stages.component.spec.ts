/*
 * Runs the list of stages against a hand-set clock and a mocked PlayService, with the tiles left
 * as bare elements. It joins a stage, shifts the clock, then lets the game begin, checking which
 * key is left, joined or emitted.
 */
import { NO_ERRORS_SCHEMA } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService } from '@ngx-translate/core';
import { BehaviorSubject, NEVER } from 'rxjs';
import { AuthUiService } from '#app/auth/auth-ui.service';
import { TimeService } from '#app/core/display/time.service';
import { PlayService } from '#app/game/engine/play.service';
import { GameStageComponent } from './game-stage.component';
import { GameStagesComponent } from './game-stages.component';

it('a corrected clock takes the pupil along to the next game of the stage, and begins none', async () => {
  // Must come before the component is created, whose constructor starts the interval. Promises
  // stay real.
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
  onTestFinished(() => void vi.useRealTimers());
  // A game's key is its start less 15 seconds: the one of 1035 begins at 1050, the stage's next at 1110.
  const time = { correctedTime: 1000, timeOffsetMs: 0 };
  const play = { joinStage: vi.fn(), leaveStage: vi.fn(), getStageUsers: () => ({ valueChanges: () => NEVER }) };
  TestBed.configureTestingModule({
    providers: [
      provideTranslateService(),
      { provide: TimeService, useValue: time },
      { provide: PlayService, useValue: play },
      { provide: AuthUiService, useValue: { checkExpiredLoginTime: async () => false } },
    ],
  }).overrideComponent(GameStagesComponent, {
    remove: { imports: [GameStageComponent] },
    add: { schemas: [NO_ERRORS_SCHEMA] },
  });
  const fixture = TestBed.createComponent(GameStagesComponent);
  fixture.componentRef.setInput('game', { id: 'f', stages: [{}, {}, {}, {}] });
  fixture.componentRef.setInput('selectedBand$', new BehaviorSubject(null));
  const begun = vi.fn();
  fixture.componentInstance.selected.subscribe(({ timestamp }) => begun(timestamp));
  await fixture.whenStable();
  // At 1000 the last row is stage 1, 50 seconds from its start. Joining follows an awaited login
  // check, hence the waiting below.
  (fixture.nativeElement as HTMLElement).querySelector('li:last-child > *')?.dispatchEvent(new Event('chosen'));
  await vi.waitFor(() => expect(play.joinStage).toHaveBeenLastCalledWith('f', 1035, undefined, false));

  // The offset moves by 100 seconds, at least the 1000 ms that count as a correction, so the tick
  // chooses again instead of starting.
  Object.assign(time, { correctedTime: 1100, timeOffsetMs: -100_000 });
  vi.advanceTimersByTime(1000);
  expect(play.leaveStage).toHaveBeenCalledWith('f', 1035, undefined);
  expect(play.joinStage).toHaveBeenLastCalledWith('f', 1095, undefined, false);
  expect(begun).not.toHaveBeenCalled();

  // Now the offset stays the same while stage 1 moves on to key 1155, so the tick starts 1095; the
  // gap of 60 is not yet a missed game.
  time.correctedTime = 1110;
  vi.advanceTimersByTime(1000);
  expect(begun).toHaveBeenCalledExactlyOnceWith(1095);
});
