import { Component, inject, input } from '@angular/core';
import { MatSelectModule } from '@angular/material/select';
import { Router } from '@angular/router';
import { type SetupPhase, SetupService, setupFinished } from '#app/core/session/setup.service';
import { AppStore } from '#app/core/state/app.store';
import { routePaths } from '#app/shell/routes/route-paths';

/** Sends a tester back to a phase of the set-up wizard. */
@Component({
  selector: 'qlv-setup-step-select',
  imports: [MatSelectModule],
  template: `
    <mat-form-field subscriptSizing="dynamic">
      <mat-label>{{ label() }}</mat-label>
      <mat-select (selectionChange)="open($event.value)">
        @for (phase of phases(); track phase.id) {
          <mat-option [value]="phase">{{ phase.title }}</mat-option>
        }
      </mat-select>
    </mat-form-field>
  `,
  styles: `
    mat-form-field {
      inline-size: 100%;
      max-inline-size: 225px;
    }
  `,
})
export class SetupStepSelectComponent {
  private readonly router = inject(Router);
  private readonly setup = inject(SetupService);
  private readonly store = inject(AppStore);

  readonly label = input.required<string>();
  readonly phases = input.required<readonly SetupPhase[]>();
  /** Also makes the user look, on this device, like one whose set-up is incomplete. */
  readonly asNewUser = input(false);

  protected async open(phase: SetupPhase): Promise<void> {
    // One begins again with a new password and then this phase. From the open wizard it would be with the name, but no
    // page of the wizard shows these tools yet.
    const { isSetup } = this.setup;
    const { user } = this.store;
    if (user && this.asNewUser()) this.store.user = { ...user, ...(isSetup ? { vorlname: '' } : { needsPw: true }) };
    // `saveStep` has told the user of a failure, and the wizard opens all the same.
    await this.setup.saveStep(isSetup ? setupFinished : phase.id).catch(() => undefined);
    await this.router.navigateByUrl(routePaths.setup);
  }
}
