import { Component, inject } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { A11yService } from '#app/core/display/a11y.service';
import { DialogComponent } from '#app/kit/dialogs/frame/dialog.component';

/** Before anybody has signed in: the standard display, or all visual aids at once. */
@Component({
  selector: 'qlv-display-options',
  imports: [DialogComponent, MatButton, TranslatePipe],
  template: `
    <qlv-dialog [title]="'LOGIN.displayOptions.chooseDisplayStyle' | translate" [actions]="false" [wide]="true">
      <div class="options">
        <div>
          <img src="assets/images/standard.png" alt="Standard display preview image" (click)="choose(false)" />
          <button
            matButton="filled"
            type="button"
            cdkFocusInitial
            aria-label="Enable standard view"
            (click)="choose(false)"
          >
            {{ 'LOGIN.displayOptions.standard' | translate }}
          </button>
        </div>
        <div>
          <img src="assets/images/high-vis.png" alt="High visibility preview image" (click)="choose(true)" />
          <button matButton="filled" type="button" aria-label="Enable high visibility view" (click)="choose(true)">
            {{ 'LOGIN.displayOptions.highVisibility' | translate }}
          </button>
        </div>
      </div>
    </qlv-dialog>
  `,
  styles: `
    .options {
      display: grid;
      grid-template-columns: repeat(auto-fit, minmax(220px, 1fr));
      gap: var(--space-5);
    }
    .options > div {
      display: grid;
      gap: var(--space-3);
    }
    img {
      inline-size: 100%;
      border-radius: var(--radius-md);
      cursor: pointer;
    }
  `,
})
export class DisplayOptionsComponent {
  private readonly a11y = inject(A11yService);
  private readonly dialog = inject(MatDialogRef);

  protected choose(isHighVisibility: boolean): void {
    this.a11y.colourBlindToggle(isHighVisibility);
    this.a11y.lexieFontToggle(isHighVisibility);
    this.a11y.hugeFontToggle(isHighVisibility);
    this.a11y.declutterToggle(isHighVisibility);
    this.a11y.setRemSize();
    this.dialog.close();
  }
}
