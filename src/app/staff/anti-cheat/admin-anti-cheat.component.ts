import { Component, computed, inject, linkedSignal, resource, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatInputModule } from '@angular/material/input';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import type { ColDef, GridOptions } from 'ag-grid-community';
import { PanelService } from '#app/kit/dv/panel/panel.service';
import { AgGridComponent } from '#app/kit/grids/ag-grid.component';
import { AdminAntiCheatDetailComponent } from './admin-anti-cheat-detail.component';
import { antiCheatColumnDefs } from './anti-cheat-columns';
import type { AntiCheatEventRow, AntiCheatRecentPage } from './anti-cheat-records';
import { AntiCheatApi } from './anti-cheat.api';

/**
 * Lists the latest games that look as if no person had played them. A press on a row opens all that is recorded of its
 * pupil.
 */
@Component({
  selector: 'qlv-admin-anti-cheat',
  imports: [AgGridComponent, MatButton, MatInputModule, TranslatePipe],
  templateUrl: './admin-anti-cheat.component.html',
  styleUrl: './admin-anti-cheat.component.scss',
})
export class AdminAntiCheatComponent {
  private readonly api = inject(AntiCheatApi);
  private readonly panel = inject(PanelService);

  protected readonly limitOptions = [100, 250, 500, 1000, 2000];
  protected readonly limit = signal(100);
  protected readonly recent = resource({ params: this.limit, loader: ({ params }) => this.api.recent(params) });
  /** The list on the screen. It stays while the next one loads; if that fails, the list is empty. */
  protected readonly page = linkedSignal<AntiCheatRecentPage | null | undefined, AntiCheatRecentPage>({
    // Null means that the load has failed, undefined that it is still under way.
    source: () => (this.recent.error() ? null : this.recent.value()),
    computation: (arrived, before) =>
      arrived === null ? { ...before?.value, rows: [] } : (arrived ?? before?.value ?? {}),
  });
  protected readonly rows = computed(() => this.page().rows ?? []);
  protected readonly isEmpty = computed(() => this.recent.status() === 'resolved' && !this.rows().length);

  protected readonly columns = antiCheatColumnDefs(inject(TranslateService));
  protected readonly defaultColumn: ColDef = { sortable: true, filter: true, resizable: true };
  protected readonly options: GridOptions<AntiCheatEventRow> = {
    onCellClicked: ({ data }) => this.openDetail(data),
    onCellKeyDown: ({ data, event }) => {
      if ((event as KeyboardEvent).key === 'Enter') this.openDetail(data);
    },
  };
  protected readonly rowClassRules = { strong: ({ data }: { data?: AntiCheatEventRow }) => data?.severity === 'high' };

  protected onLimitChange(value: string): void {
    this.limit.set(Number.parseInt(value, 10) || 100);
  }

  private openDetail(row?: AntiCheatEventRow): void {
    if (!row) return;
    const options = { width: '720px', showBackdrop: false, showFullscreenButton: true };
    this.panel.open(AdminAntiCheatDetailComponent, { userId: row.userId, row }, options);
  }
}
