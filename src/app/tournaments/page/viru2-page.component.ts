/*
 * Shows one event in a group of tabs and holds a local copy of it that the tabs share. When a tab
 * reports a change, the copy takes it over at once, and then the host is asked to load the event
 * anew. The event that the host passes in next replaces the copy. Which tabs there are follows
 * from the copy, the viewer's role and the admin override.
 */
import { Component, computed, inject, input, linkedSignal, output, signal, ViewEncapsulation } from '@angular/core';
import { MatTabsModule } from '@angular/material/tabs';
import { TranslatePipe } from '@ngx-translate/core';
import { withStatus } from '#app/core/net/endpoints/tournament/viru-cleaning';
import type { ViruEvent } from '#app/core/net/endpoints/tournament/viru-records';
import { AdminService } from '#app/core/platform/admin.service';
import { AppStore } from '#app/core/state/app.store';
import { TabToUrlDirective } from '#app/shell/nav/tab-to-url.directive';
import { tabsOf, type TournamentTab } from '#app/tournaments/data/tournament-tabs';
import { Viru2ClassEnrollmentComponent } from '#app/tournaments/enrolment/viru2-class-enrollment.component';
import { Viru2HomeComponent } from '#app/tournaments/home/viru2-home.component';
import { Viru2LeaderboardHomeComponent } from '#app/tournaments/leaderboards/viru2-leaderboard-home.component';
import { Viru2ResourcesComponent } from '#app/tournaments/presentation/viru2-resources.component';

/**
 * These are translation keys. The record type makes the compiler demand one for each tab that is
 * added.
 */
const labels: Record<TournamentTab, string> = {
  info: 'viruCustom.info',
  enrolment: 'viruHome.classEnrolment',
  leaderboards: 'viruHome.leaderboards',
  resources: 'viruCustom.resources',
};

/** The page of one tournament between schools, with the tabs that the viewer may see. */
@Component({
  selector: 'qlv-viru2-page',
  imports: [
    MatTabsModule,
    TabToUrlDirective,
    TranslatePipe,
    Viru2ClassEnrollmentComponent,
    Viru2HomeComponent,
    Viru2LeaderboardHomeComponent,
    Viru2ResourcesComponent,
  ],
  template: `
    <mat-tab-group tabToUrl tabLevel="2" mat-stretch-tabs="false" [(selectedIndex)]="tabId">
      @for (tab of tabs(); track tab) {
        <mat-tab [label]="labels[tab] | translate">
          <ng-template matTabContent>
            @switch (tab) {
              @case ('info') {
                <qlv-viru2-home
                  [viru]="event()"
                  [customComp]="true"
                  [isTeacher]="isTeacher"
                  (refresh)="askForReload($event)"
                  (gotoTab)="gotoTab($event)"
                />
              }
              @case ('enrolment') {
                <qlv-viru2-class-enrollment
                  [viru]="event()"
                  [adminOverride]="adminOverride()"
                  (refresh)="askForReload($event)"
                />
              }
              @case ('leaderboards') {
                <qlv-viru2-leaderboard-home
                  [viru]="event()"
                  [adminOverride]="adminOverride()"
                  [isTeacher]="isTeacher"
                  [hasSidebar]="hasSidebar()"
                />
              }
              @case ('resources') {
                <qlv-viru2-resources [viru]="event()" />
              }
            }
          </ng-template>
        </mat-tab>
      }
    </mat-tab-group>
  `,
  styles: `
    qlv-viru2-page {
      display: block;

      .mat-mdc-tab-body-content > * {
        margin-block-start: var(--space-4);

        @media (width < 1024px) and (height < 480px) {
          margin-block-start: var(--space-1);
        }
      }
    }
  `,
  encapsulation: ViewEncapsulation.None,
})
export class Viru2PageComponent {
  private readonly store = inject(AppStore);

  readonly viru = input.required<ViruEvent>();
  /** Asks the host to load the event anew. The event's slug comes with it, but no host reads it yet. */
  readonly refresh = output<string>();

  /** The event as the host has loaded it, or as it was changed here since. */
  protected readonly event = linkedSignal(this.viru);
  /**
   * The template can reach only members of the class, not constants of the module.
   */
  protected readonly labels = labels;
  /**
   * This is the signal itself, so the tabs are worked out again when the override is switched.
   */
  protected readonly adminOverride = inject(AdminService).enabled;
  /**
   * Read once, when the page is created.
   */
  protected readonly isTeacher = this.store.isManager;
  /**
   * A position in `tabs()`, so the same number can mean another tab for another viewer. The tab
   * group writes to it too.
   */
  protected readonly tabId = signal(0);
  protected readonly tabs = computed(() => tabsOf(this.event(), this.isTeacher, this.adminOverride()));
  /**
   * A sidebar in a mode other than 'side' counts as none.
   */
  protected readonly hasSidebar = computed(
    () => this.isTeacher && this.store.sidebar && this.store.sidebarMode === 'side',
  );

  protected gotoTab(tab: TournamentTab): void {
    // A tab that the viewer doesn't have gives -1, which becomes 0, the first tab. With the tabs
    // info and leaderboards, 'leaderboards' gives 1 and 'enrolment' gives 0.
    this.tabId.set(Math.max(0, this.tabs().indexOf(tab)));
  }

  /**
   * Without a change, this only asks for the reload and leaves the copy as it is.
   */
  protected askForReload(change: Partial<ViruEvent> | void): void {
    // The changed fields come last, so they win. `withStatus` gets the merged event and thus works
    // with the new values.
    if (change) this.event.update((event) => withStatus({ ...event, ...change }));
    // The slug comes from the host's event, not from the changed copy. A missing one is sent as an
    // empty text.
    this.refresh.emit(this.viru().slug ?? '');
  }
}
