/*
 * Shows a picture of the poster with a button that downloads it as a PDF. Creating the dialog
 * already saves that it was shown; the download is a separate step that fetches the file, hands it
 * to the file saver and then closes the dialog. The template disables the button while that runs
 * and shows the text of a failure below it.
 */
import { Component, inject } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatDialogClose, MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { UserService } from '#app/core/domain/users/user.service';
import { errorToText } from '#app/core/net/clients/error-to-text';
import { FileSaverService } from '#app/core/platform/file-saver.service';
import { LoadExternallyPipe } from '#app/kit/pipes/load-externally.pipe';
import { action } from '#app/kit/state/action';

/**
 * Serves both as the file's name on the server and as the name handed to the file saver.
 */
const poster = 'QLVO_Thank_A_Teacher.pdf';

/** Offers the pupil a poster for the thank-a-teacher day, once. */
@Component({
  selector: 'qlv-teacher-day-poster-dialog',
  imports: [LoadExternallyPipe, MatButton, MatDialogClose, TranslatePipe],
  template: `
    <button type="button" class="icon-button close" matDialogClose [attr.aria-label]="'COMMON.close' | translate">
      ×
    </button>
    <img width="255" height="360" alt="" [src]="'/assets/images/teacher-day-poster.jpg' | loadExternally" />
    <div>
      <h2>{{ 'teacherDayPoster.title' | translate }}</h2>
      <strong>{{ 'PLAY.gig.posterDay' | translate }}</strong>
      <p>{{ 'teacherDayPoster.text' | translate }}</p>
      <button matButton="filled" [disabled]="download.busy()" (click)="download()">
        {{ 'COMMON.download' | translate }}
      </button>
      @if (download.failure(); as failure) {
        <p role="alert">{{ failure.text }}</p>
      }
    </div>
  `,
  styles: `
    :host {
      display: flex;
      gap: var(--space-5);
      padding: var(--space-5);
    }
    div {
      display: grid;
      gap: var(--space-3);
      align-content: center;
      justify-items: start;
    }
    img {
      object-fit: contain;
    }
    .close {
      position: absolute;
      inset-block-start: 0;
      inset-inline-end: 0;
      font-size: var(--text-2xl);
    }
    @media (width <= 600px) {
      :host {
        flex-direction: column;
        align-items: center;
      }
    }
  `,
  // A press beside the dialog doesn't close it, but Escape does.
  host: { '(document:keyup.escape)': 'dialog.close()' },
})
export class TeacherDayPosterDialogComponent {
  /**
   * The host listener needs this for Escape: Play2Page opens the dialog with disableClose, which
   * switches off Material's own handling of that key and of presses on the backdrop.
   */
  protected readonly dialog = inject<MatDialogRef<TeacherDayPosterDialogComponent>>(MatDialogRef);
  private readonly files = inject(FileSaverService);

  protected readonly download = action(
    async () => {
      const reply = await fetch(`/assets/images/${poster}`);
      // fetch rejects when no answer arrives, but a 404 resolves like a success. Without this
      // check the body of the error page would be saved under the poster's name.
      if (!reply.ok) throw new Error(`No poster: HTTP ${reply.status}`);
      await this.files.save(await reply.blob(), poster);
      // Reached only when the saving has succeeded; after a failure the dialog stays open, so that
      // the message can be read and the button pressed again.
      this.dialog.close();
    },
    { failureKey: 'teacherDayPoster.failed', inline: true },
  );

  /**
   * The subscription is not tied to the dialog's life, so closing early does not cancel the
   * saving. A failure goes to the console and leaves the dialog usable.
   */
  constructor() {
    // Noted at once: having been seen, the poster does not come back, whatever the pupil does with it.
    inject(UserService)
      .saveTeacherDayPosterSetting()
      .subscribe({ error: (failure) => console.warn(`The poster may show again: ${errorToText(failure)}`) });
  }
}
