/*
 * Decides whether this browser or phone app can listen and speak, and picks a voice and a rate for
 * speaking. Listening depends on facts fixed at creation, on the school's switch and on a
 * microphone permission that can change while the app runs. Speaking is judged separately, so a
 * browser that is ruled out for listening may still speak. Findings that explain a missing ability
 * go to the error reports as breadcrumbs.
 */
import { inject, Service } from '@angular/core';
import { BehaviorSubject } from 'rxjs';
import { ErrorReportService } from '#app/core/platform/error-report.service';
import { FeatureService } from '#app/core/platform/feature.service';
import { MobileService } from '#app/core/platform/phone/mobile.service';
import { PhoneService } from '#app/core/platform/phone/phone.service';
import { FeatureKey } from '#app/core/state/codes';
import { hasSpeechSynthesis, waitForVoices } from '#app/game/voice/speaking/platform-voices';
import { recognizerType } from '#app/game/voice/listening/speech-recognition';

/**
 * In order of preference: `getOptimalVoice` takes the first name that the device has.
 */
const iosBritishVoices = ['Kate', 'Serena', 'Martha', 'Daniel', 'Arthur'];
const macBritishVoices = ['Kate', 'Serena', 'Stephanie', 'Martha', 'Daniel', 'Oliver'];
/** Parts of the names of good voices on iOS. */
const iosVoices = ['Premium', 'Enhanced', 'Samantha', 'Daniel'];
/**
 * Compared as parts of a voice's name, so a longer name that contains one of these is left out
 * too.
 */
const noveltyVoices =
  'Albert,Bad News,Bahh,Bells,Boing,Bubbles,Cellos,Deranged,Good News,Hysterical,Jester,Organ,Superstar,Trinoids,Whisper,Wobble,Zarvox'.split(
    ',',
  );

/** Finds out what this device and browser can do with speech. */
@Service()
export class VoicePlatformService {
  private readonly features = inject(FeatureService);
  private readonly reports = inject(ErrorReportService);
  private readonly phone = inject(PhoneService);
  private readonly mobile = inject(MobileService);

  private readonly userAgent = navigator.userAgent;
  /**
   * Brave's user agent can look like Chrome's, so the `brave` property of `navigator` is checked
   * as well.
   */
  private readonly isBrave = this.userAgent.includes('Brave') || 'brave' in navigator;

  /** Inside the phone app. */
  readonly isMobile = this.phone.isPhoneApp;
  /**
   * Edge is ruled out here for listening only; `isSpeechAvailable` doesn't exclude it.
   */
  readonly isBrowserUnsupported = this.isBrave || /Firefox|Edg/.test(this.userAgent);
  readonly isVoiceSupportedByBrowser = !this.isMobile && !this.isBrowserUnsupported && !!recognizerType();
  /** The same under another name. */
  readonly isSupported = this.isVoiceSupportedByBrowser;

  /**
   * Starts as true, so voice input counts as permitted until the first check has answered. Where
   * listening isn't supported the constructor makes no check and this stays true, which is why
   * `voiceInputSupported` also asks for `isSupported`.
   */
  private readonly permission = new BehaviorSubject(true);
  /** Emits whether the microphone may be used. */
  readonly microphonePermission = this.permission.asObservable();

  /** Whether there is a voice to speak with. This is looked up only once. */
  private synthesis?: Promise<boolean>;

  constructor() {
    if (this.isSupported) {
      void this.checkMicrophonePermission().then((granted) => this.updateMicrophonePermission(granted));
    } else {
      this.note('speech.compatibility', 'Speech service not supported on this browser', 'warning', {
        isBrowserUnsupported: this.isBrowserUnsupported,
        isVoiceSupportedByBrowser: this.isVoiceSupportedByBrowser,
        hasWebkitSpeechRecognition: !!window.webkitSpeechRecognition,
        hasSpeechRecognition: !!window.SpeechRecognition,
        hasSpeechSynthesis: 'speechSynthesis' in window,
      });
    }
  }

  get voiceInputSupported(): boolean {
    return this.isSupported && !this.isSpeechDisabled() && this.permission.value;
  }

  /** Whether the school has switched speech off. */
  isSpeechDisabled(): boolean {
    return this.features.isFeatureDisabled(FeatureKey.speechSynthesis);
  }

  updateMicrophonePermission(granted: boolean): void {
    this.permission.next(granted);
  }

  /**
   * Answers at once from what the platform offers, without waiting for voices as
   * `isSpeechSynthesisAvailable` does. In the phone app it takes Android and the native plugin.
   */
  isSpeechAvailable(): boolean {
    if (this.isSpeechDisabled() || this.isBrave || this.userAgent.includes('Firefox')) return false;
    if (this.isMobile) return this.phone.platform === 'android' && this.hasNativeSpeaker();
    return hasSpeechSynthesis();
  }

  /**
   * Whether texts can be spoken. The answer may take two seconds, until the browser has its voices. A browser that
   * never names any still counts as able to speak.
   */
  async isSpeechSynthesisAvailable(): Promise<boolean> {
    // The school's switch is read on every call, before the stored answer, so switching speech off
    // takes effect even after a successful check. The promise is stored rather than its result, so
    // calls made during the wait share one check.
    if (this.isSpeechDisabled()) return false;
    return (this.synthesis ??= this.checkSynthesis());
  }

  /** The voice that suits the language best; null leaves the choice to the browser. */
  getOptimalVoice(locale: string): SpeechSynthesisVoice | null {
    // The language must match exactly: for en-GB a voice marked en-US is no candidate. If no voice
    // matches, or the browser hasn't loaded its voices yet, the list is empty and the result is
    // null.
    const voices = speechSynthesis.getVoices().filter(({ lang }) => lang === locale);
    const named = (names: string[]) => names.map((name) => voices.find((voice) => voice.name === name)).find(Boolean);
    const isNovelty = ({ name }: SpeechSynthesisVoice) => noveltyVoices.some((novelty) => name.includes(novelty));
    const sensible = () => voices.find((voice) => voice.localService && !isNovelty(voice));
    let voice: SpeechSynthesisVoice | undefined;
    if (locale === 'en-GB' && this.isIosBrowser()) {
      // The enhanced form of the first name comes directly after its plain form: Kate, Kate
      // Enhanced, Serena and so on.
      const [first, ...others] = iosBritishVoices;
      voice = named([first, `${first} Enhanced`, ...others]) ?? sensible();
    } else if (locale === 'en-GB' && this.isDesktopSafari()) {
      voice = named(macBritishVoices) ?? sensible();
    }
    // Applies to the phone app on iOS too, and only if no voice was chosen above. The order of the
    // device's voices decides here, not that of `iosVoices`.
    if (this.mobile.isIOS()) voice ??= voices.find(({ name }) => iosVoices.some((part) => name.includes(part)));
    return voice ?? voices.find(({ localService }) => localService) ?? voices.at(0) ?? null;
  }

  /**
   * 1 is the normal speed of the speech API; smaller values are slower.
   */
  getOptimalRate(locale: string): number {
    if (this.isIosBrowser()) return locale === 'en-US' ? 0.85 : 0.9;
    return this.isDesktopSafari() ? 1.05 : 1;
  }

  /**
   * Whether the microphone is allowed; no as long as the browser would still ask the user. Later changes are noted too.
   */
  async checkMicrophonePermission(): Promise<boolean> {
    const category = 'speech.microphone';
    // Without this API the state can't be known, so the microphone counts as allowed and voice
    // input isn't blocked beforehand.
    if (!navigator.permissions) {
      this.note(category, 'Navigator permissions API not available', 'warning');
      return true;
    }
    try {
      const status = await navigator.permissions.query({ name: 'microphone' });
      // The handler passes later changes on by itself, whereas the first answer is only returned:
      // the caller has to hand it to `updateMicrophonePermission`, as the constructor does.
      status.onchange = () => {
        const granted = status.state === 'granted';
        this.updateMicrophonePermission(granted);
        this.note(category, `Microphone permission changed to: ${status.state}`, granted ? 'info' : 'warning', {
          permissionState: status.state,
        });
      };
      // The state "prompt" gives false just as "denied" does. The query itself doesn't ask the
      // user.
      const granted = status.state === 'granted';
      if (!granted) {
        this.note(category, 'Microphone permission not granted', 'warning', { permissionState: status.state });
      }
      return granted;
    } catch (failure) {
      const error = (failure as Error | null)?.message;
      this.note(category, 'Failed to check microphone permission', 'error', { error });
      this.reports.captureException(failure, {
        tags: { component: 'VoicePlatformService', action: 'checkMicrophonePermission' },
        extra: { userAgent: this.userAgent, isMobile: this.isMobile, hasNavigatorPermissions: true },
      });
      // A browser that doesn't know the name "microphone" rejects the query and ends up here, so a
      // failed check counts as not allowed, unlike a missing API.
      return false;
    }
  }

  private hasNativeSpeaker(): boolean {
    return !!this.phone.plugin('TextToSpeech');
  }

  private isIosBrowser(): boolean {
    return !this.isMobile && this.mobile.isIOS();
  }

  private isDesktopSafari(): boolean {
    // Chrome's user agent contains "Safari" as well, so the pattern matches only if neither
    // "chrome" nor "android" comes before it. Safari on an iPhone would pass too, hence the second
    // condition.
    return /^((?!chrome|android).)*safari/i.test(this.userAgent) && !this.mobile.isIOS();
  }

  private async checkSynthesis(): Promise<boolean> {
    // A phone's own speaker works without the browser's.
    if (this.isMobile && this.hasNativeSpeaker()) return true;
    if (!hasSpeechSynthesis()) {
      this.reportFireTablet(new Error('Speech Synthesis API not available on Fire tablet'), 'api_missing', {
        hasWindow: true,
        hasSpeechSynthesis: 'speechSynthesis' in window,
        hasUtterance: 'SpeechSynthesisUtterance' in window,
      });
      return false;
    }
    try {
      await waitForVoices();
      return true;
    } catch (failure) {
      // Anything thrown that isn't an `Error` is replaced by one for the report; its text is kept
      // in `originalError`.
      const error = failure instanceof Error ? failure : new Error('Speech synthesis check failed on Fire tablet');
      this.reportFireTablet(error, 'exception', { originalError: String(failure) });
      return false;
    }
  }

  /** Reports a Fire tablet that can't speak, as some versions of its system can't. */
  private reportFireTablet(error: Error, check: string, details: Record<string, unknown>): void {
    if (!/KF[A-Z]{4}/.test(this.userAgent) || !this.reports.reportingEnabled()) return;
    this.reports.captureException(error, {
      tags: { device_type: 'fire_tablet', feature: 'speech_synthesis', check_type: check },
      extra: { userAgent: this.userAgent, ...details },
    });
  }

  private note(
    category: string,
    message: string,
    level: 'info' | 'warning' | 'error',
    data: Record<string, unknown> = {},
  ): void {
    const { userAgent, isMobile } = this;
    // The caller's data is spread last, so it would replace `userAgent` or `isMobile` if it used
    // the same key.
    this.reports.addBreadcrumb({ category, message, level, data: { userAgent, isMobile, ...data } });
  }
}
