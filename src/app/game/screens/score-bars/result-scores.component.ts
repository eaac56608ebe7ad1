import { NgTemplateOutlet } from '@angular/common';
import { afterNextRender, Component, computed, inject, input, isDevMode, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { environment } from '#env';
import { NameDisplayFormat } from '#app/core/net/endpoints/school/org-records';
import type { LeaderboardRow, ViruStyles } from '#app/core/net/endpoints/tournament/viru-records';
import { AppStore } from '#app/core/state/app.store';
import { GameService, gameThemes } from '#app/game/engine/game.service';
import { AvatarComponent } from '#app/kit/avatar/avatar.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { CoinsPipe } from '#app/kit/pipes/coins.pipe';
import { HelpDialogDirective } from '#app/kit/dialogs/help/help-dialog.directive';

type Labels = 'position' | 'name' | 'vorlname' | 'org_name' | 'band_name' | 'avatar' | 'total' | 'wrong';
type Marks = 'width' | 'theme' | 'anonymise' | 'awayTeam' | 'team' | 'overLimit';

/** What a bar reads of a row, besides the field that the input `display` names. */
export interface ScoreBarRow extends Partial<Pick<LeaderboardRow, Labels | Marks>> {
  /** "user", "band", "school" or "region". A row of any other type gets a bar without a label. */
  type?: string;
  id?: number | string;
  timePlayed?: number | string;
}

/** The bar's class by the row's `theme`: the viewer's own row, the viewer's school, and other schools. */
const barClasses: Readonly<Record<string, string>> = {
  'bg-accent-5': 'user-bar',
  'bg-warn-5': 'same-school-bar',
  'bg-warn-8': 'not-same-school-bar',
};

/** Pixels of the column with the position, unless the list chooses another width. */
const positionColumn = 40;

/** One row of a ranking: a bar with its label over it. The list ranks the rows and sets the length of each bar. */
@Component({
  selector: 'qlv-result-scores',
  imports: [NgTemplateOutlet, TranslatePipe, AvatarComponent, CoinsPipe, DvIconComponent, HelpDialogDirective],
  templateUrl: './result-scores.component.html',
  styleUrl: './result-scores.component.scss',
  host: {
    '[class]': 'themeClass',
    '[class.over-limit]': 'row().overLimit',
    '[class.reverse]': 'reverse()',
    '[class.outlined]': 'store.a11yTheme',
    '[class.own-text]': 'customTheme()?.resultsBarTextColor',
    '[class.uncut]': 'fontSize() >= 100',
    '[style.font-size.px]': 'fontSize()',
    '[style.--height.px]': 'barHeight()',
    '[style.--score-size.px]': 'fontSize() > 16 ? fontSize() : 25',
    '[style.--own-text]': 'customTheme()?.resultsBarTextColor || null',
    '[style.--own-bar]': 'customTheme()?.resultsBarBgColor || null',
  },
})
export class ResultScoresComponent {
  protected readonly store = inject(AppStore);
  private readonly game = inject(GameService);

  readonly result = input.required<ScoreBarRow>();
  /** What the list ranks. In a list of pupils ("pupil") the bar leaves room for the avatar. */
  readonly type = input<string>('band');
  /** Name of the field that holds the score, in a row of a school, a region or a class. */
  readonly display = input<string | null>();
  /** How staff see pupils' names. In the away team's layout, which only a test asks for so far, everybody does. */
  readonly nameFormat = input<NameDisplayFormat | null>();
  /** How pupils see each other's names. */
  readonly statsName = input<NameDisplayFormat | null>();
  /** The height of the bar and the three sizes below are in pixels. */
  readonly barHeight = input(40);
  readonly fontSize = input(16);
  readonly positionWidth = input(positionColumn);
  readonly scoresWidth = input<number | null>();
  readonly correctAndWrongScores = input<boolean>();
  readonly visibleTimePlayed = input<boolean>();
  readonly customTheme = input<Partial<ViruStyles> | null>();
  /** No list passes this or the three inputs below yet. */
  readonly hideNames = input<boolean>();
  readonly isHomeTeam = input(false);
  /** Draws the row from right to left. */
  readonly reverse = input<boolean>();
  /** A list that changes a row in place also changes this, so that the bar is drawn anew. */
  readonly changeDetect = input<unknown>();
  /** Emits only while developing, and for the makers' test organisation. */
  readonly scoreClicked = output();

  protected readonly themeClass = this.viewersTheme();

  protected readonly row = computed(() => {
    this.changeDetect();
    return { ...this.result() };
  });
  /** No list sets `team` yet. */
  protected readonly away = computed(() => this.row().team === 'away');
  protected readonly barClass = computed(() => barClasses[this.row().theme ?? ''] ?? 'score-bar-colour');
  /** Length of the bar in percent of the room that it has; 0 for a width like "0 0 0%". */
  protected readonly length = computed(() => Math.max(0, Number.parseFloat(this.row().width ?? '') || 0));
  protected readonly trackStart = computed(() =>
    this.type() === 'pupil' && this.row().position ? this.positionWidth() + this.barHeight() : positionColumn,
  );

  /** The name of a school, a region or a class; null for any other row. */
  protected readonly groupName = computed(() => {
    const { type, name = '', org_name = '', band_name = '' } = this.row();
    if (type === 'band') return [band_name, org_name].filter(Boolean).join(' - ');
    if (type === 'school') return org_name ?? '';
    return type === 'region' ? (name ?? '') : null;
  });
  protected readonly groupScore = computed(() => (this.row() as Record<string, unknown>)[this.display() ?? '']);

  protected readonly hidden = computed(() => !!this.row().anonymise && this.store.isStudent);
  protected readonly own = computed(() => Number(this.row().id) === Number(this.store.user?.id));
  protected readonly format = computed(() =>
    this.store.isStudent && !this.away() ? this.statsName() : this.nameFormat(),
  );
  protected readonly pupilName = computed(() => {
    const { name, vorlname, awayTeam } = this.row();
    switch (this.format()) {
      case NameDisplayFormat.Initial:
        return name;
      case NameDisplayFormat.Vorl:
        return vorlname;
      case NameDisplayFormat.Both:
        return awayTeam && this.store.isStudent && !this.away()
          ? vorlname
          : [vorlname, name].filter(Boolean).join(' - ');
      default:
        return '';
    }
  });
  protected readonly twoLines = computed(() => !!this.row().band_name && !!(this.row().name || this.row().vorlname));
  protected readonly clickable = computed(() => isDevMode() || Number(this.store.org?.id) === environment.testOrgId);

  constructor() {
    // The list sees this in its own row, and may then rely on a drawn row having a name.
    afterNextRender(() => (this.result().name ??= ''));
  }

  private viewersTheme(): string {
    const flags = this.store.isStudent ? this.game.getTheme() : this.game.getAdminTheme();
    return gameThemes.find((name) => flags[name]) ?? 'purple';
  }
}
