import { Component, computed, inject } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DateFactory } from '#app/core/display/date-factory';
import { DailyPlayService } from '#app/core/domain/play/daily-play.service';
import { AppStore } from '#app/core/state/app.store';
import { normaliseCurfew } from '#app/core/state/curfew';
import { LoadExternallyPipe } from '#app/kit/pipes/load-externally.pipe';

/** Writes a time as people say it: "08:00" as "8am", "15:30:00" as "3:30pm". */
function displayTime(time: string): string {
  const moment = DateFactory.new(`2000-01-01 ${time}`);
  return moment.format(moment.minute() ? 'h:mma' : 'ha');
}

/** Shows a pupil when the school lets pupils play and for how long each day, and how much of that is used. */
@Component({
  selector: 'qlv-student-wellbeing',
  imports: [LoadExternallyPipe, TranslatePipe],
  templateUrl: './student-wellbeing.component.html',
  styleUrl: './student-wellbeing.component.scss',
})
export class StudentWellbeingComponent {
  private readonly store = inject(AppStore);
  protected readonly play = inject(DailyPlayService);

  /** The daily limit, if it is active or suspended; null otherwise. */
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
