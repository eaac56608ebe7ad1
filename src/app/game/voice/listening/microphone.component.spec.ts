/*
 * Checks what the microphone button shows, asks of its host and tells the pupil. A subject plays
 * the part of the speech service, and the browser's `navigator` and `alert` are stubbed, so each
 * test decides on the state, the browser and the permission. The texts are the real English ones,
 * which means that the expected line counts change with the text file.
 */
import { provideHttpClient } from '@angular/common/http';
import { provideHttpClientTesting } from '@angular/common/http/testing';
import { TestBed } from '@angular/core/testing';
import { provideTranslateService, TranslateService } from '@ngx-translate/core';
import { BehaviorSubject } from 'rxjs';
import microphone from '#texts/microphone.json';
import { MicrophoneComponent, type MicrophoneButtonState } from './microphone.component';
import { SpeechService, type MicrophoneState } from '#app/game/voice/speech.service';
import { VoicePlatformService } from '#app/game/voice/voice-platform.service';

describe('MicrophoneComponent', () => {
  const supported: MicrophoneState = { isListening: false, voiceInputEnabled: true, voiceInputSupported: true };
  const track = { stop: vi.fn() };
  const platform = { updateMicrophonePermission: vi.fn() };
  let state$: BehaviorSubject<MicrophoneState>;
  let requested: boolean[];
  let shown: MicrophoneButtonState[];

  const open = async (inputs: Record<string, unknown> = {}) => {
    const fixture = TestBed.createComponent(MicrophoneComponent);
    for (const [name, value] of Object.entries(inputs)) fixture.componentRef.setInput(name, value);
    // Subscribing comes before the first rendering, because the component starts to follow the
    // microphone in `ngOnInit` and would otherwise emit its first state unheard.
    fixture.componentInstance.toggleRequested.subscribe((on) => requested.push(on));
    fixture.componentInstance.stateChange.subscribe((state) => shown.push(state));
    await fixture.whenStable();
    const button = fixture.nativeElement.querySelector('.microphone') as HTMLElement;
    return { fixture, button };
  };
  const useBrowser = (userAgent: string, permission: PermissionState) =>
    vi.stubGlobal('navigator', {
      userAgent,
      permissions: { query: async () => ({ state: permission }) },
      mediaDevices: { getUserMedia: async () => ({ getTracks: () => [track] }) },
    });

  beforeEach(() => {
    state$ = new BehaviorSubject(supported);
    requested = [];
    shown = [];
    vi.stubGlobal('alert', vi.fn());
    TestBed.configureTestingModule({
      providers: [
        provideHttpClient(),
        provideHttpClientTesting(),
        provideTranslateService(),
        { provide: SpeechService, useValue: { microphoneState$: state$ } },
        { provide: VoicePlatformService, useValue: platform },
      ],
    });
    const translate = TestBed.inject(TranslateService);
    translate.setTranslation('en', { microphone });
    translate.use('en');
  });

  afterEach(() => vi.unstubAllGlobals());

  it('follows the microphone and asks its host to switch', async () => {
    const { fixture, button } = await open();
    button.click();
    state$.next({ ...supported, isListening: true });
    button.click();
    state$.next({ ...supported, voiceInputEnabled: false });
    button.click();
    // The button starts as "off", so the first state, "on", already counts as a change. A click
    // asks for true only when the button is "off"; while "on" or "listening" it asks for false.
    expect(shown).toEqual(['on', 'listening', 'off']);
    expect(requested).toEqual([false, false, true]);
    fixture.componentRef.setInput('allowToggle', false);
    await fixture.whenStable();
    expect(fixture.nativeElement.querySelector('button, [tabindex]')).toBeNull();
  });

  // The lines are a title, an empty one and the steps in that browser.
  it.each([
    ['Chrome/140 Safari/537', 6],
    ['Firefox/140', 5],
    ['Something else', 5],
  ])('tells how to allow a blocked microphone in %s', async (userAgent, lines) => {
    useBrowser(userAgent, 'denied');
    // Without support the button is in "no-permission", whatever the other two flags say. The
    // subject replays this state to the component that is opened next.
    state$.next({ ...supported, voiceInputSupported: false });
    const { button } = await open({ disabledReason: 'no-permission' });
    button.click();
    await vi.waitFor(() => expect(alert).toHaveBeenCalled());
    // Chrome's name is looked for before Safari's, so the first agent gets the four steps for
    // Chrome: 1 + 1 + 4 = 6 lines. The last one matches no name and falls back to the default text
    // with three steps.
    expect(vi.mocked(alert).mock.lastCall?.[0].split('\n')).toHaveLength(lines);
  });

  it('asks for the microphone and closes it at once; an unsupported browser only says so', async () => {
    useBrowser('Chrome/140', 'prompt');
    state$.next({ ...supported, voiceInputSupported: false });
    const { fixture, button } = await open({ disabledReason: 'no-permission' });
    button.click();
    // "prompt" isn't "denied", so the component goes on to request the microphone. It notes the
    // grant only after a timer of 100 ms, hence the waiting.
    await vi.waitFor(() => expect(platform.updateMicrophonePermission).toHaveBeenCalledWith(true));
    expect(track.stop).toHaveBeenCalledOnce();
    // Allowing the microphone doesn't by itself ask the host to switch voice input on.
    expect(requested).toEqual([]);

    // The state stays "no-permission"; the reason alone now decides what a click does. This path
    // shows its alert synchronously, so no waiting is needed.
    fixture.componentRef.setInput('disabledReason', 'browser-unsupported');
    await fixture.whenStable();
    button.click();
    expect(vi.mocked(alert).mock.lastCall?.[0]).toContain('• Safari');
    expect(button.getAttribute('aria-label')).toBe(microphone.ariaLabel.browserUnsupported);
  });
});
