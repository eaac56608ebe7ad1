import { Component, input, output } from '@angular/core';
import { SetupStep } from '#app/core/session/setup.service';
import { SetupPasswordComponent } from './setup-password.component';
import { SetupVorlnameComponent } from './setup-vorlname.component';

/** Asks school staff for a password and a name, with fewer words than the steps for others. */
@Component({
  selector: 'qlv-setup-admin',
  imports: [SetupPasswordComponent, SetupVorlnameComponent],
  template: `
    @if (step() === password) {
      <qlv-setup-password [simple]="true" (done)="done.emit(step())" />
    } @else {
      <qlv-setup-vorlname [simple]="true" (done)="done.emit(step())" />
    }
  `,
  styles: `
    :host {
      display: contents;
    }
  `,
})
export class SetupAdminComponent {
  readonly step = input.required<number>();
  /** Emits the id of the step that is done. */
  readonly done = output<number>();

  protected readonly password = SetupStep.PASSWORD;
}
