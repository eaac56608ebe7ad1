/*
 * Shows the recorded voices in a menu, plays a sample of the current one and emits the name of a
 * newly chosen one. The menu shows what the `currentVoice` input says, so a choice lasts only if
 * the host passes it back in. A single signal holds the promise of the running sample, and the
 * button's icon, label and effect follow from it. Choosing another voice, pressing the button
 * again or leaving the page ends the sample.
 */
import { Component, computed, DestroyRef, inject, input, output, signal } from '@angular/core';
import { MatIconButton } from '@angular/material/button';
import { MatSelectModule } from '@angular/material/select';
import { MatTooltip } from '@angular/material/tooltip';
import { TranslatePipe } from '@ngx-translate/core';
import { AppStore } from '#app/core/state/app.store';
import { PrerecordedVoiceService } from '#app/game/voice/speaking/prerecorded-voice.service';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import type { Voice } from './voice';

/** Lets the user hear the recorded voices and choose one. Its host saves the choice. */
@Component({
  selector: 'qlv-voice-picker',
  imports: [DvIconComponent, MatIconButton, MatSelectModule, MatTooltip, TranslatePipe],
  template: `
    <h3>{{ 'userPage.voicePicker.title' | translate }}</h3>
    <mat-form-field subscriptSizing="dynamic">
      <mat-label>{{ 'userPage.voicePicker.selectVoice' | translate }}</mat-label>
      <mat-select
        [value]="currentVoice()"
        [panelClass]="store.settings.hugeFont ? 'huge-font-dropdown-panel' : ''"
        (selectionChange)="onVoiceChange($event.value)"
      >
        @for (voice of voices(); track voice.name) {
          <mat-option [value]="voice.name">
            {{ voice.label }}{{ voice.isDefault ? ' (' + ('COMMON.default' | translate) + ')' : '' }}
          </mat-option>
        }
      </mat-select>
    </mat-form-field>
    <button
      matIconButton
      type="button"
      [disabled]="!currentVoice()"
      [matTooltip]="previewLabelKey() | translate"
      [attr.aria-label]="previewLabelKey() | translate"
      (click)="previewVoice()"
    >
      <dv-icon [fontIcon]="previewing() ? 'stop' : 'play_arrow'" [isSolid]="true" />
    </button>
  `,
  styles: `
    :host {
      display: grid;
      grid-template-columns: minmax(0, 1fr) auto;
      align-items: center;
      gap: var(--space-3) var(--space-1);
    }
    h3 {
      grid-column: 1 / -1;
      font-size: var(--text-md);
    }
  `,
})
export class VoicePickerComponent {
  protected readonly store = inject(AppStore);
  private readonly recordings = inject(PrerecordedVoiceService);

  readonly voices = input<readonly Voice[]>([]);
  /** Name of the voice in use. */
  readonly currentVoice = input('');
  readonly voiceSelected = output<string>();

  /** Stands for the sample that is playing, so that one which was stopped can tell that it is over. */
  private readonly sample = signal<Promise<unknown> | null>(null);
  protected readonly previewing = computed(() => !!this.sample());
  protected readonly previewLabelKey = computed(() =>
    this.previewing() ? 'userPage.voicePicker.stop' : 'userPage.voicePicker.preview',
  );

  constructor() {
    // The player is injected from outside and needn't end with this component, so the sample has
    // to be stopped here.
    inject(DestroyRef).onDestroy(() => this.stopPreview());
  }

  onVoiceChange(name: string): void {
    // Comes before the event, since the running sample belongs to the voice that is being left.
    this.stopPreview();
    this.voiceSelected.emit(name);
  }

  async previewVoice(): Promise<void> {
    // While a sample plays, the same button stops it.
    if (this.previewing()) return this.stopPreview();
    // The list may be empty or lack the current name; then there is nothing to play.
    const voice = this.voices().find(({ name }) => name === this.currentVoice());
    if (!voice) return;
    const sample = this.recordings.playSample(voice.name, voice.locale);
    // Set before waiting, so that the button offers "stop" while the sample plays.
    this.sample.set(sample);
    // A failure is only logged, so the next line still runs and the button returns to "play".
    await sample.catch((failure) => console.warn('Voice preview failed', failure));
    // Suppose sample A was stopped and B started before A's promise settled: the signal then holds
    // B, and A's end must not clear it.
    if (this.sample() === sample) this.sample.set(null);
  }

  stopPreview(): void {
    this.recordings.stop();
    // Turns the button back at once, without waiting for the promise of the stopped sample.
    this.sample.set(null);
  }
}
