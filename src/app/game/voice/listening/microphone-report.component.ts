import { Component, inject, signal } from '@angular/core';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { lastValueFrom } from 'rxjs';
import { ConfirmationService } from '#app/core/domain/confirmation.service';
import { MobileService } from '#app/core/platform/phone/mobile.service';
import { GameApi } from '#app/game/stats/game.api';
import { VoiceListenerService } from './voice-listener.service';

/** Whoever can't make themselves heard sends what the last game has noted of the microphone. */
@Component({
  selector: 'qlv-microphone-report',
  imports: [TranslatePipe],
  template: `
    @if (state() !== 'sent') {
      <button type="button" [disabled]="state() === 'sending'" (click)="report()">
        {{ 'microphone.report.title' | translate }}
      </button>
    }
    <span role="status">
      @if (state() === 'sent' || state() === 'failed') {
        {{ 'microphone.report.' + state() | translate }}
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
  private readonly translate = inject(TranslateService);
  private readonly voice = inject(VoiceListenerService);
  private readonly platform = inject(MobileService).detailedPlatform;

  protected readonly state = signal<'ready' | 'sending' | 'sent' | 'failed'>('ready');

  protected async report(): Promise<void> {
    const text = (name: string) => this.translate.instant(name);
    const confirmed = await this.confirmation.ask({
      title: text('microphone.report.title'),
      message: text('microphone.report.question'),
      action: text('COMMON.yes'),
    });
    if (!confirmed) return;
    this.state.set('sending');
    const { log } = this.voice;
    try {
      // Without a connection the call ends without a reply, which fails here too.
      await lastValueFrom(this.gameApi.logVoiceRecognitionGame(log.result(), this.platform, log.gameCreatedAt));
      this.state.set('sent');
    } catch (failure) {
      console.warn('Microphone diagnostics not sent', failure);
      this.state.set('failed');
    }
  }
}
