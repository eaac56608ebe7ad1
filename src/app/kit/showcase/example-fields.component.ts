/*
 * Draws a switch or a text box for each entry of a field list and writes edits into a record that
 * the parent binds both ways. Reading and writing go by the field's name, so two fields of one
 * name show and change the same value.
 */
import { Component, input, model } from '@angular/core';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { DvTextInputComponent } from '#app/kit/dv/inputs/dv-text-input.component';
import { FormsModule } from '@angular/forms';

export type ExampleValue = string | number | boolean | undefined;

export interface ExampleField {
  name: string;
  /** Label of the field; by default its name. */
  label?: string;
  /**
   * Kinds other than 'switch' go to the text box as its type.
   */
  kind: 'text' | 'number' | 'switch';
}

/** The fields of an example: every keystroke changes the control beside them. */
@Component({
  selector: 'qlv-example-fields',
  imports: [DvTextInputComponent, FormsModule, MatSlideToggle],
  template: `
    @for (field of fields(); track $index) {
      @if (field.kind === 'switch') {
        <mat-slide-toggle [checked]="!!values()[field.name]" (change)="set(field, $event.checked)">{{
          field.label ?? field.name
        }}</mat-slide-toggle>
      } @else {
        <dv-text-input
          [label]="field.label ?? field.name"
          [type]="field.kind"
          [ngModel]="values()[field.name]"
          (ngModelChange)="set(field, $event)"
        />
      }
    }
  `,
  styles: `
    :host {
      display: grid;
      gap: var(--space-3);
      margin-block: var(--space-3);
    }
  `,
})
export class ExampleFieldsComponent {
  readonly fields = input.required<readonly ExampleField[]>();
  readonly values = model.required<Record<string, ExampleValue>>();

  protected set({ name, kind }: ExampleField, value: string | boolean): void {
    // Builds a new record, since signals compare by identity and a change within the old object
    // would notify nobody. In a number field '200' is stored as 200 and '' as 0.
    this.values.update((values) => ({ ...values, [name]: kind === 'number' ? Number(value) : value }));
  }
}
