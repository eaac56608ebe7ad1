/*
 * Loads the report on one user for a chosen number of days and derives the summary figures from
 * it. The resource depends on both the user id and the days, so a change of either loads the
 * report again. The figures follow whatever the resource holds, and the imported word helpers are
 * exposed as members for the template.
 */
import { Component, computed, inject, input, resource, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatInputModule } from '@angular/material/input';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { ScrollAreaDirective } from '#app/kit/focus/scroll-area.directive';
import { FigureRowComponent } from '#app/staff/shown/figure-row.component';
import type { AntiCheatEventRow } from './anti-cheat-records';
import { dateText, gameTypeName, severityKey, timeText } from './anti-cheat-words';
import { AntiCheatApi } from './anti-cheat.api';

/** A panel with all suspicious games of one pupil in a number of past days. */
@Component({
  selector: 'qlv-admin-anti-cheat-detail',
  imports: [FigureRowComponent, MatButton, MatInputModule, ScrollAreaDirective, TranslatePipe],
  templateUrl: './admin-anti-cheat-detail.component.html',
  styleUrl: './admin-anti-cheat-detail.component.scss',
})
export class AdminAntiCheatDetailComponent {
  private readonly api = inject(AntiCheatApi);
  private readonly translate = inject(TranslateService);

  readonly userId = input<number>();
  /** The row of the list that was pressed. */
  readonly row = input<AntiCheatEventRow>();

  protected readonly dayOptions = [7, 30, 90, 365];
  /** How many days to look back. The choice stays when the panel shows another pupil. */
  protected readonly days = signal(30);
  protected readonly report = resource({
    params: () => {
      const userId = this.userId();
      // Undefined keeps the resource idle, so nothing is requested before there is a user id. An
      // id of 0 counts as missing too.
      return userId ? { userId, days: this.days() } : undefined;
    },
    loader: ({ params: { userId, days } }) => this.api.report(userId, days),
  });
  protected readonly figures = computed(() => {
    // This check has to come first, since reading `value()` of a failed resource throws. The list
    // is also empty during the first load.
    if (!this.report.hasValue()) return [];
    // A report without games may lack these fields. It then shows 0 for the number, and `dateText`
    // turns each missing date into a dash.
    const { totalEvents = 0, firstSeen, lastSeen } = this.report.value();
    const text = (key: string): string => this.translate.instant(`ADMIN_ANTI_CHEAT.detail.${key}`);
    return [
      { label: text('flaggedGames'), value: totalEvents },
      { label: text('firstSeen'), value: dateText(firstSeen) },
      { label: text('mostRecent'), value: dateText(lastSeen) },
    ];
  });
  protected readonly columns = ['when', 'game', 'whatWasRecorded', 'platform', 'browser', 'app'];

  protected readonly severityKey = severityKey;
  protected readonly gameTypeName = gameTypeName;
  protected readonly timeText = timeText;

  protected onDaysChange(value: string): void {
    // The choice arrives as text: "90" gives 90. Text that isn't a number gives NaN, which falls
    // back to 30, as 0 does. Choosing the current number again loads nothing, because the signal
    // doesn't change.
    this.days.set(Number.parseInt(value, 10) || 30);
  }
}
