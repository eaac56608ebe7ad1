import { Component, input } from '@angular/core';
import { LoadExternallyPipe } from '#app/kit/pipes/load-externally.pipe';

/** The mascot beside the content of a step. Content with the class `bubble` is what he says. */
@Component({
  selector: 'qlv-setup-coach',
  imports: [LoadExternallyPipe],
  template: `
    <img class="clutter" alt="" width="480" height="480" [src]="'assets/images/tev-character2.png' | loadExternally" />
    <div class="stack"><ng-content /></div>
  `,
  styleUrl: './setup-coach.component.scss',
  host: { '[class.small]': 'small()' },
})
export class SetupCoachComponent {
  readonly small = input(false);
}
