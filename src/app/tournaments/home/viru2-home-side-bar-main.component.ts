/*
 * Derives from the event the parts of its sidebar card that depend on its state: the subtitle, the
 * labelled dates and the address of the event's page. All of them are computed from the inputs, so
 * they follow when the host passes a changed event.
 */
import { Component, computed, inject, input } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import { DatePipe } from '#app/core/display/date.pipe';
import type { ViruEvent } from '#app/core/net/endpoints/tournament/viru-records';
import { AppStore } from '#app/core/state/app.store';
import { ReasonDirective } from '#app/kit/presses/reason.directive';
import { InfoTipComponent } from '#app/tournaments/layout/info-tip.component';
import { SidebarCardComponent } from '#app/tournaments/layout/sidebar-card.component';

/** The event's name, dates, open times and daily limit. */
@Component({
  selector: 'qlv-viru2-home-side-bar-main',
  imports: [DatePipe, InfoTipComponent, MatButton, ReasonDirective, SidebarCardComponent, TranslatePipe],
  templateUrl: './viru2-home-side-bar-main.component.html',
  styles: `
    dl {
      display: grid;
      grid-template-columns: repeat(auto-fit, minmax(min(13rem, 100%), 1fr));
      gap: var(--space-3);
      margin: 0;
    }
    dt {
      display: flex;
      align-items: center;
      color: var(--text-dim);
      font-size: var(--text-sm);
    }
    qlv-info-tip {
      margin-block: -12px;
    }
    dd {
      margin: 0;
      font-weight: 700;
    }
  `,
})
export class Viru2HomeSideBarMainComponent {
  protected readonly store = inject(AppStore);

  readonly viru = input.required<ViruEvent>();
  readonly isTeacher = input(false);

  protected readonly eventPage = computed(() => this.viru().brochureUrl);
  /**
   * The labels are translation keys, and the moments are passed on as the event has them, without
   * formatting.
   */
  protected readonly dates = computed(() => [
    { label: 'viruCompetitionInfo.startDate', at: this.viru().start },
    { label: 'viruCompetitionInfo.endDate', at: this.viru().end },
  ]);
  /**
   * The first match wins. A past event reads as closed for teachers and pupils alike, even if the
   * school took part. Before that, a pupil gets no subtitle, and a teacher's depends on whether
   * the school is entered.
   */
  protected readonly subtitle = computed(() => {
    if (this.viru().status === 'past') return 'viruHome.closed';
    if (!this.isTeacher()) return null;
    return this.viru().accepted ? 'viruHome.schoolIsEnrolled' : 'viruHome.enrolNow';
  });
}
