import { Component, input } from '@angular/core';
import { MatButton } from '@angular/material/button';

/** Leaves this form for a fresh one of an organisation that exists. The page loads anew, and its dialogs go with it. */
@Component({
  selector: 'qlv-existing-school-link',
  imports: [MatButton],
  template: `<a matButton="filled" href="/subscription/purchase/org/{{ org().id }}?cf=1">{{ org().name }}</a>`,
  host: { class: 'stack' },
})
export class ExistingSchoolLinkComponent {
  readonly org = input.required<{ id?: number; name?: string }>();
}
