import { Component, input, model } from '@angular/core';
import { MatInputModule } from '@angular/material/input';
import { DvIconButtonComponent } from '#app/kit/dv/icons/dv-icon-button.component';

type EyeDropper = new () => { open(): Promise<{ sRGBHex: string }> };

/** A field for a colour. The colour is typed or, where the browser can do that, picked from the screen. */
@Component({
  selector: 'qlv-eyedrop',
  imports: [DvIconButtonComponent, MatInputModule],
  template: `
    <mat-form-field subscriptSizing="dynamic">
      <mat-label>{{ label() }}</mat-label>
      <input #field matInput autocomplete="off" spellcheck="false" [value]="hex()" (input)="hex.set(field.value)" />
      <dv-icon-button
        matSuffix
        svgIcon="eyedropper"
        [ariaLabel]="'Pick ' + label()"
        [disabled]="!eyeDropper"
        (onClick)="open()"
      />
    </mat-form-field>
  `,
  host: { class: 'stack' },
})
export class EyedropComponent {
  readonly hex = model('');
  readonly label = input('Colour');

  protected readonly eyeDropper = (globalThis as { EyeDropper?: EyeDropper }).EyeDropper;

  protected async open(): Promise<void> {
    if (!this.eyeDropper) return;
    // The browser rejects when the user picks no colour.
    const picked = await new this.eyeDropper().open().catch(() => null);
    if (picked) this.hex.set(picked.sRGBHex);
  }
}
