import { Component, computed, inject, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DailyPlayService } from '#app/core/domain/play/daily-play.service';
import { DateFactory } from '#app/core/display/date-factory';
import { AppStore } from '#app/core/state/app.store';
import { normaliseCurfew } from '#app/core/state/curfew';
import { DialogComponent } from '#app/kit/dialogs/frame/dialog.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';

/** Explains the school's rules on playing time, to a pupil who has met them and to the adults at home. */
@Component({
  selector: 'qlv-digital-wellbeing-info-dialog',
  imports: [DialogComponent, DvIconComponent, TranslatePipe],
  templateUrl: './digital-wellbeing-info-dialog.component.html',
  styleUrl: './digital-wellbeing-info-dialog.component.scss',
})
export class DigitalWellbeingInfoDialogComponent {
  protected readonly dailyPlay = inject(DailyPlayService);
  protected readonly grownUpsOpen = signal(true);

  /**
   * Kept from the start, so that the text doesn't change when the service counts a little less than this device did.
   */
  private readonly openedAtLimit = this.dailyPlay.limitReached();
  protected readonly allowanceHit = computed(() => this.openedAtLimit || this.dailyPlay.limitReached());

  private readonly curfew = normaliseCurfew(inject(AppStore).org?.curfew);
  protected readonly hasCurfew = !!this.curfew;
  protected readonly curfewOpens = timeOfDay(this.curfew?.startTime);
  protected readonly curfewCloses = timeOfDay(this.curfew?.endTime);

  protected readonly outOfHoursOnly = computed(() => !!this.dailyPlay.stats()?.limit.outOfHoursOnly);
  protected readonly playTime = computed(() => ({
    played: this.dailyPlay.minutesPlayed(),
    limit: this.dailyPlay.limitMinutes(),
  }));

  constructor() {
    void this.dailyPlay.refresh(true);
  }
}

/** Writes "08:00:00" as "8:00 AM". */
const timeOfDay = (time: string | undefined): string =>
  time ? DateFactory.new(`2000-01-01 ${time}`).format('h:mm A') : '';
