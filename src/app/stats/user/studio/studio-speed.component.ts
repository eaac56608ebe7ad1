import { Component, input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { VorlspeedPipe } from '#app/kit/pipes/vorlspeed.pipe';
import { VorlstatusPipe } from '#app/kit/pipes/vorlstatus.pipe';

/** Shows a speed and the status that belongs to it, such as "2.45s (Vorlant)". */
@Component({
  selector: 'qlv-studio-speed',
  imports: [TranslatePipe, VorlspeedPipe, VorlstatusPipe],
  template: `
    <strong>
      {{ 'COMMON.sec' | translate: { seconds: speed() | vorlspeed } }}
      ({{ 'COMMON.speedStatuses' | translate: { status: speed() | vorlstatus: 'baseline' } }})
    </strong>
  `,
})
export class StudioSpeedComponent {
  /** Seconds for each question. */
  readonly speed = input.required<unknown>();
}
