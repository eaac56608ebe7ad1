import { Component } from '@angular/core';
import { AdminDloCelebsComponent } from './admin-dlo-celebs.component';

/** The event of recorded games between celebrities and pupils. */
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
