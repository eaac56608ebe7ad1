/*
 * Draws one account record as a set of text fields and passes each edit to the parent through the
 * two-way `user`. It keeps no copy: the fields show `user()`, and typing calls `change`, which
 * puts a new record in its place. The two class names are for reading only.
 */
import { Component, input, model } from '@angular/core';
import { MatInputModule } from '@angular/material/input';
import type { SwitchUserRecord } from '#app/core/net/endpoints/account/switch-user-record';

/** Shows and edits what an account says about its owner. */
@Component({
  selector: 'qlv-admin-switch-user-details',
  imports: [MatInputModule],
  template: `
    <fieldset>
      <legend>{{ title() }}</legend>
      <div class="fields">
        @for (field of fields; track field.key) {
          <mat-form-field subscriptSizing="dynamic" [class.whole]="field.whole">
            <mat-label>{{ field.label }}</mat-label>
            <input
              matInput
              #text
              autocomplete="off"
              [value]="user()[field.key] ?? ''"
              [disabled]="!editable()"
              (input)="change(field.key, text.value)"
            />
          </mat-form-field>
        }
        <mat-form-field subscriptSizing="dynamic" class="whole">
          <mat-label>Maths Class</mat-label>
          <input matInput disabled [value]="user().maths?.name ?? ''" />
        </mat-form-field>
        <mat-form-field subscriptSizing="dynamic" class="whole">
          <mat-label>Pastoral Class</mat-label>
          <input matInput disabled [value]="user().pastoral?.name ?? ''" />
        </mat-form-field>
      </div>
    </fieldset>
  `,
  styles: `
    fieldset {
      // Locked fields are there to be read, so their text isn't pale.
      --mat-form-field-filled-disabled-input-text-color: var(--on-surface);
      --mat-form-field-filled-disabled-label-text-color: var(--on-surface-dim);

      min-inline-size: 0;
      margin: 0;
      padding: var(--space-3) var(--space-4) var(--space-4);
      border: 1px solid var(--line);
      border-radius: var(--radius-md);
    }
    legend {
      padding-inline: var(--space-1);
      font-weight: 700;
    }
    .fields {
      display: grid;
      grid-template-columns: repeat(3, minmax(0, 1fr));
      gap: var(--space-3);
    }
    .whole {
      grid-column: 1 / -1;
    }
    @media (width < 600px) {
      .fields {
        grid-template-columns: minmax(0, 1fr);
      }
    }
  `,
  // `title` is an input. Browsers would show the attribute of that name as a tooltip.
  host: { '[attr.title]': 'null' },
})
export class AdminSwitchUserDetailsComponent {
  /**
   * Needs a record from the start, because the template reads its properties without a check for
   * null.
   */
  readonly user = model.required<SwitchUserRecord>();
  readonly title = input.required<string>();
  /**
   * Locks the fields listed in `fields`; the class names stay disabled either way.
   */
  readonly editable = input(true);

  /**
   * Each `key` is both the property that is shown and the one that is written. `as const` keeps
   * the keys as literal types, so the template can index the record with them. Entries with
   * `whole` take a full row, the others share one.
   */
  protected readonly fields = [
    { key: 'wondeId', label: 'Wonde Id', whole: false },
    { key: 'firstName', label: 'First Name', whole: false },
    { key: 'lastName', label: 'Last Name', whole: false },
    { key: 'username', label: 'Username', whole: true },
    { key: 'yearGroup', label: 'Year Group', whole: true },
  ] as const;

  /**
   * Values arrive as text: a year group typed as 7 is stored as "7", and an emptied field as ""
   * rather than null.
   */
  protected change(key: string, value: string): void {
    // Makes a new object, since a signal that gets the same object back tells nobody of a change.
    // The properties without a field here are carried over.
    this.user.update((user) => ({ ...user, [key]: value }));
  }
}
