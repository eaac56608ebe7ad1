import {
  afterNextRender,
  Component,
  DestroyRef,
  type ElementRef,
  inject,
  input,
  output,
  viewChild,
} from '@angular/core';
import { ErrorReportService } from '#app/core/platform/error-report.service';
import type { VideoSource } from './countdown-videos.service';

/**
 * Milliseconds from the first picture to the sound. The clip starts silent, since browsers let only silent ones start
 * by themselves.
 */
const unmuteAfter = 200;

/** Plays one clip over the whole window, and says when it is over or can't be played. */
@Component({
  selector: 'qlv-video-player',
  template: `
    <video
      #video
      playsinline
      webkit-playsinline
      preload="auto"
      disablepictureinpicture
      aria-hidden="true"
      [muted]="true"
      (ended)="ended.emit()"
      (playing)="unmute()"
      (error)="failed()"
    >
      @for (source of sources(); track source.src) {
        <source [src]="source.src" [type]="source.type" (error)="$last && failed()" />
      }
    </video>
  `,
  styles: `
    :host {
      position: fixed;
      inset: 0;
      z-index: 1;
    }
    video {
      display: block;
      inline-size: 100%;
      block-size: 100%;
      object-fit: cover;
      object-position: var(--picture-position);
    }
  `,
})
export class VideoPlayerComponent {
  private readonly reports = inject(ErrorReportService);

  /** The clip's encodings, in the order in which the browser shall try them. Later changes have no effect. */
  readonly sources = input.required<readonly VideoSource[]>();
  /** The clip stays silent. */
  readonly muted = input(false);

  // eslint-disable-next-line @angular-eslint/no-output-native
  readonly ended = output();
  // eslint-disable-next-line @angular-eslint/no-output-native
  readonly error = output<Error>();

  private readonly video = viewChild.required<ElementRef<HTMLVideoElement>>('video');
  private closed = false;
  private heard = false;

  constructor() {
    afterNextRender(() => void this.start());
    inject(DestroyRef).onDestroy(() => this.close());
  }

  private async start(): Promise<void> {
    try {
      await this.video().nativeElement.play();
    } catch (failure) {
      if (!this.closed) console.warn('Initial play failed:', failure);
      this.report(failure, 'video_play');
    }
  }

  protected unmute(): void {
    if (this.heard || this.muted()) return;
    this.heard = true;
    setTimeout(() => {
      const video = this.video().nativeElement;
      if (this.closed || video.ended) return;
      video.muted = false;
      if (!video.paused) return;
      // A browser stops a clip that becomes loud before the user has touched the page, so it plays on without sound.
      video.muted = true;
      void this.start();
    }, unmuteAfter);
  }

  protected failed(): void {
    // When the last source can't be used, only that source has failed, and the clip itself has no error.
    this.report(this.video().nativeElement.error ?? new Error('No source of the clip can be played'), 'video_error');
  }

  private report(failure: unknown, stage: 'video_play' | 'video_error'): void {
    if (this.closed) return;
    const { code, message } = (failure ?? {}) as { code?: number; message?: string };
    const error = failure instanceof Error ? failure : new Error(message || String(failure));
    const details =
      stage === 'video_play'
        ? { errorCode: code ?? 'unknown', errorMessage: error.message }
        : { code, message: error.message };
    const videoOptions = { sources: this.sources(), muted: this.muted() };
    this.reports.captureException(error, { tags: { stage }, extra: { ...details, videoOptions } });
    this.error.emit(error);
  }

  /** Stops the clip and frees its decoder at once, since phones have few of them. */
  private close(): void {
    this.closed = true;
    const video = this.video().nativeElement;
    video.pause();
    video.replaceChildren();
    video.load();
  }
}
