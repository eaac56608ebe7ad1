/*
 * Draws one stage as a button with its countdown and the people waiting, and reports a press
 * without changing any choice itself. The parent hands in a fresh stage every second, but only a
 * new game key or band makes it follow another roster. Players from that roster and, for type 'f',
 * generated bots merge into one list for the template.
 */
import { Component, computed, inject, input, output } from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import { combineLatest, distinctUntilChanged, finalize, switchMap } from 'rxjs';
import { AppStore } from '#app/core/state/app.store';
import type { StageEntry } from '#app/game/engine/catalogue/game-mode-settings';
import type { LiveGameType, LivePlayer } from '#app/game/engine/live/live-player';
import { PlayService } from '#app/game/engine/play.service';
import { AvatarComponent } from '#app/kit/avatar/avatar.component';
import { LoadExternallyPipe } from '#app/kit/pipes/load-externally.pipe';
import { BotService } from '#app/play/modes/live/bots/bot.service';
import type { ChosenBand } from './live-stage';
import type { StageTime } from './stage-timetable';

/** Shows one stage: when its game begins, and who waits there. */
@Component({
  selector: 'qlv-game-stage',
  imports: [AvatarComponent, LoadExternallyPipe, TranslatePipe],
  template: `
    <button type="button" [attr.aria-pressed]="selected()" (click)="chosen.emit()">
      <img alt="" clutter [src]="'/assets/game-stages/' + definition().img | loadExternally" />
      <strong>
        {{
          (gameType() === 'f' ? 'PLAY.festivalStageNames' : 'PLAY.arenaStageNames')
            | translate: { stage: definition().name }
        }}
      </strong>
      <span class="players" aria-hidden="true">
        @if (selected()) {
          <qlv-avatar [url]="store.user?.image" [size]="56" [bg]="false" [border]="false" />
        }
        @for (player of players(); track player.id) {
          <qlv-avatar [url]="player.image" [size]="35" [bg]="false" [border]="false" />
        }
      </span>
      <span class="clock" role="timer">{{ stage().time }}</span>
    </button>
  `,
  styleUrl: './game-stage.component.scss',
})
export class GameStageComponent {
  protected readonly store = inject(AppStore);
  private readonly play = inject(PlayService);
  private readonly bots = inject(BotService);

  readonly stage = input.required<StageTime>();
  readonly definition = input.required<StageEntry>();
  readonly gameType = input.required<LiveGameType>();
  readonly selected = input(false);
  readonly selectedBand$ = input.required<ChosenBand>();
  readonly chosen = output<void>();

  /**
   * Each tick brings a new stage object, yet this number changes only with the next game, so
   * roster and bots are not requested again every second.
   */
  private readonly timestamp = computed(() => this.stage().timestamp);
  /**
   * On a new key or band, switchMap drops the old stream first, and its finalize unsubscribes with
   * the old values; destroying the component does the same. The required inputs have no value
   * during construction, so toObservable reads them later, in an effect.
   */
  private readonly roster = toSignal(
    combineLatest([
      toObservable(this.timestamp),
      toObservable(this.selectedBand$).pipe(switchMap((band$) => band$)),
    ]).pipe(
      distinctUntilChanged(([key, band], [nextKey, nextBand]) => key === nextKey && band === nextBand),
      switchMap(([key, band]) =>
        this.play
          .getStageUsers(this.gameType(), key, band?.id)
          .valueChanges()
          .pipe(finalize(() => this.play.unsubscribeStage(this.gameType(), key, band?.id))),
      ),
    ),
    { initialValue: [] as LivePlayer[] },
  );
  private readonly company = computed(() => (this.gameType() === 'f' ? this.bots.generateBots(this.timestamp()) : []));

  protected readonly players = computed(() => {
    const { time } = this.stage();
    // The template draws the user's own avatar itself. Without a user, Number() gives NaN, which
    // equals nothing, so everybody stays.
    const people = this.roster().filter(({ id }) => Number(id) !== Number(this.store.user?.id));
    // The time counts down, so a bot with joinTime 40 and leaveTime 10 shows from 39 to 11.
    const bots = this.company().filter(({ joinTime = 0, leaveTime = 0 }) => joinTime > time && leaveTime < time);
    return [...people.map(({ id, i }) => ({ id, image: i })), ...bots.map(({ id, image }) => ({ id, image }))];
  });
}
