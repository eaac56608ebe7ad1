import { Component, inject, input, output, signal } from '@angular/core';
import { MatExpansionModule } from '@angular/material/expansion';
import { firstValueFrom } from 'rxjs';
import { AppStore } from '#app/core/state/app.store';
import { GameApi } from '#app/game/stats/game.api';
import { LoadingComponent } from '#app/kit/cards/loading.component';
import { NotLoadedComponent } from '#app/play/hub/preview/not-loaded.component';
import { DualChallengeeGridComponent, type VorlslamCompetitor } from './dual-challengee-grid.component';

export interface CompetitorBand {
  /** 0 for the teachers. */
  id: number;
  name: string;
}

/** The classes of the school; the members of one are loaded when it is opened. */
@Component({
  selector: 'qlv-dual-challengee-list-band',
  imports: [DualChallengeeGridComponent, LoadingComponent, MatExpansionModule, NotLoadedComponent],
  template: `
    <mat-accordion displayMode="flat">
      @for (band of bands(); track band.id) {
        <mat-expansion-panel (opened)="fetchUsers(band)">
          <mat-expansion-panel-header expandedHeight="40px">{{ band.name }}</mat-expansion-panel-header>
          <ng-template matExpansionPanelContent>
            @if (failed().has(band.id)) {
              <qlv-not-loaded (retry)="fetchUsers(band)" />
            } @else if (members().get(band.id); as users) {
              <qlv-dual-challengee-grid
                [users]="users"
                [isBandGrid]="true"
                [selectedUsers]="selectedUsers()"
                (toggled)="toggled.emit($event)"
              />
            } @else {
              <qlv-loading [sm]="true" />
            }
          </ng-template>
        </mat-expansion-panel>
      }
    </mat-accordion>
  `,
})
export class DualChallengeeListBandComponent {
  private readonly store = inject(AppStore);
  private readonly gameApi = inject(GameApi);

  readonly bands = input.required<readonly CompetitorBand[]>();
  readonly selectedUsers = input<readonly VorlslamCompetitor[]>([]);
  readonly toggled = output<readonly VorlslamCompetitor[]>();

  /** By class; loaded once. */
  protected readonly members = signal<ReadonlyMap<number, VorlslamCompetitor[]>>(new Map());
  protected readonly failed = signal<ReadonlySet<number>>(new Set());

  protected async fetchUsers({ id }: CompetitorBand): Promise<void> {
    if (this.members().has(id)) return;
    this.failed.update((failed) => new Set([...failed].filter((other) => other !== id)));
    const userId = this.store.user?.id ?? 0;
    const users$ = id
      ? this.gameApi.vorlslamCompetitorsInBand<VorlslamCompetitor>(userId, id)
      : this.gameApi.vorlslamTeachers<VorlslamCompetitor>(userId, this.store.org?.id ?? 0);
    try {
      const users = await firstValueFrom(users$);
      this.members.update((members) => new Map(members).set(id, users));
    } catch (failure) {
      console.warn('The members of a class are unknown', failure);
      this.failed.update((failed) => new Set(failed).add(id));
    }
  }
}
