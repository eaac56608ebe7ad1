/*
 * Lays a modal dialog over the window, with the host's projected content as its message and also,
 * through `aria-labelledby`, as its accessible name. Focus starts on the button and is kept
 * inside. The component doesn't close itself: a press only emits `pressed`, and the host has to
 * take it away.
 */
import { CdkTrapFocus } from '@angular/cdk/a11y';
import { Component, input, output } from '@angular/core';
import { AutofocusDirective } from '#app/kit/focus/autofocus.directive';
import { SetupCoachComponent } from './setup-coach.component';

/** The mascot's last words, over the whole window, until their one button is pressed. */
@Component({
  selector: 'qlv-setup-farewell',
  imports: [AutofocusDirective, CdkTrapFocus, SetupCoachComponent],
  template: `
    <qlv-setup-coach role="dialog" aria-modal="true" aria-labelledby="farewell" cdkTrapFocus>
      <div id="farewell" class="stack"><ng-content /></div>
      <button class="go" type="button" qlvAutofocus (click)="pressed.emit()">{{ button() }}</button>
    </qlv-setup-coach>
  `,
  styles: `
    :host {
      position: fixed;
      inset: 0;
      display: flex;
      overflow-y: auto;
      padding: var(--page-gutter);
    }
    qlv-setup-coach {
      min-inline-size: 0;
      margin: auto;
    }
  `,
  host: { class: 'stage' },
})
export class SetupFarewellComponent {
  /**
   * Shown as it is, so the host must pass text that is already translated.
   */
  readonly button = input.required<string>();
  readonly pressed = output();
}
