/*
 * Frames one step of a stepper: a form around the projected fields, with a bar below for going
 * back, a hint and the button that leads on. Submitting the form runs `goOn()`, which moves the
 * stepper or, in a step with a `finishText`, tells the parent to finish. The parent judges the
 * fields and does the saving, and reports both through `ready` and `busy`; no field values are
 * held here.
 */
import { CdkStepper } from '@angular/cdk/stepper';
import { NgTemplateOutlet } from '@angular/common';
import { Component, contentChild, inject, input, output, type TemplateRef } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { TranslatePipe } from '@ngx-translate/core';
import { drawn } from '#app/core/display/frames';
import { DvButtonComponent } from '#app/kit/dv/buttons/dv-button.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { DvBottomContainerComponent } from '#app/kit/dv/pages/dv-bottom-container.component';
import { DvHeaderComponent } from '#app/kit/dv/pages/dv-header.component';

/**
 * One step of a new battle: its title, its fields and the button that leads on. Fields in a `#late` template are drawn
 * a frame after the step has opened, since there are too many to be drawn with the press.
 */
@Component({
  selector: 'qlv-builder-step',
  imports: [
    DvBottomContainerComponent,
    DvButtonComponent,
    DvHeaderComponent,
    DvIconComponent,
    NgTemplateOutlet,
    TranslatePipe,
  ],
  template: `
    <form novalidate (submit)="$event.preventDefault(); goOn()">
      <dv-header [index]="number()" [title]="heading() | translate" />
      <fieldset class="stack" [class.waiting]="late() && !isDrawn()" [disabled]="busy()">
        <ng-content />
        <ng-container *ngTemplateOutlet="isDrawn() ? late() : null" />
      </fieldset>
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
    .waiting {
      min-block-size: 20rem;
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
      text-align: var(--line-end);
    }
    :host-context([dir='rtl']) dv-icon {
      scale: -1 1;
    }
  `,
})
export class BuilderStepComponent {
  /**
   * Comes from the surrounding stepper; outside of one, the injection throws.
   */
  protected readonly stepper = inject(CdkStepper);

  /**
   * Counts from 1. The back button appears from 2 on, since nothing precedes the first step.
   */
  readonly number = input.required<number>();
  /** Key of the step's title; `hint` and `finishText` are keys too. */
  readonly heading = input.required<string>();
  /**
   * Holds back only the button that leads on; going back stays possible in an incomplete step.
   */
  readonly ready = input.required<boolean>();
  /** Says what is missing while the step isn't ready. */
  readonly hint = input('');
  /**
   * Also decides what the button does. Empty means an arrow that opens the next step; a key means
   * a button with that text that emits `finished`.
   */
  readonly finishText = input('');
  /**
   * Disables the fieldset and the back button and shows the main button as loading, so that the
   * fields aren't edited while the parent saves.
   */
  readonly busy = input(false);
  readonly finished = output<void>();

  /**
   * Undefined when the step has no `#late` template. The fieldset then reserves no height and the
   * outlet stays empty.
   */
  protected readonly late = contentChild<TemplateRef<unknown>>('late');
  /**
   * False for the first rendering, which therefore leaves the late fields out. The `waiting` class
   * keeps a minimum height until they appear.
   */
  protected readonly isDrawn = toSignal(drawn(true), { initialValue: false });

  protected goOn(): void {
    // The step doesn't move on by itself when it finishes; the parent decides what follows. On the
    // last step `next()` would stay where it is, so that step needs a `finishText`.
    if (this.finishText()) this.finished.emit();
    else this.stepper.next();
  }
}
