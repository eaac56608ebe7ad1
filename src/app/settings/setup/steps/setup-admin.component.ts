import { Component, input, output } from '@angular/core';
import { SetupStep } from '#app/core/session/setup.service';
import { SetupPasswordComponent } from './setup-password.component';
import { SetupVorlnameComponent } from './setup-vorlname.component';

/** The password and the name as school staff are asked for them, with less ado. */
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
  /** The step that is done. */
  readonly done = output<number>();

  protected readonly password = SetupStep.PASSWORD;
}
