import { Component, input } from '@angular/core';
import { MatButton } from '@angular/material/button';

/**
 * Leads to a new form for an organisation that the service knows already: `cf` asks for a cleared one. The page loads
 * anew, which also closes all dialogs.
 */
@Component({
  selector: 'qlv-existing-school-link',
  imports: [MatButton],
  template: `<a matButton="filled" href="/subscription/purchase/org/{{ org().id }}?cf=1">{{ org().name }}</a>`,
  host: { class: 'stack' },
})
export class ExistingSchoolLinkComponent {
  readonly org = input.required<{ id?: number; name?: string }>();
}
