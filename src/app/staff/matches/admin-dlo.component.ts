import { Component } from '@angular/core';
import { AdminDloCelebsComponent } from './admin-dlo-celebs.component';

/**
 * Prepares Duelorn ("dlo" in names and calls), an event in which celebrities and pupils play against each other with
 * recorded games.
 */
@Component({
  selector: 'qlv-admin-dlo',
  imports: [AdminDloCelebsComponent],
  template: `
    <h1>Duelorn</h1>
    <qlv-admin-dlo-celebs />
  `,
  host: { class: 'work-page' },
})
export class AdminDloComponent {}
