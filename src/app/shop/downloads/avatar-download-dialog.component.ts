/*
 * One click runs the whole download: ask for storage, wait briefly, hand the displayed avatar
 * component to `PropService`, close. The `download` action also feeds the template, where its busy
 * state hides the avatar and sets the button to loading, and its failure appears as text above the
 * button.
 */
import { Component, inject, viewChild } from '@angular/core';
import { MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { AppStore } from '#app/core/state/app.store';
import { AvatarComponent } from '#app/kit/avatar/avatar.component';
import { DialogComponent } from '#app/kit/dialogs/frame/dialog.component';
import { DvButtonComponent } from '#app/kit/dv/buttons/dv-button.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { action } from '#app/kit/state/action';
import { PropService } from './prop.service';

/** Milliseconds until the phone's own question has disappeared. */
const pause = 300;

/** Shows the user's avatar and downloads it as a picture. */
@Component({
  selector: 'qlv-avatar-download-dialog',
  imports: [AvatarComponent, DialogComponent, DvButtonComponent, DvIconComponent, TranslatePipe],
  template: `
    <qlv-dialog icon="download" [title]="'COMMON.download' | translate" [padding]="false">
      <div class="picture">
        <qlv-avatar
          width="300"
          height="300"
          [url]="store.user?.image"
          [border]="false"
          [fileName]="store.user?.vorlname ?? undefined"
          [style.visibility]="download.busy() ? 'hidden' : null"
        />
      </div>
      @if (download.failure(); as failure) {
        <p class="text-danger text-center" role="alert">{{ failure.text }}</p>
      }
      <dv-button
        actions
        fullWidth
        variant="primary-student"
        [text]="'COMMON.download' | translate"
        [loading]="download.busy()"
        (onClick)="download()"
      >
        <dv-icon leftIcon svgIcon="download" [size]="20" />
      </dv-button>
    </qlv-dialog>
  `,
  styles: `
    .picture {
      display: flex;
      justify-content: center;
      overflow: hidden;
    }
  `,
})
export class AvatarDownloadDialogComponent {
  protected readonly store = inject(AppStore);
  private readonly dialog = inject(MatDialogRef);
  private readonly propService = inject(PropService);
  /**
   * A required query throws if it is read before the view exists, so it may be read on a click but
   * not in the constructor.
   */
  private readonly avatar = viewChild.required(AvatarComponent);

  /**
   * The steps depend on their order, and a rejection in one skips the rest.
   */
  protected readonly download = action(
    async () => {
      const avatar = this.avatar();
      // What this resolves to isn't looked at; only a rejection stops the download.
      await this.propService.askForStorage();
      // Runs even if no question was shown, so each download starts at least 300 ms after the
      // click.
      await new Promise((resolve) => setTimeout(resolve, pause));
      await this.propService.downloadAvatar(avatar);
      // Reached only after a successful download. Otherwise the dialog stays open, with the
      // failure in it and the button there for another try.
      this.dialog.close();
    },
    { failureKey: 'serviceMessage.propErrorDownload', inline: true },
  );
}
