/*
 * Loads the table list and the stored results of both audit jobs, then hands them to the component
 * that runs the jobs. They travel as one value because that component copies the stored results
 * only once, in its `ngOnInit`; results that came later would not be taken over.
 */
import { Component, inject, resource } from '@angular/core';
import { Loaded } from '#app/kit/state/loaded.component';
import { OrphanAuditApi } from './orphan-audit.api';
import { OrphanAuditRunsComponent } from './orphan-audit-runs.component';

/** Finds rows in the service's database that belong to deleted users. */
@Component({
  selector: 'qlv-admin-orphan-audit',
  imports: [Loaded, OrphanAuditRunsComponent],
  template: `
    <h2>DB Orphan Audit</h2>
    <p class="text-dim">
      Scans all tables with user_id columns for orphaned references to deleted users. Row counts are InnoDB estimates.
      Large tables (&gt;1M rows) use sampled orphan estimates.
    </p>
    <qlv-loaded>
      <ng-template [of]="latest" let-latest>
        <qlv-orphan-audit-runs [counts]="latest.counts" [scan]="latest.scan" [tableDefs]="latest.tableDefs" />
      </ng-template>
    </qlv-loaded>
  `,
  host: { class: 'work-page' },
})
export class AdminOrphanAuditComponent {
  private readonly api = inject(OrphanAuditApi);

  protected readonly latest = resource({
    loader: async () => {
      // The three requests run side by side. If one fails the whole load fails, even when the
      // others have answered.
      const [tableDefs, counts, scan] = await Promise.all([
        this.api.tables(),
        this.api.rowCounts(),
        this.api.orphanScan(),
      ]);
      return { tableDefs, counts, scan };
    },
  });
}
