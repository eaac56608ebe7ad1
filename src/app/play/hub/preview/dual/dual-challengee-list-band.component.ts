/*
 * Shows each class as a panel of an accordion, where opening one closes the other. The content of
 * a panel is created at its first opening and then kept, so opening it again doesn't load the
 * members anew. Selection and taps merely pass through between the parent and the grids.
 */
import { Component, input, output } from '@angular/core';
import { MatExpansionModule } from '@angular/material/expansion';
import { KeepsPlaceDirective } from '#app/kit/presses/keeps-place.directive';
import { DualBandMembersComponent } from './dual-band-members.component';
import { type VorlslamCompetitor } from './dual-challengee-grid.component';

export interface CompetitorBand {
  /** Id of the class; 0 for the teachers. */
  id: number;
  name: string;
}

/** Lists the classes of the school. The members of a class are loaded when it is first opened. */
@Component({
  selector: 'qlv-dual-challengee-list-band',
  imports: [DualBandMembersComponent, KeepsPlaceDirective, MatExpansionModule],
  template: `
    <mat-accordion displayMode="flat">
      @for (band of bands(); track band.id) {
        <mat-expansion-panel>
          <mat-expansion-panel-header qlvKeepsPlace expandedHeight="40px">{{ band.name }}</mat-expansion-panel-header>
          <ng-template matExpansionPanelContent>
            <qlv-dual-band-members
              [bandId]="band.id"
              [selectedUsers]="selectedUsers()"
              (toggled)="toggled.emit($event)"
            />
          </ng-template>
        </mat-expansion-panel>
      }
    </mat-accordion>
  `,
})
export class DualChallengeeListBandComponent {
  /**
   * Ids must be unique, as the panels are tracked by them; hence at most one entry with 0.
   */
  readonly bands = input.required<readonly CompetitorBand[]>();
  /**
   * Goes to each opened class, so someone who is in two classes shows as chosen in both.
   */
  readonly selectedUsers = input<readonly VorlslamCompetitor[]>([]);
  readonly toggled = output<readonly VorlslamCompetitor[]>();
}
