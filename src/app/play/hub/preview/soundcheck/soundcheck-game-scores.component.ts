import { Component, computed, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DatePipe } from '#app/core/display/date.pipe';
import { AppStore, type SoundcheckGameRecord } from '#app/core/state/app.store';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';

interface SoundcheckAnswer {
  question: { left: number; right: number };
  /** The pupil's answer; -1 when nothing was typed. */
  val: number;
  correct: boolean;
}

/** Lists the questions of one Soundcheck game with the pupil's answers. */
@Component({
  selector: 'qlv-soundcheck-game-scores',
  imports: [DatePipe, DvIconComponent, TranslatePipe],
  templateUrl: './soundcheck-game-scores.component.html',
  styleUrl: './soundcheck-game-scores.component.scss',
})
export class SoundcheckGameScoresComponent {
  private readonly store = inject(AppStore);

  readonly dataset = input.required<SoundcheckGameRecord>();
  /** All games, the oldest first. */
  readonly games = input<readonly SoundcheckGameRecord[]>([]);

  protected readonly label = this.store.isMerrowin ? 'PLAY.preview.timeTrialNo' : 'PLAY.preview.soundcheckNo';
  protected readonly answers = computed(() => (this.dataset().answers as SoundcheckAnswer[] | undefined) ?? []);
  /** Place of the game, counted from 1 for the latest. */
  protected readonly gamePositionNum = computed(
    () => this.games().length - this.games().findIndex(({ when_ts }) => when_ts === this.dataset().when_ts),
  );
}
