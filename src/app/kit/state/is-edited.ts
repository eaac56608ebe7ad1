import { type AbstractControl, type FormControl, FormGroup } from '@angular/forms';
import { hasSameContent } from './same-content';

/** Whether a form of non-nullable controls holds anything else than it was opened with. */
export const isEdited = (control: AbstractControl): boolean =>
  control instanceof FormGroup
    ? Object.values(control.controls).some(isEdited)
    : !hasSameContent(control.value, (control as FormControl).defaultValue);
