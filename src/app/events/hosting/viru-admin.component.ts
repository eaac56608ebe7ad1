/*
 * Puts the competitions and the groups on two tabs that share one index signal, set by the
 * selectedTab input and by the teacher's own presses. Coming back to the first tab asks the
 * competitions, which stay in place, to load what has changed. The groups exist only while their
 * tab is selected; their code is loaded apart, with a notice if that fails.
 */
import { Component, inject, input, linkedSignal, viewChild } from '@angular/core';
import { MatTabsModule } from '@angular/material/tabs';
import { TranslatePipe } from '@ngx-translate/core';
import { AppStore } from '#app/core/state/app.store';
import { ViruAdminGroupsComponent } from '#app/events/groups/viru-admin-groups.component';
import { NotLoadedComponent } from '#app/kit/state/not-loaded.component';
import { TabToUrlDirective } from '#app/shell/nav/tab-to-url.directive';
import { ViruAdminCompetitionsComponent } from './viru-admin-competitions.component';

/** The teachers' page for tournaments between schools, and for the groups of schools that take part in them. */
@Component({
  selector: 'qlv-viru-admin',
  imports: [
    MatTabsModule,
    NotLoadedComponent,
    TabToUrlDirective,
    TranslatePipe,
    ViruAdminCompetitionsComponent,
    ViruAdminGroupsComponent,
  ],
  template: `
    <!-- What is typed in a competition stays while the teacher looks at the groups. These are loaded anew each time. -->
    <mat-tab-group
      tabToUrl
      tabLevel="2"
      mat-stretch-tabs="false"
      preserveContent
      [(selectedIndex)]="selectedIndex"
      (selectedTabChange)="$event.index === 0 && competitions()?.refresh()"
    >
      <mat-tab [label]="'viruAdmin.competitions' | translate">
        <ng-template matTabContent><qlv-viru-admin-competitions class="tab" /></ng-template>
      </mat-tab>
      <mat-tab [label]="'viruAdmin.groups' | translate">
        <ng-template matTabContent>
          @if (selectedIndex() === 1) {
            @defer (on immediate) {
              <qlv-viru-admin-groups class="tab" />
            } @error {
              <qlv-not-loaded />
            }
          }
        </ng-template>
      </mat-tab>
    </mat-tab-group>
  `,
  styles: `
    .tab {
      padding: var(--space-4) var(--space-1) var(--space-2);
    }
  `,
})
export class ViruAdminComponent {
  /** "groups" opens the tab of groups. Other values have no effect. */
  readonly selectedTab = input<string | null>();

  /**
   * Undefined until the first tab has been shown, since its content is made lazily. A page opened
   * at the groups starts that way, hence the optional call in the template.
   */
  protected readonly competitions = viewChild(ViruAdminCompetitionsComponent);
  protected readonly selectedIndex = linkedSignal<string | null | undefined, number>({
    source: this.selectedTab,
    // Any other value keeps the tab that is open: going from 'groups' to null leaves 1, while null
    // at the start, with nothing before it, gives 0.
    computation: (tab, before) => (tab === 'groups' ? 1 : (before?.value ?? 0)),
  });

  constructor() {
    inject(AppStore).fullHeight = false;
  }
}
