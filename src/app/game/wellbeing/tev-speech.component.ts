import { CdkTrapFocus } from '@angular/cdk/a11y';
import { Component, DestroyRef, ElementRef, inject, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { VoiceListenerService } from '#app/game/voice/listening/voice-listener.service';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { LoadExternallyPipe } from '#app/kit/pipes/load-externally.pipe';
import { ScrollAreaDirective } from '#app/kit/focus/scroll-area.directive';
import { SETTLING, SETTLING_MS } from '#app/kit/presses/press-guard';

/**
 * The mascot speaks to the pupil in a bubble over the whole window. A press beside the bubble closes it, but not one that
 * was meant for what stood there before.
 */
@Component({
  selector: 'qlv-tev-speech',
  imports: [CdkTrapFocus, DvIconComponent, LoadExternallyPipe, ScrollAreaDirective, TranslatePipe],
  template: `
    <section
      class="bubble"
      role="dialog"
      aria-modal="true"
      cdkTrapFocus
      cdkTrapFocusAutoCapture
      [attr.aria-label]="'Tev'"
    >
      <div class="tools">
        <button type="button" [attr.aria-label]="'studentWellbeing.readAloud' | translate" (click)="readAloud()">
          <dv-icon svgIcon="volume_on" />
        </button>
        <button type="button" [attr.aria-label]="'COMMON.close' | translate" (click)="closed.emit()">
          <dv-icon svgIcon="crossed" />
        </button>
      </div>
      <div class="text" qlvScrollArea><ng-content /></div>
    </section>
    <img alt="" width="640" height="640" [src]="'assets/images/tev-character2.png' | loadExternally" />
  `,
  styleUrl: './tev-speech.component.scss',
  host: {
    '(click)': '$event.target === $event.currentTarget && closed.emit()',
    '(document:keydown.escape)': 'closed.emit()',
  },
})
export class TevSpeechComponent {
  readonly read = output();
  readonly closed = output();

  private isRead = false;

  constructor() {
    const speech = inject(VoiceListenerService);
    inject(DestroyRef).onDestroy(() => {
      // An empty text cuts off the reading, which could otherwise be heard as an answer in the next game.
      if (this.isRead) void speech.speak('');
    });
    const { classList } = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    classList.add(SETTLING);
    setTimeout(() => classList.remove(SETTLING), SETTLING_MS);
  }

  protected readAloud(): void {
    this.isRead = true;
    this.read.emit();
  }
}
