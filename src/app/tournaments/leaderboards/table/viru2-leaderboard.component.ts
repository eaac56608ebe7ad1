import { Component, computed, effect, inject, input, linkedSignal, output, resource } from '@angular/core';
import { MatTooltip } from '@angular/material/tooltip';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { NameDisplayService } from '#app/core/domain/names/name-display.service';
import { NameDisplayFormat } from '#app/core/net/endpoints/school/org-records';
import { AppStore } from '#app/core/state/app.store';
import { AvatarComponent } from '#app/kit/avatar/avatar.component';
import { FigurePipe } from '#app/kit/pipes/figure.pipe';
import { LocaleService } from '#app/kit/pipes/locale.service';
import type { RankedRow, Viru2LeaderboardFilter } from '#app/tournaments/data/leaderboard-records';
import type { Viru2LeaderboardKind } from '#app/tournaments/leaderboards/leaderboard-kinds';
import { Viru2LeaderboardColNameComponent } from './viru2-leaderboard-col-name.component';
import { Viru2LeaderboardColPositionComponent } from './viru2-leaderboard-col-position.component';
import { Viru2LeaderboardRowBackBarComponent } from './viru2-leaderboard-row-back-bar.component';

/** Pixels. Rows are as high, or higher with large letters. */
const avatarSize = 60;
/** So many of the best rows are shown. After them only rows of the viewer's own school follow. */
const maxResultsSize = 50;
/** Rows are drawn in portions of this size, so that the page answers in between. */
const rowsAtOnce = 10;

/** The rows of one leaderboard, each over a bar of its score. */
@Component({
  selector: 'qlv-viru2-leaderboard',
  imports: [
    AvatarComponent,
    FigurePipe,
    MatTooltip,
    TranslatePipe,
    Viru2LeaderboardColNameComponent,
    Viru2LeaderboardColPositionComponent,
    Viru2LeaderboardRowBackBarComponent,
  ],
  templateUrl: './viru2-leaderboard.component.html',
  styleUrl: './viru2-leaderboard.component.scss',
  host: { '[style.--avatar-size.px]': 'avatarSize' },
})
export class Viru2LeaderboardComponent {
  private readonly locale = inject(LocaleService);
  private readonly nameDisplay = inject(NameDisplayService);
  private readonly store = inject(AppStore);
  private readonly translate = inject(TranslateService);

  readonly activeLeaderboard = input.required<Viru2LeaderboardKind>();
  readonly leaderboardSettings = input.required<Viru2LeaderboardFilter>();
  /** The rows, the best first. */
  readonly results = input<readonly RankedRow[]>();
  readonly totalResultCount = input<number>();
  readonly loading = input(false);
  readonly allowCertificates = input(false);
  /** Tells that a row with a certificate was pressed. */
  readonly openCertificates = output();

  protected readonly avatarSize = avatarSize;
  protected readonly maxResultsSize = maxResultsSize;
  protected readonly placeholders = Array.from({ length: maxResultsSize }, (_, index) => index + 1);

  protected readonly isPupilView = computed(() => this.store.isStudent && this.activeLeaderboard().type === 'pupil');
  private readonly format = resource({ loader: () => this.nameDisplay.refresh() });
  /** How names are shown to pupils. Until the school's setting is known, they are hidden as far as possible. */
  private readonly chartShowNames = computed(() =>
    this.format.hasValue() ? this.format.value() : NameDisplayFormat.Vorl,
  );

  /** All rows, with what this viewer may see of each. */
  protected readonly filteredResults = computed(() =>
    (this.results() ?? []).map((row, index, rows) => {
      const isHidden = row.anonymise && this.isPupilView();
      return {
        row,
        avatar: isHidden ? '' : row.avatar,
        vorlname: isHidden ? this.nameOfHidden(row) : row.vorlname,
        resultGap: row.position > (rows[index - 1]?.position ?? 1) + 1,
        nameFormat: this.nameDisplay.applyCrossSchool(this.chartShowNames(), this.isOwnSchool(row)),
      };
    }),
  );
  /**
   * The number of rows that are drawn so far. It begins anew when the viewer loads another leaderboard, but not when
   * this one is renewed.
   */
  private readonly drawnCount = linkedSignal({ source: this.loading, computation: () => rowsAtOnce });
  protected readonly drawn = computed(() => this.filteredResults().slice(0, this.drawnCount()));
  protected readonly maxScore = computed(() => this.results()?.[0]?.score ?? 0);
  /** All scores have the same number of decimals: as many as one of them needs, but three at most. */
  protected readonly decimals = computed(
    () => [0, 1, 2].find((digits) => this.results()?.every(({ score }) => +score.toFixed(digits) === score)) ?? 3,
  );

  protected readonly tableTitle = computed(() => {
    if (this.loading()) return this.translate.instant('viruBoards.loading');
    const shown = Math.min(this.filteredResults().length, maxResultsSize);
    const count = Number(this.totalResultCount() ?? shown);
    const isTop = shown !== count && !this.leaderboardSettings().onlyMySchool;
    const words = { shown, total: this.locale.format(count), type: this.activeLeaderboard().type };
    return this.translate.instant(isTop ? 'viruBoards.topOfType' : 'viruBoards.allOfType', words);
  });
  protected readonly scoreTitle = computed(() => {
    const ranking = this.translate.instant('viruBoards.ranking', { rankBy: this.leaderboardSettings().rankBy });
    return this.loading() ? '-' : `${this.activeLeaderboard().name} ${ranking}`;
  });

  constructor() {
    effect((onCleanup) => {
      if (this.drawnCount() >= this.filteredResults().length) return;
      let step: ReturnType<typeof setTimeout> | undefined;
      // A timer that is set in an animation frame runs after that frame is on the screen.
      const frame = requestAnimationFrame(() => {
        step = setTimeout(() => this.drawnCount.update((count) => count + rowsAtOnce));
      });
      onCleanup(() => {
        cancelAnimationFrame(frame);
        clearTimeout(step);
      });
    });
  }

  private isOwnSchool({ orgId }: RankedRow): boolean {
    return Number(orgId) === Number(this.store.org?.id);
  }

  private nameOfHidden({ userId }: RankedRow): string {
    const isMe = Number(userId) === Number(this.store.user?.id);
    return isMe ? this.store.hiddenMeName : this.store.hiddenName;
  }
}
