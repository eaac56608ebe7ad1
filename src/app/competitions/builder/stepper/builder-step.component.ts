import { CdkStepper } from '@angular/cdk/stepper';
import { Component, inject, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DvButtonComponent } from '#app/kit/dv/buttons/dv-button.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { DvBottomContainerComponent } from '#app/kit/dv/pages/dv-bottom-container.component';
import { DvHeaderComponent } from '#app/kit/dv/pages/dv-header.component';

/** One step of a new battle: its title, its fields and the way on. */
@Component({
  selector: 'qlv-builder-step',
  imports: [DvBottomContainerComponent, DvButtonComponent, DvHeaderComponent, DvIconComponent, TranslatePipe],
  template: `
    <form novalidate (submit)="$event.preventDefault(); goOn()">
      <dv-header [index]="number()" [title]="heading() | translate" />
      <fieldset class="stack" [disabled]="busy()"><ng-content /></fieldset>
      <dv-bottom-container>
        <div start class="start">
          @if (number() > 1) {
            <dv-button
              variant="secondary"
              [ariaLabel]="'MENU.common.back' | translate"
              [disabled]="busy()"
              (onClick)="stepper.previous()"
            >
              <dv-icon fontIcon="arrow_back" />
            </dv-button>
          }
          <span class="hint text-dim" role="status">{{ !ready() && hint() ? (hint() | translate) : '' }}</span>
        </div>
        <dv-button
          end
          type="submit"
          [text]="finishText() && (finishText() | translate)"
          [ariaLabel]="finishText() || 'COMMON.next' | translate"
          [disabled]="!ready()"
          [loading]="busy()"
        >
          @if (!finishText()) {
            <dv-icon fontIcon="arrow_forward" />
          }
        </dv-button>
      </dv-bottom-container>
    </form>
  `,
  styles: `
    dv-header {
      --radius-md: 0;
    }
    fieldset {
      min-inline-size: 0;
      margin: 0;
      padding: var(--card-padding);
      border: 0;
    }
    dv-bottom-container {
      border-block-start: 1px solid var(--line);
    }
    .start {
      display: flex;
      align-items: center;
      gap: var(--space-3);
    }
    .hint {
      margin-inline-start: auto;
      font-size: var(--text-sm);
      text-align: end;
    }
    :host-context([dir='rtl']) dv-icon {
      scale: -1 1;
    }
  `,
})
export class BuilderStepComponent {
  protected readonly stepper = inject(CdkStepper);

  readonly number = input.required<number>();
  /** Keys, as are the hint and the last step's button. */
  readonly heading = input.required<string>();
  readonly ready = input.required<boolean>();
  /** What is missing while the step isn't ready. */
  readonly hint = input('');
  readonly finishText = input('');
  readonly busy = input(false);
  readonly finished = output<void>();

  protected goOn(): void {
    if (this.finishText()) this.finished.emit();
    else this.stepper.next();
  }
}
