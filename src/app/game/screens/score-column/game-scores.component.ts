import {
  afterNextRender,
  Component,
  computed,
  DestroyRef,
  effect,
  type ElementRef,
  inject,
  input,
  signal,
  viewChild,
} from '@angular/core';
import { toObservable, toSignal } from '@angular/core/rxjs-interop';
import type { Observable } from 'rxjs';
import { afterFrame } from '#app/core/display/frames';
import { VorlStatusCounts } from '#app/core/domain/play/vorl-status-counts';
import { AppStore } from '#app/core/state/app.store';
import { follow, latest } from '#app/core/state/latest';
import { GameService } from '#app/game/engine/game.service';
import type { LivePlayer } from '#app/game/engine/live/live-player';
import { PanelLookDirective } from '#app/game/keypads/drawing/panel-look.directive';
import { hasSameContent } from '#app/kit/state/same-content';
import { GameScoreAvatarComponent } from './game-score-avatar.component';
import { GameScoreMarkersComponent } from './game-score-markers.component';
import { lanesOf, rungsOf, scaleFor } from './score-scale';

/** What the column shows of a simulated player. */
interface ScoreColumnBot {
  /** Correct answers so far. */
  correct: number;
  /** Avatar image name. */
  image: string;
}

interface Rival {
  key: string;
  /** Avatar image name. */
  image?: string | null;
  score: number;
  /** Whether the score is within the part that the column shows, or just outside. */
  isNear: boolean;
}

/** From this width and height on, in pixels, a column has room for large avatars. */
const roomy = 420;
/** Pixels at the right end of the column that are kept for the names of the statuses. */
const labelRoom = 140;
/**
 * Milliseconds between two avatars that are added to the column. In its first second a whole class has its first right
 * answer, and the game would halt while all their avatars are drawn at once.
 */
const newcomerEvery = 100;
/** With more players than this there is no room for simulated ones. */
const crowd = 15;

/**
 * The score column. The pupil's avatar climbs past the statuses, one step for each correct answer, beside classmates or
 * simulated players.
 */
@Component({
  selector: 'qlv-game-scores',
  imports: [GameScoreAvatarComponent, GameScoreMarkersComponent],
  template: `
    @if (store.appInfo.gamePlay.showGuitar) {
      <div class="guitar"><img [src]="guitar()" alt="" /></div>
    }
    <div #area class="area">
      @if (height(); as height) {
        <qlv-game-score-markers
          [height]="height"
          [scale]="scale()"
          [statuses]="statuses()"
          [score]="score()"
          [festivalMode]="festivalMode()"
        />
        <qlv-game-score-avatar
          side="left"
          [image]="avatar()"
          [score]="score()"
          [scale]="scale()"
          [size]="sizes().own"
        />
        @for (rival of climbers(); track rival.key) {
          <qlv-game-score-avatar
            [hidden]="!rival.isNear"
            [image]="rival.image"
            [score]="rival.score"
            [scale]="opponentScale()"
            [size]="sizes().rival"
            [offset]="rival.offset"
          />
        }
      }
    </div>
  `,
  styleUrl: './game-scores.component.scss',
  hostDirectives: [PanelLookDirective],
})
export class GameScoresComponent {
  protected readonly store = inject(AppStore);
  private readonly games = inject(GameService);

  /** The pupil's correct answers so far. */
  readonly score = input(0);
  /** Avatar image name. */
  readonly avatar = input<string | null>();
  /** All players of a live game, including the pupil. */
  readonly users$ = input<Observable<LivePlayer[]>>();
  readonly bots$ = input<Observable<readonly ScoreColumnBot[]>>();
  /** Leaves room above the ladder for what the Festival shows there. */
  readonly festivalMode = input(false);
  /** Seconds of the whole game. */
  readonly gameLength = input(60);

  private readonly area = viewChild.required<ElementRef<HTMLElement>>('area');
  /** Pixels; 0 until the column has been laid out. */
  protected readonly height = signal(0);
  private readonly width = signal(0);
  /** Widths of the avatars in pixels. A small column has small ones, so that the names of the statuses can be read. */
  protected readonly sizes = computed(() =>
    Math.min(this.width(), this.height()) < roomy ? { own: 96, rival: 52 } : { own: 140, rival: 60 },
  );
  protected readonly guitar = computed(() => this.games.getGuitarSVGPath());
  protected readonly scale = computed(() => scaleFor(this.height(), this.score()), { equal: hasSameContent });
  /** Opponents follow the ladder a frame later, since moving everything at once would hold up the game. */
  protected readonly opponentScale = toSignal(toObservable(this.scale).pipe(afterFrame()), {
    initialValue: scaleFor(0, 0),
  });
  protected readonly statuses = computed(() =>
    rungsOf(new VorlStatusCounts(this.store.vorlStatuses).items, this.gameLength()),
  );

  private readonly users = latest(() => this.users$());
  private readonly opponents = computed((): Rival[] => {
    const { startScore, topMark } = this.opponentScale();
    const own = Number(this.store.user?.id);
    return (this.users() ?? [])
      .filter(({ id }) => Number(id) !== own)
      .map(({ id, i, c = 0 }) => ({
        key: `player ${id}`,
        image: i,
        score: c,
        isNear: c > 0 && c > startScore - 2 && c < topMark + 2,
      }));
  });
  private readonly bots = latest(() => this.bots$());
  private readonly showBots = signal(true);
  private readonly rivals = computed(() => {
    const bots = this.showBots() ? (this.bots() ?? []) : [];
    const rivals: Rival[] = [
      ...this.opponents(),
      ...bots.map(({ image, correct }, index) => ({ key: `bot ${index}`, image, score: correct, isNear: true })),
    ];
    const { own, rival } = this.sizes();
    const near = rivals.filter(({ isNear }) => isNear);
    const scores = near.map(({ score }) => score);
    const lanes = lanesOf(scores, this.width() - own - rival - labelRoom, 0.7 * rival);
    return rivals.map((each) => ({ ...each, offset: own + (lanes[near.indexOf(each)] ?? 0) }));
  });
  /** Keys of the rivals who have come into the column since the game began. */
  private readonly met = signal<ReadonlySet<string>>(new Set());
  private readonly newcomer = computed(
    () => this.rivals().find(({ key, isNear }) => isNear && !this.met().has(key))?.key,
  );
  /** Rivals who leave the column are hidden and not removed, since many come back all the time. */
  protected readonly climbers = computed(() => this.rivals().filter(({ key }) => this.met().has(key)));

  constructor() {
    follow(
      () => this.users$(),
      (users) => {
        if (users.length > crowd) this.showBots.set(false);
      },
    );
    effect((onCleanup) => {
      const newcomer = this.newcomer();
      if (!newcomer) return;
      const timer = setTimeout(() => this.met.update((met) => new Set(met).add(newcomer)), newcomerEvery);
      onCleanup(() => clearTimeout(timer));
    });
    const destroyRef = inject(DestroyRef);
    afterNextRender(() => {
      const area = this.area().nativeElement;
      const observer = new ResizeObserver(() => {
        this.height.set(area.clientHeight);
        this.width.set(area.clientWidth);
      });
      observer.observe(area);
      destroyRef.onDestroy(() => observer.disconnect());
    });
  }
}
