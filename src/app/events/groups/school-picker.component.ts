/*
 * Lets the user build up a list of schools that the parent reads and writes through the `schools`
 * model. A search result passes through `found`, which gives it the shape of a `ChosenSchool`, and
 * then through `choose`. `choose` is public, so content placed inside the picker can add and take
 * out schools by the same path. The ids to exclude from the search are derived from `schools` and
 * `members`, so they follow each change.
 */
import { Component, computed, input, model } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import type { OrgSearchResult } from '#app/auth/org-search/org-api2';
import { OrgAutocompleteComponent } from '#app/auth/org-search/org-autocomplete.component';
import { plainText } from '#app/auth/org-search/plain-text';
import { DvIconButtonComponent } from '#app/kit/dv/icons/dv-icon-button.component';
import { injectActor } from './actor';

export interface ChosenSchool {
  id: number;
  name: string;
  postcode?: string | null;
}

/**
 * Takes unknown values because search results and stored organisations both pass through here. The
 * id becomes a number, since ids are compared with `===` and `includes`: '12' becomes 12. A
 * missing name becomes an empty text and an empty postcode becomes null.
 */
export const chosenSchool = ({ id, name, postcode }: Partial<Record<keyof ChosenSchool, unknown>>): ChosenSchool => ({
  id: Number(id),
  name: plainText(String(name ?? '')),
  postcode: postcode ? String(postcode) : null,
});

/**
 * Searches for schools and lists those that were chosen; the component's content stands in between. Pressing Enter
 * chooses a school, and never submits the form around it.
 */
@Component({
  selector: 'qlv-school-picker',
  imports: [DvIconButtonComponent, OrgAutocompleteComponent, TranslatePipe],
  template: `
    <qlv-org-autocomplete
      schoolType="record_label"
      fullWidth
      noBg
      [header]="false"
      [showIcon]="false"
      [takesFocus]="false"
      [activeOnly]="true"
      [showSearchInList]="false"
      [clearOnSelect]="true"
      [idsToExclude]="addedIds()"
      (optionSelected)="found($event)"
      (keydown.enter)="$event.preventDefault()"
    />
    <ng-content />
    @if (schools().length) {
      <ul>
        @for (school of schools(); track school.id) {
          <li>
            <span
              >{{ school.name }} <small class="text-dim">{{ school.postcode }}</small></span
            >
            @if (school.id !== actor.orgId) {
              <dv-icon-button
                fontIcon="close"
                [ariaLabel]="'viruGroups.takeOut' | translate: { name: school.name }"
                (onClick)="choose(school, false)"
              />
            }
          </li>
        }
      </ul>
    }
  `,
  styleUrl: './school-list.scss',
  host: { class: 'stack' },
})
export class SchoolPickerComponent {
  protected readonly actor = injectActor();

  /** The chosen schools, the latest last. */
  readonly schools = model.required<readonly ChosenSchool[]>();
  /** The schools that already belong to the group. */
  readonly members = input<readonly { id: number }[]>([]);

  /**
   * The group dialog also reads this, to tick the checkboxes of the schools that are in the list.
   */
  readonly addedIds = computed(() => [...this.members(), ...this.schools()].map(({ id }) => id));

  choose(school: ChosenSchool, wanted: boolean): void {
    // Taking the school out first keeps its id from standing twice in the list, which `track
    // school.id` needs. With 3 and 5 chosen, choosing 3 again gives 5, 3.
    const others = this.schools().filter(({ id }) => id !== school.id);
    this.schools.set(wanted ? [...others, school] : others);
  }

  protected found(school: OrgSearchResult): void {
    // Without an id the school would enter the list as NaN, which equals nothing and so could not
    // be taken out again.
    if (school.id) this.choose(chosenSchool(school), true);
  }
}
