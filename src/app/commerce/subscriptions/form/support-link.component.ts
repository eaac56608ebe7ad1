/*
 * Shows the support address from the environment as a link that starts an email.
 */
import { Component } from '@angular/core';
import { environment } from '#env';

@Component({
  selector: 'qlv-support-link',
  template: `<a href="mailto:{{ address }}">{{ address }}</a>`,
})
export class SupportLinkComponent {
  protected readonly address = environment.supportEmail;
}
