import { Component, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { ViruEvent } from '#app/core/net/endpoints/tournament/viru-records';
import { DvProcessingPauseAlertComponent } from '#app/kit/dv/notices/dv-processing-pause-alert.component';
import type { TournamentTab } from '#app/tournaments/data/tournament-tabs';
import { SideNavLayoutComponent } from '#app/tournaments/layout/side-nav-layout.component';
import { Viru2HomeBannerComponent } from './viru2-home-banner.component';
import { Viru2HomeCountdownComponent } from './viru2-home-countdown.component';
import { Viru2HomeEnrolComponent } from './viru2-home-enrol.component';
import { Viru2HomeInfoPaneComponent } from './viru2-home-info-pane.component';
import { Viru2HomeSideBarMainComponent } from './viru2-home-side-bar-main.component';
import { Viru2HomeSideBarSubComponent } from './viru2-home-side-bar-sub.component';
import { Viru2HomeStatsComponent } from './viru2-home-stats.component';
import { Viru2StudentPlayTimeComponent } from './viru2-student-play-time.component';

/** The tab "Info" of an event's page. It has the event's state and figures, and links to the other tabs. */
@Component({
  selector: 'qlv-viru2-home',
  imports: [
    DvProcessingPauseAlertComponent,
    SideNavLayoutComponent,
    TranslatePipe,
    Viru2HomeBannerComponent,
    Viru2HomeCountdownComponent,
    Viru2HomeEnrolComponent,
    Viru2HomeInfoPaneComponent,
    Viru2HomeSideBarMainComponent,
    Viru2HomeSideBarSubComponent,
    Viru2HomeStatsComponent,
    Viru2StudentPlayTimeComponent,
  ],
  template: `
    @let event = viru();
    @if (event.status !== 'future') {
      <dv-processing-pause-alert />
    }
    <qlv-side-nav-layout stickyClass="top-0">
      <qlv-viru2-home-side-bar-main sidebar [viru]="event" [isTeacher]="isTeacher()" />
      @if (event.accepted && isTeacher()) {
        <qlv-viru2-home-side-bar-sub sidebar [viru]="event" (gotoTab)="gotoTab.emit($event)" />
      }
      @if (event.status === 'present' && !isTeacher() && event.dailyLimitSetting) {
        <qlv-viru2-student-play-time
          sidebar
          [secondsPlayed]="event.userResult?.timePlayed"
          [dailyLimitMinutes]="event.dailyLimitMinutes"
        />
      }

      <div class="paper opening">
        <qlv-viru2-home-banner [viru]="event" />
        <qlv-viru2-home-info-pane [viru]="event" [isTeacher]="isTeacher()" (gotoTab)="gotoTab.emit($event)" />
      </div>
      @if (!event.accepted && isTeacher() && event.status !== 'past') {
        <qlv-viru2-home-enrol [viru]="event" (refresh)="refresh.emit({ accepted: true })" />
      }
      @if (event.status !== 'future') {
        <qlv-viru2-home-stats [viru]="event" />
      }
      @if (event.status !== 'past') {
        @let isComing = event.status === 'future';
        <qlv-viru2-home-countdown
          [title]="(isComing ? 'viruHome.startsIn' : 'viruHome.endsIn') | translate"
          [endTs]="isComing ? event.start : event.end"
          (refresh)="refresh.emit()"
        />
      }
    </qlv-side-nav-layout>
  `,
  styles: `
    .opening {
      padding: 0;
      overflow: hidden;

      // There is neither a picture nor a text.
      &:not(:has(> :not(:empty))) {
        display: none;
      }
    }
  `,
  host: { class: 'stack' },
})
export class Viru2HomeComponent {
  /**
   * The status decides between the parts. A future event has the countdown to its start, but
   * neither the pause alert nor the stats. A present one has all three, with the countdown running
   * to its end, and a past one has the alert and the stats only.
   */
  readonly viru = input.required<ViruEvent>();
  /**
   * A parent that leaves this out gets the pupil's view: no enrolment and no second side bar, but
   * the play time if the event is present and has a daily limit set.
   */
  readonly isTeacher = input(false);
  /** This has no effect, since all events look alike on this tab. */
  readonly customComp = input(false);

  /** Asks for the event to be loaded anew: the school has entered it, or it has begun or ended. */
  readonly refresh = output<{ accepted: true } | void>();
  /**
   * Passes on the requests of the second side bar and of the info pane. The parent has to switch
   * the tab.
   */
  readonly gotoTab = output<TournamentTab>();
}
