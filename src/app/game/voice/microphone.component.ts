import { Component, input, output } from '@angular/core';

export type MicrophoneButtonState = 'off' | 'on' | 'listening' | 'no-permission';

/** Asks its host to switch voice input on and off, and helps a pupil to let the browser use the microphone. */
@Component({
  // eslint-disable-next-line @angular-eslint/component-selector -- the name that pages already use
  selector: 'app-microphone',
  template: '',
})
export class MicrophoneComponent {
  readonly allowToggle = input(true);
  readonly disabledReason = input<'browser-unsupported' | 'no-permission'>();
  readonly stateChange = output<MicrophoneButtonState>();
  /** True asks for voice input on. */
  readonly toggleRequested = output<boolean>();
}
