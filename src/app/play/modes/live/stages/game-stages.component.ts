import {
  Component,
  computed,
  DestroyRef,
  effect,
  inject,
  input,
  isDevMode,
  output,
  signal,
  untracked,
} from '@angular/core';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import { BehaviorSubject, defer, skip } from 'rxjs';
import { AuthUiService } from '#app/auth/auth-ui.service';
import { TimeService } from '#app/core/display/time.service';
import { DailyPlayService } from '#app/core/domain/play/daily-play.service';
import { AppStore } from '#app/core/state/app.store';
import type { GameModeSettings } from '#app/game/engine/catalogue/game-mode-settings';
import type { LiveGameType } from '#app/game/engine/live/live-player';
import { PlayService } from '#app/game/engine/play.service';
import { WellbeingBlockedPanelComponent } from '#app/kit/wellbeing/wellbeing-blocked-panel.component';
import { GameStageComponent } from './game-stage.component';
import type { ChosenBand, LiveStage } from './live-stage';
import { minute, slot, stageTimes, type StageTime } from './stage-timetable';

interface Choice {
  id: number;
  /** Key of the game that the user has joined. */
  timestamp: number;
  bandId?: number;
  spectate: boolean;
}

/** Shows the four stages of a live mode. Whoever waits on one when its game begins takes part in it. */
@Component({
  selector: 'qlv-game-stages',
  imports: [GameStageComponent, MatButton, TranslatePipe, WellbeingBlockedPanelComponent],
  template: `
    @if (blocked()) {
      <qlv-wellbeing-blocked-panel variant="card" />
    }
    @for (stage of blocked() ? [] : stages(); track stage.id) {
      <li [class.chosen]="choice()?.id === stage.id" [class.moves]="justBegun()" [style.--place]="$index">
        <qlv-game-stage
          [stage]="stage"
          [definition]="game().stages![stage.id]"
          [gameType]="gameType()"
          [selected]="choice()?.id === stage.id && !choice()?.spectate"
          [selectedBand$]="selectedBand$()"
          (chosen)="select(stage)"
        />
        @if (maySpectate()) {
          <button
            matButton="elevated"
            [attr.aria-pressed]="choice()?.id === stage.id && !!choice()?.spectate"
            (click)="spectate(stage)"
          >
            {{ 'PLAY.preview.spectateMode' | translate }}
          </button>
        }
      </li>
    }
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--space-3);
    }
    li {
      display: grid;
      gap: var(--space-2);
      list-style: none;
      transition: padding var(--motion) var(--ease);
    }
    li > button {
      justify-self: end;
    }
    .moves {
      animation: rise 1s var(--ease) calc(var(--place) * 100ms) backwards;
    }
    /* The stage whose game has begun comes back at the end of the list. */
    .moves:last-child {
      animation-name: arrive;
    }
    .chosen {
      padding-inline-start: 10px;
    }
    [aria-pressed='true'] {
      --mat-button-protected-container-color: var(--highlight);
      --mat-button-protected-label-text-color: var(--on-highlight);
    }
    @keyframes rise {
      from {
        transform: translateY(calc(100% + var(--space-3)));
      }
    }
    @keyframes arrive {
      from {
        transform: translateY(50%) scale(0.8);
        opacity: 0;
      }
    }
    @media (prefers-reduced-motion: reduce) {
      .moves,
      .moves:last-child {
        animation: none;
      }
    }
  `,
  host: { '[attr.role]': "blocked() ? null : 'list'" },
})
export class GameStagesComponent {
  private readonly store = inject(AppStore);
  private readonly time = inject(TimeService);
  private readonly play = inject(PlayService);
  private readonly authUi = inject(AuthUiService);
  private readonly dailyPlay = inject(DailyPlayService);
  private readonly destroyRef = inject(DestroyRef);

  readonly game = input.required<GameModeSettings>();
  readonly selectedBand$ = input.required<ChosenBand>();
  /** Tells that the game of the chosen stage has begun. */
  readonly selected = output<LiveStage>();

  protected readonly gameType = computed(() => this.game().id as LiveGameType);
  protected readonly stages = signal(stageTimes(this.time.correctedTime));
  /** True while the rows change places, after a game has begun. */
  protected readonly justBegun = computed(() => this.stages()[0].time >= slot - 1);
  protected readonly choice = signal<Choice | null>(null);
  /** Managers may watch the Arena; in a developer's build also the Festival. */
  protected readonly maySpectate = computed(() => this.store.isManager && (this.gameType() === 'a' || isDevMode()));
  /** Whether the pupil's time for today is up. */
  protected readonly blocked = computed(() => this.dailyPlay.blocks(this.game().slug));
  private clockOffset = this.time.timeOffsetMs;

  constructor() {
    const timer = setInterval(() => this.tick(), 1000);
    this.destroyRef.onDestroy(() => {
      clearInterval(timer);
      this.leave();
    });
    effect(() => {
      if (this.blocked()) untracked(() => this.leave());
    });
    effect((onCleanup) => {
      // Another class plays games of its own, so the choice ends with a change of class.
      const subscription = this.selectedBand$()
        .pipe(skip(1))
        .subscribe(() => this.leave());
      onCleanup(() => subscription.unsubscribe());
    });
  }

  protected async select(stage: StageTime): Promise<void> {
    if (this.choice()?.id === stage.id && !this.choice()?.spectate) return this.leave();
    if (this.choice()?.spectate) this.leave();
    // Whoever has left the page meanwhile must not come on the stage.
    if ((await this.authUi.checkExpiredLoginTime()) || this.destroyRef.destroyed) return;
    this.choose(stage.id, false);
  }

  protected spectate(stage: StageTime): void {
    if (this.choice()?.id === stage.id && this.choice()?.spectate) this.leave();
    else this.choose(stage.id, true);
  }

  private choose(id: number, spectate: boolean): void {
    this.leave();
    const { timestamp } = this.stageOf(id);
    const bandId = this.selectedBand$().value?.id;
    this.choice.set({ id, timestamp, bandId, spectate });
    this.play.joinStage(this.gameType(), timestamp, bandId, spectate);
  }

  private leave(): void {
    const choice = this.choice();
    if (!choice) return;
    this.choice.set(null);
    this.play.leaveStage(this.gameType(), choice.timestamp, choice.bandId);
  }

  private tick(): void {
    this.stages.set(stageTimes(this.time.correctedTime));
    const wasCorrected = Math.abs(this.time.timeOffsetMs - this.clockOffset) >= 1000;
    this.clockOffset = this.time.timeOffsetMs;
    const choice = this.choice();
    if (!choice || this.stageOf(choice.id).timestamp === choice.timestamp) return;
    // After a correction of the device's clock the stage has another next game, though none has begun.
    if (wasCorrected) this.choose(choice.id, choice.spectate);
    else this.start(choice);
  }

  /** Hands the game that has begun on to its page. The pupil stays in the game: only the choice is over. */
  private start({ id, timestamp, bandId, spectate }: Choice): void {
    this.choice.set(null);
    // A device that slept through the start has missed the game.
    if (this.stageOf(id).timestamp - timestamp > minute)
      return this.play.leaveStage(this.gameType(), timestamp, bandId);
    const roster = this.play.getStageUsers(this.gameType(), timestamp, bandId);
    const definition = this.game().stages![id];
    this.selected.emit({
      ...definition,
      id,
      timestamp,
      spectate,
      // The game's page asks for the roster anew, since the tile is just now giving this one up.
      users$: defer(() => roster.valueChanges()),
      band$: new BehaviorSubject(this.selectedBand$().value),
      // Nothing reads these two.
      room: '',
      time: minute,
    });
  }

  private stageOf(id: number): StageTime {
    return this.stages().find((stage) => stage.id === id)!;
  }
}
