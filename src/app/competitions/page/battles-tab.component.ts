/*
 * Gives the tab's template the school's battles, the status lookups, the builder's address and the
 * admin switch. Loading and paging happen in `SchoolBattles`, which the surrounding page provides,
 * so the chosen status and page remain when this tab is destroyed. The one action defined here
 * migrates old battles and then loads the list anew.
 */
import { NgTemplateOutlet } from '@angular/common';
import { Component, inject } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatIcon } from '@angular/material/icon';
import { RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { MigrationApi } from '#app/competitions/legacy/migration.api';
import { CompetitionsComponent } from '#app/competitions/list/competitions.component';
import { statusCodes, StatusFilterComponent, statusWordOf } from '#app/competitions/list/status-filter.component';
import { AdminService } from '#app/core/platform/admin.service';
import { AppStore } from '#app/core/state/app.store';
import { DvPaginationComponent } from '#app/kit/dv/dv-pagination.component';
import { DvProcessingPauseAlertComponent } from '#app/kit/dv/notices/dv-processing-pause-alert.component';
import { action } from '#app/kit/state/action';
import { Loaded } from '#app/kit/state/loaded.component';
import { routePaths } from '#app/shell/routes/route-paths';
import { SchoolBattles } from './school-battles';

/** The tab with the school's own battles. */
@Component({
  selector: 'qlv-battles-tab',
  imports: [
    CompetitionsComponent,
    DvPaginationComponent,
    DvProcessingPauseAlertComponent,
    Loaded,
    MatButton,
    MatIcon,
    NgTemplateOutlet,
    RouterLink,
    StatusFilterComponent,
    TranslatePipe,
  ],
  templateUrl: './battles-tab.component.html',
  styles: `
    dv-pagination {
      justify-self: center;
    }
  `,
  host: { class: 'stack' },
})
export class BattlesTabComponent {
  protected readonly store = inject(AppStore);
  /**
   * This component neither provides nor starts it. Until `start` or another choice sets its
   * params, the resource stays idle and nothing is loaded.
   */
  protected readonly school = inject(SchoolBattles);
  protected readonly adminOverride = inject(AdminService).enabled;
  private readonly migrationApi = inject(MigrationApi);

  protected readonly builderUrl = routePaths.teacher.qlvo.onlineTournamentsRuzaBuilder;
  protected readonly statusCodes = statusCodes;
  protected readonly statusWordOf = statusWordOf;
  /**
   * The reload waits for the migration's answer, because an earlier one could still fetch the old
   * state. If the migration fails, the reload is skipped.
   */
  protected readonly migrateOldBattles = action(async () => {
    await this.migrationApi.migrateOrganisationBandBattles();
    this.school.reload();
  });
}
