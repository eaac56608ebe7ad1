/*
 * Sends the voice listener's log to the game API once the pupil has agreed. The button starts
 * `report`, which asks for confirmation and then runs the `send` action; that action's busy and
 * failure states drive the button and the status text. After a success the button gives way to a
 * note of thanks.
 */
import { Component, inject, signal } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { ConfirmationService } from '#app/core/domain/confirmation.service';
import { answerOf } from '#app/core/net/clients/answer-of';
import { MobileService } from '#app/core/platform/phone/mobile.service';
import { GameApi } from '#app/game/stats/game.api';
import { action } from '#app/kit/state/action';
import { VoiceListenerService } from './voice-listener.service';

/** Lets a pupil whose voice isn't heard send what the last game has noted of the microphone. */
@Component({
  selector: 'qlv-microphone-report',
  imports: [TranslatePipe],
  template: `
    @if (!isSent()) {
      <button type="button" [disabled]="send.busy()" (click)="report()">
        {{ 'microphone.report.title' | translate }}
      </button>
    }
    <span role="status">
      @if (isSent()) {
        {{ 'microphone.report.sent' | translate }}
      } @else {
        {{ send.failure()?.text }}
      }
    </span>
  `,
  styles: `
    :host {
      display: block;
      text-align: center;
    }
    button {
      min-block-size: var(--touch);
      border: 0;
      background: none;
      color: inherit;
      font: inherit;
      text-decoration: underline;
      cursor: pointer;
    }
  `,
})
export class MicrophoneReportComponent {
  private readonly gameApi = inject(GameApi);
  private readonly confirmation = inject(ConfirmationService);
  private readonly voice = inject(VoiceListenerService);
  private readonly platform = inject(MobileService).detailedPlatform;

  /**
   * Set once and not taken back, so one instance of the component sends at most one successful
   * report.
   */
  protected readonly isSent = signal(false);
  protected readonly send = action(
    async () => {
      // The log is read at the moment of sending. `isSent` changes only after the answer has come,
      // so a failure leaves the button there for another try.
      const { log } = this.voice;
      await answerOf(this.gameApi.logVoiceRecognitionGame(log.result(), this.platform, log.gameCreatedAt));
      this.isSent.set(true);
    },
    { failureKey: 'microphone.report.failed', inline: true },
  );

  /**
   * Declining the question ends here, and nothing is sent.
   */
  protected async report(): Promise<void> {
    const confirmed = await this.confirmation.ask({
      title: { key: 'microphone.report.title' },
      message: { key: 'microphone.report.question' },
    });
    if (confirmed) await this.send();
  }
}
