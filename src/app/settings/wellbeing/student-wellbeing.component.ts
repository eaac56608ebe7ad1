import { Component, computed, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DateFactory } from '#app/core/display/date-factory';
import { DailyPlayService } from '#app/core/domain/play/daily-play.service';
import { AppStore } from '#app/core/state/app.store';
import { normaliseCurfew } from '#app/core/state/curfew';
import { LoadExternallyPipe } from '#app/kit/pipes/load-externally.pipe';

/** "08:00" is "8am", "15:30:00" is "3:30pm". */
function displayTime(time: string): string {
  const moment = DateFactory.new(`2000-01-01 ${time}`);
  return moment.format(moment.minute() ? 'h:mma' : 'ha');
}

/** Shows a pupil the opening hours and the daily limit that the school has set, and what is used of it. */
@Component({
  selector: 'qlv-student-wellbeing',
  imports: [LoadExternallyPipe, TranslatePipe],
  templateUrl: './student-wellbeing.component.html',
  styleUrl: './student-wellbeing.component.scss',
})
export class StudentWellbeingComponent {
  private readonly store = inject(AppStore);
  protected readonly play = inject(DailyPlayService);

  /** None unless it is active or suspended. */
  protected readonly limit = computed(() => {
    const limit = this.play.stats()?.limit;
    return limit?.active || limit?.suspended ? limit : null;
  });
  protected readonly usedMinutes = computed(() => Math.min(this.play.minutesPlayed(), this.play.limitMinutes()));
  protected readonly hours = computed(() => {
    const curfew = normaliseCurfew(this.store.org?.curfew);
    return curfew && { from: displayTime(curfew.startTime), to: displayTime(curfew.endTime) };
  });

  constructor() {
    void this.play.refresh();
  }
}
