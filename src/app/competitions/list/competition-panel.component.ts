import { Component, computed, inject, input, linkedSignal, output, resource, untracked } from '@angular/core';
import { MatTabsModule } from '@angular/material/tabs';
import { TranslatePipe } from '@ngx-translate/core';
import { CompetitionAwardsComponent } from '#app/competitions/awards/competition-awards.component';
import { hidesResultsFrom, isActive, isCompleted, isFuture, isStaffView } from '#app/competitions/battle-rules';
import { CompetitionBuilderComponent } from '#app/competitions/builder/competition-builder.component';
import { CompetitionResourcesComponent } from '#app/competitions/resources/competition-resources.component';
import { CompetitionResults2Component } from '#app/competitions/results/competition-results2.component';
import type { Competition, CompetitionPayload } from '#app/core/net/endpoints/competition/competition-records';
import { CompetitionApi } from '#app/core/net/endpoints/competition/competition.api';
import { AppStore } from '#app/core/state/app.store';
import { Loaded } from '#app/kit/state/loaded.component';
import { NotLoadedComponent } from '#app/kit/state/not-loaded.component';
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
    @media (width < 480px) {
      /* A pupil's three tabs fit side by side; the staff's four are paged. */
      :host(:not(.staff)) mat-tab-group ::ng-deep .mat-mdc-tab {
        flex-shrink: 1;
        min-inline-size: 0;
        padding-inline: var(--space-1);
      }
    }
  `,
  host: { class: 'paper', role: 'group', '[class.staff]': 'isStaff()', '[attr.aria-label]': 'competition().name' },
})
export class CompetitionPanelComponent {
  private readonly api = inject(CompetitionApi);
  private readonly now = inject(BattleClock).now;
  private readonly store = inject(AppStore);

  readonly competition = input.required<Competition>();
  readonly open = input(false);
  /** A link has led to this battle. */
  readonly linked = input(false);
  readonly openChange = output<boolean>();
  readonly reloadSelectedBattles = output();
  readonly duplicate = output();
  readonly deleted = output();

  /** The battle with what the Edit tab has saved since it was loaded. */
  protected readonly shown = linkedSignal(this.competition);
  protected readonly isStaff = computed(() => isStaffView(this.store));
  protected readonly upcoming = computed(() => isFuture(this.competition(), this.now()));
  protected readonly inPlay = computed(() => isActive(this.competition(), this.now()));
  protected readonly completed = computed(() => isCompleted(this.competition(), this.now()));
  protected readonly hidden = computed(() => hidesResultsFrom(this.store, this.competition()));
  /** Of a battle with hidden results a link may open the announcement, and never more. */
  protected readonly expanded = computed(() => this.open() && (!this.hidden() || this.upcoming()));
  /** The body stays when the panel closes, and with it what was typed there. */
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
  /** Chosen anew with each opening. */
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

  /** A list comes without the sides; they are fetched when staff open the panel, and kept on the record. */
  protected readonly groups = resource({
    params: () => (this.isStaff() && this.wasOpened() ? this.competition() : undefined),
    loader: async ({ params: battle }) => (battle.groups ??= await this.api.getCompetitionGroups(battle.id)),
  });

  protected formSubmitted(saved?: CompetitionPayload): void {
    Object.assign(this.competition(), saved);
    this.reloadSelectedBattles.emit();
  }

  /** New dates may give the battle another place, or one in another list; new sides have other scores. */
  protected competitionUpdated(saved: CompetitionPayload): void {
    const { startTs, endTs } = this.competition();
    const hasNewSides = JSON.stringify(saved.groups) !== JSON.stringify(this.groups.value());
    if (saved.startTs !== startTs || saved.endTs !== endTs || hasNewSides) return this.formSubmitted(saved);
    this.shown.set({ ...Object.assign(this.competition(), saved) });
  }

  private defaultTab(): TabId {
    // A pupil who has scored already knows how it works.
    if (!this.isStaff()) return this.competition().score ? 'band' : 'info';
    if (this.upcoming()) return this.linked() ? 'resources' : 'edit';
    return this.completed() ? 'awards' : 'band';
  }
}
