/*
 * Tests how short texts are read aloud and when voice input is offered, with the real
 * `VoiceListenerService` and `AppStore` but fake platform services and speech objects. The
 * service's constructor already decides whether voice input is possible, so `beforeEach` sets the
 * defaults before it injects the service. Tests then change the fakes, which the service reads
 * anew on later calls.
 */
import { TestBed } from '@angular/core/testing';
import { MobileService } from '#app/core/platform/phone/mobile.service';
import { PhoneService } from '#app/core/platform/phone/phone.service';
import { AppStore } from '#app/core/state/app.store';
import { LanguageService } from '#app/shell/i18n/language.service';
import { VoiceListenerService } from './voice-listener.service';
import { VoicePlatformService } from '#app/game/voice/voice-platform.service';

describe('VoiceListenerService', () => {
  const phone = { platform: 'web', plugin: vi.fn() };
  const mobile = { detailedPlatform: '' };
  const hearing = { isSupported: true, isSpeechDisabled: () => false, updateMicrophonePermission: vi.fn() };
  let locale: string;
  let said: { text: string; rate: number; voice: { name: string } | null }[];
  let service: VoiceListenerService;

  beforeEach(() => {
    locale = 'en-US';
    said = [];
    phone.platform = 'web';
    mobile.detailedPlatform = 'desktopChrome';
    hearing.isSupported = true;
    const voice = (name: string, lang: string) => ({ name, lang });
    // An arrow function can't be called with `new`, which is how the service makes an utterance.
    vi.stubGlobal('SpeechSynthesisUtterance', function (this: { text: string }, text: string) {
      this.text = text;
    });
    vi.stubGlobal('speechSynthesis', {
      // As the list isn't empty, `waitForVoices` resolves at its first look and no test waits for
      // its timer. Samantha comes before Aria here but after it in the service's own list, so the
      // test shows that the browser's order decides.
      getVoices: () => [
        voice('Plain', 'en-US'),
        voice('Samantha', 'en-US'),
        voice('Aria', 'en-US'),
        voice('X', 'cy-GB'),
      ],
      speak: (utterance: (typeof said)[number]) => said.push(utterance),
    });
    TestBed.configureTestingModule({
      providers: [
        { provide: LanguageService, useValue: { currentLocale: () => locale } },
        { provide: VoicePlatformService, useValue: hearing },
        { provide: MobileService, useValue: mobile },
        { provide: PhoneService, useValue: phone },
      ],
    });
    service = TestBed.inject(VoiceListenerService);
  });

  afterEach(() => vi.unstubAllGlobals());

  // Plain is passed over because it is no liked name. No names are listed for cy-GB, so its first
  // voice, X, is taken. The default rate is 0.9 for en-US and 1 elsewhere.
  it('speaks with the first good voice of the language, at its pace unless told another', async () => {
    await service.speak('Well done');
    locale = 'cy-GB';
    await service.speak('Da iawn');
    await service.speak('Da iawn', 0.8);
    expect(said.map(({ voice, rate }) => [voice?.name, rate])).toEqual([
      ['Samantha', 0.9],
      ['X', 1],
      ['X', 0.8],
    ]);
  });

  it('leaves speaking to the Android app', async () => {
    phone.platform = 'android';
    const speak = vi.fn();
    phone.plugin.mockReturnValue({ speak });
    await service.speak('Well done', 0.8);
    // The rate of 0.8 is not handed to the plugin.
    expect(speak).toHaveBeenCalledWith({ text: 'Well done', locale: 'en-US' });
    expect(said).toEqual([]);
  });

  it('tells the store that answers can be spoken, and closes the microphone after asking for it', async () => {
    const stop = vi.fn();
    vi.stubGlobal('navigator', { mediaDevices: { getUserMedia: async () => ({ getTracks: () => [{ stop }] }) } });
    expect(TestBed.inject(AppStore).voiceRecognitionSupported).toBe(true);
    await service.askMicrophonePermission();
    expect(stop).toHaveBeenCalledOnce();
  });

  it.each([
    ['desktopChrome', true, true],
    ['desktopChrome', false, false],
    ['macOSWeb', true, false],
    ['androidWeb', true, false],
  ])('on %s, where the browser hears: %s, offers spoken answers: %s', async (platform, hears, offered) => {
    const getUserMedia = vi.fn(async () => ({ getTracks: () => [] }));
    vi.stubGlobal('navigator', { mediaDevices: { getUserMedia } });
    mobile.detailedPlatform = platform;
    hearing.isSupported = hears;
    // The constructor ran with the defaults, so the decision is made again for this row's browser.
    service.isSpeechSupportedInit();
    await service.askMicrophonePermission();
    expect(TestBed.inject(AppStore).voiceRecognitionSupported).toBe(offered);
    // Where voice input isn't offered, the service returns before it asks the browser.
    expect(getUserMedia).toHaveBeenCalledTimes(offered ? 1 : 0);
  });
});
