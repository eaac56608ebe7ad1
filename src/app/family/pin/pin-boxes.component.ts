import { Component, computed, inject, input } from '@angular/core';
import { AppStore } from '#app/core/state/app.store';
import { pinKeys } from '#app/core/state/picture-keys';
import { PIN_LENGTH } from './pin-entry';

/** Shows a PIN in four boxes, which may be partly filled. The width of a box is set with `--pin-box`. */
@Component({
  selector: 'qlv-pin-boxes',
  template: `
    @for (key of slots(); track $index) {
      @if (key && !digits()) {
        <img
          class="box"
          [src]="'assets/pin/' + key.image"
          [alt]="secret() ? '' : key.name"
          [title]="secret() ? '' : key.name"
          [style.background]="store.a11yTheme ? null : key.colour"
        />
      } @else {
        <span class="box">{{ key?.num }}</span>
      }
    }
  `,
  styles: `
    :host {
      display: inline-flex;
      gap: calc(var(--pin-box, 44px) / 8);
      direction: ltr;
    }
    .box {
      display: grid;
      place-items: center;
      box-sizing: border-box;
      inline-size: var(--pin-box, 44px);
      block-size: var(--pin-box, 44px);
      border-radius: var(--radius-md);
      font: 700 calc(var(--pin-box, 44px) / 2) / 1 var(--font-display);
    }
    span {
      border: 2px solid var(--line-strong);
    }
  `,
  host: { 'data-secret': '' },
})
export class PinBoxesComponent {
  protected readonly store = inject(AppStore);

  readonly pin = input<string | null>();
  /** Shows digits instead of pictures. */
  readonly digits = input(false);
  /** Set when somebody is signing in with this PIN, so that no screen reader says it aloud. */
  readonly secret = input(false);

  protected readonly slots = computed(() => {
    const keys = pinKeys(this.pin());
    return Array.from({ length: PIN_LENGTH }, (_, place) => keys.at(place));
  });
}
