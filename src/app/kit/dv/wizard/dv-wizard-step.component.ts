import { Component, input, signal } from '@angular/core';

/** Which earlier steps may be gone back to from a step. */
export enum WizardBackNavigation {
  All = 'all',
  RestartOnly = 'restart-only',
  None = 'none',
}

/** One step of the wizard; its content shows only while the step is current. */
@Component({
  selector: 'dv-wizard-step',
  template: `
    @if (isActive()) {
      <div role="tabpanel" tabindex="-1" [attr.aria-label]="label()"><ng-content /></div>
    }
  `,
  styles: `
    :host {
      display: block;
    }
    [role='tabpanel'] {
      outline: none;
    }
    :host ::ng-deep .mat-mdc-card-avatar {
      inline-size: auto;
      margin-block: 4px 12px;
      border-radius: 8px;
    }
  `,
})
export class DvWizardStepComponent {
  readonly label = input.required<string>();
  /** A symbol of the icon font. */
  readonly icon = input.required<string>();
  readonly allowBackNavigation = input(WizardBackNavigation.All);

  /** Only the wizard writes these two. */
  readonly isActive = signal(false);
  readonly stepId = signal('');
}
