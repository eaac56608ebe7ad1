import { Component, input } from '@angular/core';
import type { Observable } from 'rxjs';
import type { LivePlayer } from '#app/game/engine/live/live-player';
import { SpectateResultsTableComponent } from './spectate-results-table.component';

/** The body of a dialog with a watched game's final scores; whoever opens it sets its input. No screen does so yet. */
@Component({
  selector: 'qlv-spectate-results',
  imports: [SpectateResultsTableComponent],
  template: `<qlv-spectate-results-table [users$]="gameUsers$()" />`,
  styles: `
    :host {
      display: block;
      min-inline-size: 300px;
    }
  `,
})
export class SpectateResultsComponent {
  readonly gameUsers$ = input<Observable<LivePlayer[]>>();
}
