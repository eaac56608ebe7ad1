/*
 * Shows the names of a custom group's members as a list in columns, or a translated notice when
 * there are none to show. A group whose users are left out gets the same notice as one with an
 * empty list.
 */
import { Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { CustomGroup } from '#app/core/net/endpoints/competition/competition-records';

@Component({
  selector: 'qlv-competition-group-user-list',
  imports: [TranslatePipe],
  template: `
    @if (group().users?.length) {
      <ul>
        @for (user of group().users; track user.id) {
          <li>{{ user.firstName }} {{ user.lastName }}</li>
        }
      </ul>
    } @else {
      <strong>{{ 'manageClassesTree.noStudentsInThisClass' | translate }}</strong>
    }
  `,
  styles: `
    ul {
      columns: 220px;
      margin: 0;
      padding: 0;
      list-style: none;
    }
    li {
      padding-block: var(--space-1);
      break-inside: avoid;
    }
  `,
})
export class CompetitionGroupUserListComponent {
  /**
   * Read as a signal in the template, so passing another group renders the list anew.
   */
  readonly group = input.required<CustomGroup>();
}
