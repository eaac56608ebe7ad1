/*
 * Fills a menu with the browser's speech voices for one language and has the chosen one read out
 * whatever is typed. The full voice list is a signal, read at creation and again on each
 * "voiceschanged" event. The menu and the selection derive from it, so both follow a new list as
 * well as a new language. The button stays disabled until there is a voice and some text.
 */
import { Component, computed, inject, input, linkedSignal, signal } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { MatButton } from '@angular/material/button';
import { MatInput } from '@angular/material/input';
import { MatSelectModule } from '@angular/material/select';
import { fromEvent } from 'rxjs';
import { TranslatePipe } from '@ngx-translate/core';
import type { LanguageOption } from '#app/core/config/product-config';
import { AppStore } from '#app/core/state/app.store';

/** For the makers: tries the browser's own voices of a language. */
@Component({
  selector: 'qlv-language-voice-tester',
  imports: [MatButton, MatInput, MatSelectModule, TranslatePipe],
  template: `
    <h3>{{ 'microphone.textToSpeechVoices' | translate }}</h3>
    <mat-form-field subscriptSizing="dynamic">
      <mat-select
        [placeholder]="'microphone.voiceToTest' | translate"
        [aria-label]="'microphone.voiceToTest' | translate"
        [(value)]="selectedVoice"
        [panelClass]="store.settings.hugeFont ? 'huge-font-dropdown-panel' : ''"
      >
        @for (voice of voices(); track voice) {
          <mat-option [value]="voice">{{ voice.name }}</mat-option>
        }
      </mat-select>
    </mat-form-field>
    <mat-form-field subscriptSizing="dynamic">
      <input
        #text
        matInput
        [placeholder]="'microphone.textToRead' | translate"
        [attr.aria-label]="'microphone.textToRead' | translate"
        (input)="speechText.set(text.value)"
      />
    </mat-form-field>
    <button matButton="filled" type="button" [disabled]="!selectedVoice() || !speechText()" (click)="readQuestion()">
      {{ 'microphone.readText' | translate }}
    </button>
  `,
  styles: `
    h3 {
      font-size: var(--text-md);
    }
    button {
      justify-self: start;
    }
  `,
  host: { class: 'stack' },
})
export class LanguageVoiceTesterComponent {
  protected readonly store = inject(AppStore);

  readonly language = input<LanguageOption>();

  /**
   * Undefined where the browser can't speak; the menu is then empty and nothing can be read.
   */
  private readonly synthesis: SpeechSynthesis | undefined = window.speechSynthesis;
  private readonly allVoices = signal(this.synthesis?.getVoices() ?? []);
  /**
   * The codes must be equal: for "en-GB", voices tagged "en-US" or just "en" are left out. Without
   * a language no voice matches.
   */
  protected readonly voices = computed(() => this.allVoices().filter(({ lang }) => lang === this.language()?.code));
  protected readonly selectedVoice = linkedSignal<SpeechSynthesisVoice[], SpeechSynthesisVoice | undefined>({
    source: this.voices,
    // Finds the earlier choice by name, since a new list may hold new objects for the same voices.
    // If the name is gone, the selection becomes undefined and the button is disabled again.
    computation: (voices, before) => voices.find(({ name }) => name === before?.value?.name),
  });
  protected readonly speechText = signal('');

  constructor() {
    const { synthesis } = this;
    // Most browsers have their voices only later. Older ones don't tell when.
    if (!(synthesis instanceof EventTarget)) return;
    // `takeUntilDestroyed()` without an argument needs an injection context, so this has to stay
    // in the constructor.
    fromEvent(synthesis, 'voiceschanged')
      .pipe(takeUntilDestroyed())
      .subscribe(() => this.allVoices.set(synthesis.getVoices()));
  }

  /** Speaks the typed text with the chosen voice. */
  protected readQuestion(): void {
    const voice = this.selectedVoice();
    // The browser queues utterances: a second press while one is being read adds another after it.
    if (voice) this.synthesis?.speak(Object.assign(new SpeechSynthesisUtterance(this.speechText()), { voice }));
  }
}
