/*
 * Derives what a battle's header shows from its record, the shared clock and the viewer in the
 * store. The clock decides whether the battle is upcoming or in play, and so whether closing hours
 * matter and whether a side can lead. The header keeps no open state of its own: a press emits
 * `toggled`, and the host answers through `open`. With `locked`, presses emit nothing.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, computed, inject, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { closedBy, hidesResultsFrom, isActive, isFuture, isStaffView } from '#app/competitions/battle-rules';
import { GroupFormatter } from '#app/competitions/group-formatter';
import { DatePipe } from '#app/core/display/date.pipe';
import type { Competition } from '#app/core/net/endpoints/competition/competition-records';
import { AppStore } from '#app/core/state/app.store';
import { type ChipData, DvChipRowComponent } from '#app/kit/dv/chips/dv-chip-row.component';
import { pngBattleIcon, svgBattleIcon } from '#app/kit/dv/icons/battle-icon';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { CoinsPipe } from '#app/kit/pipes/coins.pipe';
import { FromUnixPipe } from '#app/kit/pipes/from-unix.pipe';
import { BattleClock } from './battle-clock';
import { CompetitionStaffLineComponent } from './competition-staff-line.component';
import { RelativeDatePipe } from './relative-date.pipe';

/** The part of a battle's panel that is always in sight. A press anywhere on it opens or closes the panel. */
@Component({
  selector: 'qlv-competition-header',
  imports: [
    CoinsPipe,
    CompetitionStaffLineComponent,
    DatePipe,
    DvChipRowComponent,
    DvIconComponent,
    FromUnixPipe,
    NgTemplateOutlet,
    RelativeDatePipe,
    TranslatePipe,
  ],
  templateUrl: './competition-header.component.html',
  styleUrl: './competition-header.component.scss',
  host: { '[class.locked]': 'locked()', '(click)': 'locked() || toggled.emit()' },
})
export class CompetitionHeaderComponent {
  protected readonly store = inject(AppStore);
  protected readonly now = inject(BattleClock).now;
  private readonly groupFormatter = inject(GroupFormatter);

  readonly competition = input.required<Competition>();
  readonly open = input(false);
  /** The panel can't be opened. */
  readonly locked = input(false);
  readonly toggled = output();
  readonly duplicate = output();

  /**
   * Templates reach only members of the class, so the imported functions are held in fields.
   */
  protected readonly svgIcon = svgBattleIcon;
  protected readonly pngIcon = pngBattleIcon;
  protected readonly isStaff = computed(() => isStaffView(this.store));
  protected readonly upcoming = computed(() => isFuture(this.competition(), this.now()));
  protected readonly inPlay = computed(() => isActive(this.competition(), this.now()));
  /**
   * Closing is looked at only while the battle is in play; before and after that the value is
   * null.
   */
  protected readonly closed = computed(() => (this.inPlay() ? closedBy(this.competition(), this.now()) : null));
  protected readonly hidden = computed(() => hidesResultsFrom(this.store, this.competition()));
  /**
   * Fractions are dropped first: 125.9 seconds become 125, shown as 2 minutes and 5 seconds. A
   * missing time counts as 0.
   */
  protected readonly played = computed(() => {
    const seconds = Math.floor(this.competition().secondsPlayedToday ?? 0);
    return { minutes: Math.floor(seconds / 60), seconds: seconds % 60 };
  });

  /** The sides with their averages, the best first. Each side that is in the lead has a trophy. */
  protected readonly chips = computed((): ChipData[] => {
    const rows = this.competition().results ?? [];
    // The 0 keeps the maximum of an empty list from being -Infinity. A top of 0 also means that
    // nobody leads, so no side gets a trophy before the start or while all averages are 0.
    const top = this.upcoming() ? 0 : Math.max(0, ...rows.map(({ userAvg }) => userAvg));
    // `map` makes a new array, so sorting leaves the record's own results in their order. Averages
    // of 25, 40 and 40 give 40, 40, 25 with two trophies; the equal sides are ordered by label.
    return rows
      .map((row) => ({
        label: this.groupFormatter.getGroupDisplayName(row),
        count: row.userAvg,
        icon: top && row.userAvg === top ? 'trophy2' : undefined,
      }))
      .sort((one, other) => other.count - one.count || one.label.localeCompare(other.label));
  });
}
