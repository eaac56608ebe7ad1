/*
 * Asks the server once, on creation, how long the pupil has played today, and shows a closable
 * bubble if that is more than the limit. The bubble stays hidden until the answer is there, and
 * also if the user or organisation is missing or the request fails. Reading aloud speaks the text
 * but not the title.
 */
import { Component, inject, signal } from '@angular/core';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { DateFactory } from '#app/core/display/date-factory';
import { escapeMarkup } from '#app/core/display/escape-markup';
import { AppStore } from '#app/core/state/app.store';
import { ClassStatsApi } from '#app/game/stats/class/class-stats.api';
import { VoiceListenerService } from '#app/game/voice/listening/voice-listener.service';
import { TevSpeechComponent } from './tev-speech.component';

const timeNotificationMinutes = 30;

/** Suggests a break to a pupil who has played for long today. */
@Component({
  selector: 'qlv-game-time-notification',
  imports: [TevSpeechComponent, TranslatePipe],
  template: `
    @if (show()) {
      <qlv-tev-speech (read)="read()" (closed)="show.set(false)">
        <h2 [innerHTML]="'PLAY.timeNotification.speechTitle' | translate: { vorlname }"></h2>
        <p>{{ 'PLAY.timeNotification.speechText' | translate }}</p>
      </qlv-tev-speech>
    }
  `,
})
export class GameTimeNotificationComponent {
  private readonly store = inject(AppStore);
  private readonly statsApi = inject(ClassStatsApi);
  private readonly speech = inject(VoiceListenerService);
  private readonly translate = inject(TranslateService);

  protected readonly show = signal(false);
  /**
   * Escaped because the title is inserted through `innerHTML`, where a name containing markup
   * would otherwise be read as HTML.
   */
  protected readonly vorlname = escapeMarkup(this.store.user?.vorlname ?? '');

  constructor() {
    void this.checkTimePlayed();
  }

  async checkTimePlayed(): Promise<void> {
    const { user, org } = this.store;
    if (!user || !org) return;
    const today = DateFactory.new().format('YYYY-MM-DD');
    // The answer is in seconds and the limit itself doesn't count: 1800 keeps the bubble hidden,
    // 1801 shows it. A failed request counts as 0.
    const effort = await this.statsApi.effortStudent(user.id, org.id, today, 0).catch(() => null);
    this.show.set((effort?.secondsPlayed ?? 0) > timeNotificationMinutes * 60);
  }

  protected read(): void {
    void this.speech.speak(this.translate.instant('PLAY.timeNotification.speechText'));
  }
}
