import { Component, input } from '@angular/core';
import type { FormGroup } from '@angular/forms';
import { EyedropComponent } from './eyedrop.component';

/** A colour field that writes into one control of a form. */
@Component({
  selector: 'qlv-eyedrop-form-control',
  imports: [EyedropComponent],
  template: `<qlv-eyedrop [label]="label()" [hex]="getFormValue()" (hexChange)="updateForm($event)" />`,
})
export class EyedropFormControlComponent {
  readonly form = input.required<FormGroup>();
  /** The name of the control in the form. */
  readonly prop = input.required<string>();
  readonly label = input('Colour');

  protected getFormValue(): string {
    return this.form().get(this.prop())?.value ?? '';
  }

  protected updateForm(hex: string): void {
    this.form().patchValue({ [this.prop()]: hex });
  }
}
