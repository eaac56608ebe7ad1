import { NgTemplateOutlet } from '@angular/common';
import { Component, DestroyRef, inject, input, output, signal, type OnInit } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { DvTooltipDirective } from '#app/kit/dv/dv-tooltip.directive';
import { requestMicrophone } from './speech-recognition';
import { SpeechService, type MicrophoneState } from '#app/game/voice/speech.service';
import { VoicePlatformService } from '#app/game/voice/voice-platform.service';

export type MicrophoneButtonState = 'off' | 'on' | 'listening' | 'no-permission';

type TextName = 'listening' | 'on' | 'off' | 'noPermission' | 'browserUnsupported';

const secondRingMs = 1000;
/** Milliseconds to wait until the browser itself knows that the microphone was allowed. */
const afterGrantMs = 100;

/** The button for voice input. Its host does the switching; the button helps a pupil to allow the microphone. */
@Component({
  // eslint-disable-next-line @angular-eslint/component-selector -- the name that pages already use
  selector: 'app-microphone',
  imports: [DvIconComponent, DvTooltipDirective, NgTemplateOutlet, TranslatePipe],
  templateUrl: './microphone.component.html',
  styleUrl: './microphone.component.scss',
})
export class MicrophoneComponent implements OnInit {
  private readonly speechService = inject(SpeechService);
  private readonly platform = inject(VoicePlatformService);
  private readonly translate = inject(TranslateService);
  private readonly destroyRef = inject(DestroyRef);

  /** False shows the state without a button; no host asks for that yet. */
  readonly allowToggle = input(true);
  readonly disabledReason = input<'browser-unsupported' | 'no-permission'>();
  /** No host listens to this yet. */
  readonly stateChange = output<MicrophoneButtonState>();
  /** Emits true to have voice input switched on, and false to have it switched off. */
  readonly toggleRequested = output<boolean>();

  readonly currentState = signal<MicrophoneButtonState>('off');
  protected readonly hasSecondRing = signal(false);
  private ringTimer?: ReturnType<typeof setTimeout>;

  constructor() {
    this.destroyRef.onDestroy(() => clearTimeout(this.ringTimer));
  }

  ngOnInit(): void {
    this.speechService.microphoneState$
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe((state) => this.updateStateFromMicrophoneState(state));
  }

  updateStateFromMicrophoneState(microphone: MicrophoneState): void {
    const state = buttonState(microphone);
    if (state === this.currentState()) return;
    this.currentState.set(state);
    clearTimeout(this.ringTimer);
    this.hasSecondRing.set(false);
    if (state === 'listening') this.ringTimer = setTimeout(() => this.hasSecondRing.set(true), secondRingMs);
    this.stateChange.emit(state);
  }

  protected onToggleClick(): void {
    if (this.currentState() !== 'no-permission') this.toggleRequested.emit(this.currentState() === 'off');
    else if (this.disabledReason() === 'browser-unsupported') this.showBrowserUnsupportedMessage();
    else void this.requestMicrophonePermission();
  }

  protected getTooltipText(): string {
    return `microphone.tooltip.${this.textName()}`;
  }

  protected getAriaLabel(): string {
    return `microphone.ariaLabel.${this.textName()}`;
  }

  private textName(): TextName {
    const state = this.currentState();
    if (state !== 'no-permission') return state;
    return this.disabledReason() === 'browser-unsupported' ? 'browserUnsupported' : 'noPermission';
  }

  private async requestMicrophonePermission(): Promise<void> {
    const query = navigator.permissions?.query({ name: 'microphone' }).catch(() => null);
    if (!navigator.mediaDevices || (await query)?.state === 'denied') {
      this.showPermissionInstructions();
      return;
    }
    try {
      await requestMicrophone();
    } catch (failure) {
      if ((failure as Error | null)?.name === 'NotAllowedError') this.showPermissionInstructions();
      return;
    }
    // Some browsers don't tell when a permission changes, so the change is noted here.
    setTimeout(() => this.platform.updateMicrophonePermission(true), afterGrantMs);
  }

  /** Uses the browser's own dialog, as the next method does. */
  private showPermissionInstructions(): void {
    const { userAgent } = navigator;
    const browser = ['Chrome', 'Firefox', 'Safari'].find((name) => userAgent.includes(name))?.toLowerCase();
    const texts = 'microphone.permissionInstructions';
    const steps: Record<string, string> = this.translate.instant(`${texts}.${browser ?? 'default'}`);
    const lines = Object.keys(steps).toSorted();
    alert([this.translate.instant(`${texts}.title`), '', ...lines.map((step) => steps[step])].join('\n'));
  }

  private showBrowserUnsupportedMessage(): void {
    const text = (name: string) => this.translate.instant(`microphone.browserUnsupportedAlert.${name}`);
    alert([text('title'), '', text('subtitle'), text('chrome'), text('safari')].join('\n'));
  }
}

function buttonState({ voiceInputSupported, isListening, voiceInputEnabled }: MicrophoneState): MicrophoneButtonState {
  if (!voiceInputSupported) return 'no-permission';
  if (isListening) return 'listening';
  return voiceInputEnabled ? 'on' : 'off';
}
