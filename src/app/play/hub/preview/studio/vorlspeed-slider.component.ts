import { Component, computed, inject, input } from '@angular/core';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { AppStore } from '#app/core/state/app.store';
import { studioGamesForSpeed } from '#app/game/stats/user-stats.service';
import { VorlStatusService } from '#app/game/stats/vorl-status.service';
import { DialogService } from '#app/kit/dialogs/dialog.service';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { LocaleService } from '#app/kit/pipes/locale.service';
import { VorlspeedPipe } from '#app/kit/pipes/vorlspeed.pipe';
import { VorlstatusPipe } from '#app/kit/pipes/vorlstatus.pipe';
import { ReasonDirective } from '#app/kit/presses/reason.directive';
import { VorlspeedSliderImgComponent } from './vorlspeed-slider-img.component';

const noSpeed = 999;
/** The last rung of the ladder, for whoever needs more than ten seconds. */
const slowestLevel = 11;

/**
 * Shows where the pupil stands on the ladder of statuses, now and at first. Before that, it says how many games are
 * missing.
 */
@Component({
  selector: 'qlv-vorlspeed-slider',
  imports: [DvIconComponent, ReasonDirective, TranslatePipe, VorlspeedPipe, VorlstatusPipe],
  templateUrl: './vorlspeed-slider.component.html',
  styleUrl: './vorlspeed-slider.component.scss',
  host: { '[class.filling]': 'reduceHeight()' },
})
export class VorlspeedSliderComponent {
  protected readonly store = inject(AppStore);
  private readonly statusService = inject(VorlStatusService);
  private readonly dialog = inject(DialogService);
  private readonly translate = inject(TranslateService);

  protected readonly locale = inject(LocaleService);
  protected readonly twoDecimals = { minimumFractionDigits: 2, maximumFractionDigits: 2 };

  /** Seconds for a question, now and at first; 999, 0 or null where there is no speed yet. */
  readonly speed = input<number | null>(noSpeed);
  readonly baseline = input<number | null>(noSpeed);
  /** Makes the ladder as high as its panel. */
  readonly reduceHeight = input(false);

  protected readonly enabled = computed(() => known(this.baseline()));
  protected readonly first = computed(() => Number(this.baseline()));
  protected readonly current = computed(() => Number(known(this.speed()) ? this.speed() : this.baseline()));
  /** The status that the pupil has everywhere else, too: a whole number of seconds still belongs to the better one. */
  protected readonly activeStatus = computed(() => this.statusService.getStatus(this.current()));
  /** The rungs of the ladder, from the best status to one below the slower of the two speeds. */
  protected readonly statuses = computed(() =>
    this.statusService.originalStatuses.slice(0, Math.ceil(Math.max(this.first(), this.current())) + 1),
  );

  /** For the text: `value` tells one game from several, and the word "more" is left out where `more` is 0. */
  protected readonly remaining = computed(() => {
    const remaining = studioGamesForSpeed - (this.store.userStats.last10?.length ?? 0);
    return { remaining, value: remaining, more: Number(remaining < studioGamesForSpeed) };
  });

  /** Where a speed stands on the bar, in per cent: the middle of a rung stands for its whole number of seconds. */
  protected place(seconds: number): number {
    return ((Math.min(Math.max(seconds, 1), slowestLevel) - 0.5) / this.statuses().length) * 100;
  }

  protected toggleIcon(icon: string): void {
    this.dialog.open(VorlspeedSliderImgComponent, {
      data: icon,
      ariaLabel: this.translate.instant('COMMON.speedStatuses', { status: this.activeStatus().name }),
      panelClass: ['dialog-padding-0', 'vorlspeed-img-dialog'],
    });
  }
}

const known = (speed: number | null) => !!speed && speed !== noSpeed;
