import { Component, inject, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { ProcessingPauseService } from '#app/core/platform/processing-pause.service';
import { DvAlertComponent } from './dv-alert.component';

/** Tells teachers that statistics are late while the service's daily processing runs. */
@Component({
  selector: 'dv-processing-pause-alert',
  imports: [DvAlertComponent, TranslatePipe],
  template: `
    @if (active()) {
      <dv-alert
        variant="info"
        role="status"
        aria-live="polite"
        [width]="width() ?? '100%'"
        [text]="'BATTLES.processingPause.text' | translate"
      />
    }
  `,
  styles: `
    :host {
      display: none;
    }
    :host(.active) {
      display: block;
    }
  `,
  host: { '[class.active]': 'active()' },
})
export class DvProcessingPauseAlertComponent {
  /** A CSS length with its unit. */
  readonly width = input<string>();
  protected readonly active = inject(ProcessingPauseService).isActive;
}
