import { Component, inject } from '@angular/core';
import { MAT_DIALOG_DATA, MatDialogClose } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { DialogComponent } from '#app/kit/dialogs/frame/dialog.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { LoadExternallyPipe } from '#app/kit/pipes/load-externally.pipe';

/** Shows the trophy of a status, large. */
@Component({
  selector: 'qlv-vorlspeed-slider-img',
  imports: [DialogComponent, DvIconComponent, LoadExternallyPipe, MatDialogClose, TranslatePipe],
  template: `
    <qlv-dialog
      bgColour="transparent"
      [actions]="false"
      [diagToolbar]="false"
      [padding]="false"
      [contentPadding]="false"
      [maxFullContentHeight]="true"
      [noHolder]="true"
      [hideHoveringExit]="true"
    >
      <button type="button" class="icon-button" matDialogClose [attr.aria-label]="'COMMON.close' | translate">
        <dv-icon svgIcon="crossed" [size]="32" />
      </button>
      <img alt="" [src]="'/assets/images/Trophy/' + icon | loadExternally" />
    </qlv-dialog>
  `,
  styles: `
    /* White, since it stands on the darkened page and not on a surface of the theme. */
    button {
      position: absolute;
      inset-block-start: 0;
      inset-inline-end: 0;
      color: #fff;
    }
    img {
      display: block;
      block-size: 75vh;
      max-inline-size: 100%;
      margin: auto;
      object-fit: contain;
    }
  `,
})
export class VorlspeedSliderImgComponent {
  /** File name of the trophy's picture. */
  protected readonly icon = inject<string>(MAT_DIALOG_DATA);
}
