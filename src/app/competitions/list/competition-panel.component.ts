import { Component, computed, effect, inject, input, linkedSignal, output, resource, untracked } from '@angular/core';
import { MatTabsModule } from '@angular/material/tabs';
import { TranslatePipe } from '@ngx-translate/core';
import { CompetitionAwardsComponent } from '#app/competitions/awards/competition-awards.component';
import { hidesResultsFrom, isActive, isCompleted, isFuture, isStaffView } from '#app/competitions/battle-rules';
import { CompetitionBuilderComponent } from '#app/competitions/builder/competition-builder.component';
import { CompetitionResourcesComponent } from '#app/competitions/resources/competition-resources.component';
import { CompetitionResults2Component } from '#app/competitions/results/competition-results2.component';
import type { Competition, CompetitionGroup } from '#app/core/net/endpoints/competition/competition-records';
import { CompetitionApi } from '#app/core/net/endpoints/competition/competition.api';
import { AppStore } from '#app/core/state/app.store';
import { KeepsPlaceDirective } from '#app/kit/presses/keeps-place.directive';
import { Loaded } from '#app/kit/state/loaded.component';
import { NotLoadedComponent } from '#app/kit/state/not-loaded.component';
import { reloadAfterChange } from '#app/kit/state/reload-after-change';
import { BattleClock } from './battle-clock';
import { CompetitionActiveInfoComponent } from './competition-active-info.component';
import { CompetitionHeaderComponent } from './competition-header.component';
import { CompetitionStudentInfoComponent } from './competition-student-info.component';

type TabId = 'info' | 'edit' | 'resources' | 'band' | 'pupil' | 'awards';

/** One battle: its header and, once opened, the tabs that the viewer gets in its present state. */
@Component({
  selector: 'qlv-competition-panel',
  imports: [
    CompetitionActiveInfoComponent,
    CompetitionAwardsComponent,
    CompetitionBuilderComponent,
    CompetitionHeaderComponent,
    CompetitionResourcesComponent,
    CompetitionResults2Component,
    CompetitionStudentInfoComponent,
    KeepsPlaceDirective,
    Loaded,
    MatTabsModule,
    NotLoadedComponent,
    TranslatePipe,
  ],
  templateUrl: './competition-panel.component.html',
  styles: `
    :host(.paper) {
      padding: 0;
      overflow: hidden;
    }
    mat-tab-group {
      border-block-start: 1px solid var(--line);
    }
    @media (width < 600px) {
      /* All tabs are in sight, with their names in two lines where need be, and large text in two rows. */
      mat-tab-group ::ng-deep .mat-mdc-tab-labels {
        flex-wrap: wrap;
      }
      mat-tab-group ::ng-deep .mat-mdc-tab {
        inline-size: min-content;
        min-inline-size: 0;
        block-size: auto;
        min-block-size: var(--touch);
        padding-inline: var(--space-1);
        white-space: normal;
      }
    }
  `,
  host: { class: 'paper', role: 'group', '[attr.aria-label]': 'competition().name' },
})
export class CompetitionPanelComponent {
  private readonly api = inject(CompetitionApi);
  private readonly now = inject(BattleClock).now;
  private readonly store = inject(AppStore);

  readonly competition = input.required<Competition>();
  readonly open = input(false);
  /** The user has followed a link to this battle. */
  readonly linked = input(false);
  readonly openChange = output<boolean>();
  readonly duplicate = output();

  protected readonly isStaff = computed(() => isStaffView(this.store));
  protected readonly upcoming = computed(() => isFuture(this.competition(), this.now()));
  protected readonly inPlay = computed(() => isActive(this.competition(), this.now()));
  protected readonly completed = computed(() => isCompleted(this.competition(), this.now()));
  protected readonly hidden = computed(() => hidesResultsFrom(this.store, this.competition()));
  /** A battle that hides its results opens only before it has begun, when there is nothing to hide. */
  protected readonly expanded = computed(() => this.open() && (!this.hidden() || this.upcoming()));
  /** Once the panel has been opened, closing it only hides its content, so that nothing typed there is lost. */
  protected readonly wasOpened = linkedSignal<boolean, boolean>({
    source: this.expanded,
    computation: (expanded, before) => expanded || !!before?.value,
  });

  protected readonly tabs = computed(() => {
    const staff = this.isStaff();
    const all: { id: TabId; label: string; shown: boolean }[] = [
      { id: 'info', label: 'COMMON.info', shown: !staff && this.inPlay() },
      { id: 'edit', label: this.completed() ? 'COMMON.info' : 'battleEdit.editBattle', shown: staff },
      { id: 'resources', label: 'competition.resources', shown: staff && !this.completed() },
      { id: 'band', label: 'competition.groupResults', shown: !this.upcoming() },
      { id: 'pupil', label: 'competition.playerResults', shown: !this.upcoming() },
      { id: 'awards', label: 'competition.awards', shown: staff && this.completed() },
    ];
    return all.filter(({ shown }) => shown);
  });
  /** Each time the panel opens, it shows the tab that matters most at that time. */
  protected readonly selectedTabIndex = linkedSignal({
    source: this.expanded,
    computation: () =>
      untracked(() =>
        Math.max(
          0,
          this.tabs().findIndex(({ id }) => id === this.defaultTab()),
        ),
      ),
  });

  /**
   * The sides of the battle, which the service doesn't send with a list. They are fetched when staff open the panel. If
   * they can't be fetched anew later, the known ones stay, and with them all that was typed in the tabs.
   */
  protected readonly groups = resource({
    params: () => (this.isStaff() && this.wasOpened() ? this.competition().id : undefined),
    loader: async ({ params }): Promise<CompetitionGroup[]> => {
      // A record that was saved here has its new sides.
      const known = this.competition().groups ?? (this.groups.hasValue() ? this.groups.value() : null);
      return this.api.getCompetitionGroups(params).catch((failure: unknown) => {
        if (!known) throw failure;
        return known;
      });
    },
  });

  constructor() {
    effect(() => {
      // With a new record, the sides or their names may have changed too.
      this.competition();
      if (this.expanded()) untracked(() => this.groups.hasValue() && reloadAfterChange(this.groups));
    });
  }

  private defaultTab(): TabId {
    // Pupils who have scored already know how the battle works.
    if (!this.isStaff()) return this.competition().score ? 'band' : 'info';
    if (this.upcoming()) return this.linked() ? 'resources' : 'edit';
    return this.completed() ? 'awards' : 'band';
  }
}
