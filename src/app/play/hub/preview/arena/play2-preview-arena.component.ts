/*
 * Prepares the data of the Arena preview: `ready` gets its value after the clock has been
 * corrected and a default class chosen, in that order. The computed values turn the roles and
 * classes in the store into the entries from which another class can be chosen. The choice itself
 * lives in the ArenaChoice provided here, which the component shares with its children and which
 * goes when the component goes.
 */
import { Component, computed, inject, input, output, resource } from '@angular/core';
import { MatDivider } from '@angular/material/divider';
import { MatMenuModule } from '@angular/material/menu';
import { TranslatePipe } from '@ngx-translate/core';
import { TimeService } from '#app/core/display/time.service';
import { AppStore } from '#app/core/state/app.store';
import type { GameModeSettings } from '#app/game/engine/catalogue/game-mode-settings';
import { Loaded } from '#app/kit/state/loaded.component';
import type { MultiGameStart } from '#app/play/hub/data/play2.service';
import { Play2GamePreviewComponent } from '#app/play/hub/preview/play2-game-preview.component';
import { Play2SummaryComponent } from '#app/play/hub/preview/play2-summary.component';
import { GameStagesComponent } from '#app/play/modes/live/stages/game-stages.component';
import { ArenaChoice } from './arena-choice';

/** The stages of the Arena, below the choice of whom to race. */
@Component({
  selector: 'qlv-play2-preview-arena',
  imports: [
    GameStagesComponent,
    Loaded,
    MatDivider,
    MatMenuModule,
    Play2GamePreviewComponent,
    Play2SummaryComponent,
    TranslatePipe,
  ],
  providers: [ArenaChoice],
  templateUrl: './play2-preview-arena.component.html',
  styleUrl: './play2-preview-arena.component.scss',
})
export class Play2PreviewArenaComponent {
  protected readonly store = inject(AppStore);
  protected readonly choice = inject(ArenaChoice);
  private readonly time = inject(TimeService);

  readonly selectedGame = input.required<GameModeSettings>();
  readonly gameStarted = output<MultiGameStart>();

  /** The stages need the server's time: by the device's own clock a pupil would miss the others. */
  protected readonly ready = resource({
    // Without params this runs once per component. A rejection of either step puts the resource
    // into its error state, for instance when a pupil's classes can't be loaded.
    loader: async () => {
      await this.time.correctServerOffset();
      await this.choice.selectDefaultBand();
      return true;
    },
  });
  protected readonly isSchool = computed(() => !this.store.isFamily && !this.store.isTutor);
  /**
   * Family is tested first, so it wins if an account is a tutor's as well.
   */
  protected readonly modeText = computed(() => {
    if (this.store.isFamily) return 'PLAY.preview.playFamily';
    return this.store.isTutor ? 'PLAY.preview.playTutees' : 'PLAY.preview.playGroupmates';
  });
  /**
   * `band` is empty where the pupil has no class of that kind; the entry stays in the list all the
   * same. `as const` keeps the arena names as literals, which ArenaChoice demands.
   */
  protected readonly ownClasses = computed(
    () =>
      [
        { arena: 'maths', band: this.store.studentMaths },
        { arena: 'pastoral', band: this.store.studentPastoral },
      ] as const,
  );
  /**
   * The lists fall back to empty ones, so that a store without classes still gives two complete
   * menus.
   */
  protected readonly menus = computed(
    () =>
      [
        {
          arena: 'maths',
          label: 'COMMON.mathsBand',
          none: 'PLAY.preview.noMathsBands',
          favourites: this.store.favMathsBands ?? [],
          others: this.store.nonfavMathsBands ?? [],
        },
        {
          arena: 'pastoral',
          label: 'COMMON.pastoralBand',
          none: 'PLAY.preview.noPastoralBands',
          favourites: this.store.favPastoralBands ?? [],
          others: this.store.nonfavPastoralBands ?? [],
        },
      ] as const,
  );
}
