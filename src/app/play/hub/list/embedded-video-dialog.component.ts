/*
 * Shows one video in an iframe inside the app's dialog frame. Whoever opens the dialog hands over
 * the address and the title as dialog data, and the template reads both from there; the title goes
 * to the frame and to the iframe alike.
 */
import { Component, inject } from '@angular/core';
import { MAT_DIALOG_DATA } from '@angular/material/dialog';
import { DialogComponent } from '#app/kit/dialogs/frame/dialog.component';
import { ToSafeUrlPipe } from '#app/kit/pipes/to-safe-url.pipe';

export interface EmbeddedVideoDialogData {
  /** An address from the deployment's settings; it is trusted. */
  url: string;
  title: string;
  /** A paragraph above the video, and its class. No page gives these two yet. */
  text?: string;
  /**
   * Takes effect only together with text, since the paragraph that carries the class is left out
   * without it.
   */
  textClass?: string;
}

@Component({
  selector: 'qlv-embedded-video-dialog',
  imports: [DialogComponent, ToSafeUrlPipe],
  template: `
    <qlv-dialog [title]="data.title" [actions]="false">
      @if (data.text) {
        <p [class]="data.textClass">{{ data.text }}</p>
      }
      <iframe
        width="560"
        height="315"
        allow="accelerometer; autoplay; clipboard-write; encrypted-media; gyroscope; picture-in-picture"
        allowfullscreen
        [title]="data.title"
        [src]="data.url | toSafeUrl"
      ></iframe>
    </qlv-dialog>
  `,
  styles: `
    iframe {
      display: block;
      max-inline-size: 100%;
      border: 0;
    }
  `,
})
export class EmbeddedVideoDialogComponent {
  /**
   * The type is not checked at run time, so the opener has to pass an object of this shape.
   */
  protected readonly data = inject<EmbeddedVideoDialogData>(MAT_DIALOG_DATA);
}
