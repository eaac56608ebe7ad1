import {
  afterNextRender,
  Component,
  computed,
  DOCUMENT,
  type ElementRef,
  inject,
  input,
  output,
  signal,
  viewChild,
} from '@angular/core';
import { translate, TranslatePipe } from '@ngx-translate/core';
import { DailyPlayService } from '#app/core/domain/play/daily-play.service';
import { AppStore } from '#app/core/state/app.store';
import type { GameModeSettings } from '#app/game/engine/catalogue/game-mode-settings';
import type { UserResults } from '#app/game/engine/running/running-game';
import { LoadingComponent } from '#app/kit/cards/loading.component';
import { DialogService } from '#app/kit/dialogs/dialog.service';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { ToldDirective } from '#app/kit/focus/told.directive';
import { LoadExternallyPipe } from '#app/kit/pipes/load-externally.pipe';
import { ToFixedPipe } from '#app/kit/pipes/to-fixed.pipe';
import { GameQuestionsListDialogComponent } from './game-questions-list-dialog.component';
import { GameSessionSummaryComponent } from './game-session-summary.component';

const characters = ['Air', 'Alto', 'Tev', 'Dazzle', 'Electra', 'Groove', 'Pop', 'Vorx', 'Spark', 'Star', 'Vibe'];

/** Shows what a game has brought the pupil, and where to go from here. "See more" opens the mode's own details. */
@Component({
  selector: 'qlv-game-results-details',
  imports: [
    DvIconComponent,
    GameSessionSummaryComponent,
    LoadExternallyPipe,
    LoadingComponent,
    ToFixedPipe,
    ToldDirective,
    TranslatePipe,
  ],
  templateUrl: './game-results-details.component.html',
  styleUrl: './game-results-details.component.scss',
})
export class GameResultsDetailsComponent {
  private readonly store = inject(AppStore);
  private readonly dailyPlay = inject(DailyPlayService);
  private readonly dialog = inject(DialogService);

  /** Null until the results are known. */
  readonly userResults = input<UserResults | null>();
  readonly gameMode = input.required<GameModeSettings>();
  readonly gigMode = input(false);
  readonly isMtcGame = input(false);
  /** No page hides them yet. */
  readonly showCoins = input(true);
  /** Translation key of the title over what "See more" opens. */
  readonly resultsText = input<string>();

  readonly playAgain = output();
  readonly back = output();
  readonly startGig = output();

  private readonly heading = viewChild.required<ElementRef<HTMLElement>>('heading');
  protected readonly infoShown = signal(false);
  protected readonly character = signal(randomCharacter());

  protected readonly playAgainBlocked = computed(
    () => this.store.isStudent && this.dailyPlay.limitReached() && !this.dailyPlay.sessionOpenFor(this.gameMode().slug),
  );
  protected readonly canPlayAgain = computed(
    () => this.gameMode().players === 'solo' && !this.gigMode() && !this.isMtcGame() && !this.playAgainBlocked(),
  );
  /** The warm-up of the national check earns none. */
  protected readonly earnsCoins = computed(() => this.showCoins() && this.gameMode().mtcGameType !== 1);
  private readonly sentence = translate('PLAY.spokenResults', () => {
    const { coins = 0, correct = 0, wrong = 0, speed = null } = this.userResults() ?? {};
    // A game without a clock has no speed.
    const hasSpeed = speed != null;
    return { coins, correct, wrong, speed, earns: this.earnsCoins(), hasSpeed, several: Number(speed) > 1 };
  });
  /** The whole outcome in one sentence, for screen readers. */
  protected readonly spoken = computed(() => (this.userResults() ? this.sentence() : ''));

  constructor() {
    const document = inject(DOCUMENT);
    document.defaultView?.scrollTo({ top: 0 });
    // The game had the focus. Whoever still types presses nothing here.
    afterNextRender(() => {
      if (document.activeElement === document.body) this.focusHeading();
    });
  }

  toggleInfo(): void {
    this.infoShown.update((shown) => !shown);
    this.focusHeading();
  }

  private focusHeading(): void {
    this.heading().nativeElement.focus({ preventScroll: true });
  }

  // No screen asks for what follows yet

  gig(): void {
    this.startGig.emit();
  }

  resetCharacter(): void {
    this.character.set(randomCharacter());
  }

  /** Lists the facts from which the game's questions were made. */
  showWeakestFacts(): void {
    const { weakestFacts, history } = this.gameMode();
    const data = { questions: weakestFacts ?? [], history: (history ?? []).map(({ question }) => question) };
    this.dialog.open(GameQuestionsListDialogComponent, { data });
  }
}

const randomCharacter = () =>
  `/assets/images/characters/${characters[Math.floor(Math.random() * characters.length)]}.png`;
