import { Component, computed, inject, input, output } from '@angular/core';
import { MatTabsModule } from '@angular/material/tabs';
import { TranslatePipe } from '@ngx-translate/core';
import { hasHiddenResults, isActive, isCompleted, isFuture } from '#app/competitions/battle-rules';
import { CompetitionResults2Component } from '#app/competitions/results/competition-results2.component';
import type { Competition } from '#app/core/net/endpoints/competition/competition-records';
import { BattleClock } from './battle-clock';
import { CompetitionActiveInfoComponent } from './competition-active-info.component';
import { CompetitionHeaderComponent } from './competition-header.component';
import { CompetitionStudentInfoComponent } from './competition-student-info.component';

const leaderboards = [
  { type: 'band', label: 'competition.groupResults' },
  { type: 'pupil', label: 'competition.playerResults' },
] as const;

/** One battle: its header and, once opened, its rules and leaderboards. */
@Component({
  selector: 'qlv-competition-panel',
  imports: [
    CompetitionActiveInfoComponent,
    CompetitionHeaderComponent,
    CompetitionResults2Component,
    CompetitionStudentInfoComponent,
    MatTabsModule,
    TranslatePipe,
  ],
  template: `
    @let battle = competition();
    <qlv-competition-header
      [competition]="battle"
      [open]="expanded()"
      [locked]="hidden() && !expanded()"
      (toggled)="openChange.emit(!expanded())"
    />
    @if (expanded()) {
      @if (upcoming()) {
        <qlv-competition-student-info [competition]="battle" />
      } @else {
        <!-- Who has scored already knows how it works. -->
        <mat-tab-group animationDuration="0ms" disablePagination [selectedIndex]="inPlay() && battle.score ? 1 : 0">
          @if (inPlay()) {
            <mat-tab [label]="'COMMON.info' | translate">
              <ng-template matTabContent><qlv-competition-active-info [competition]="battle" /></ng-template>
            </mat-tab>
          }
          @for (board of leaderboards; track board.type) {
            <mat-tab [label]="board.label | translate">
              <ng-template matTabContent>
                <qlv-competition-results2 [type]="board.type" [competition]="battle" [autoRefresh]="!completed()" />
              </ng-template>
            </mat-tab>
          }
        </mat-tab-group>
      }
    }
  `,
  styles: `
    :host(.paper) {
      padding: 0;
      overflow: hidden;
    }
    mat-tab-group {
      border-block-start: 1px solid var(--line);
    }
    @media (width < 480px) {
      mat-tab-group ::ng-deep .mat-mdc-tab {
        flex-shrink: 1;
        min-inline-size: 0;
        padding-inline: var(--space-1);
      }
    }
  `,
  host: { class: 'paper', role: 'group', '[attr.aria-label]': 'competition().name' },
})
export class CompetitionPanelComponent {
  private readonly now = inject(BattleClock).now;

  readonly competition = input.required<Competition>();
  readonly open = input(false);
  readonly openChange = output<boolean>();

  protected readonly leaderboards = leaderboards;
  protected readonly upcoming = computed(() => isFuture(this.competition(), this.now()));
  protected readonly inPlay = computed(() => isActive(this.competition(), this.now()));
  protected readonly completed = computed(() => isCompleted(this.competition(), this.now()));
  protected readonly hidden = computed(() => hasHiddenResults(this.competition()));
  /** Of a battle with hidden results a link may open the announcement, and never more. */
  protected readonly expanded = computed(() => this.open() && (!this.hidden() || this.upcoming()));
}
