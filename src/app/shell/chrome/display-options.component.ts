/*
 * Offers two picture buttons in place of the dialog's usual actions and turns the pressed one into
 * a boolean. That value goes to the visitor display service, and then the dialog closes itself.
 * The keyboard focus starts on the standard display.
 */
import { Component, inject } from '@angular/core';
import { MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { VisitorDisplayService } from '#app/core/display/visitor-display.service';
import { DialogComponent } from '#app/kit/dialogs/frame/dialog.component';

/** Lets a visitor choose between the standard display and all visual aids at once. */
@Component({
  selector: 'qlv-display-options',
  imports: [DialogComponent, TranslatePipe],
  template: `
    <qlv-dialog [title]="'LOGIN.displayOptions.chooseDisplayStyle' | translate" [actions]="false" [wide]="true">
      <div class="options">
        <button
          type="button"
          cdkFocusInitial
          [attr.aria-label]="'MENU.enableStandardView' | translate"
          (click)="choose(false)"
        >
          <img src="assets/images/standard.png" [alt]="'MENU.standardDisplayPreviewImage' | translate" />
          <span class="bg-9">{{ 'LOGIN.displayOptions.standard' | translate }}</span>
        </button>
        <button type="button" [attr.aria-label]="'MENU.enableHighVisibilityView' | translate" (click)="choose(true)">
          <img src="assets/images/high-vis.png" [alt]="'MENU.highVisibilityPreviewImage' | translate" />
          <span class="bg-9">{{ 'LOGIN.displayOptions.highVisibility' | translate }}</span>
        </button>
      </div>
    </qlv-dialog>
  `,
  styles: `
    .options {
      display: grid;
      grid-template-columns: repeat(auto-fit, minmax(min(220px, 100%), 1fr));
      gap: var(--space-5);
    }
    button {
      display: grid;
      gap: var(--space-3);
      padding: 0;
      border: 0;
      border-radius: var(--radius-md);
      background: none;
      cursor: pointer;
    }
    img {
      inline-size: 100%;
      border-radius: var(--radius-md);
    }
    span {
      padding: var(--space-3);
      border-radius: var(--radius-full);
      font-weight: 700;
    }
  `,
})
export class DisplayOptionsComponent {
  private readonly visitorDisplay = inject(VisitorDisplayService);
  /**
   * Exists only for a component that `MatDialog` opened, so placing this one directly in a page's
   * template would fail at injection.
   */
  private readonly dialog = inject(MatDialogRef);

  /**
   * True stands for high visibility and false for the standard display. Nothing is compared with
   * the present display, so choosing the same one again is passed on as well.
   */
  protected choose(isHighVisibility: boolean): void {
    this.visitorDisplay.choose(isHighVisibility);
    // Closes without a result: `afterClosed()` yields undefined after a choice just as after a
    // dismissal.
    this.dialog.close();
  }
}
