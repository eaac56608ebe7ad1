/*
 * Gathers facts about device, storage and language for display, and compares a click made by
 * script with one made by hand. Most facts are read once, when the tab is created; the cached
 * language and the device's details arrive later through resources. A timer makes the script's
 * click, and both kinds of click are reduced to the same summary so that they can be laid side by
 * side.
 */
import { Component, DestroyRef, type ElementRef, inject, resource, signal, viewChild } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatExpansionModule } from '@angular/material/expansion';
import { TranslateService } from '@ngx-translate/core';
import { AppInfoService } from '#app/core/config/app-info.service';
import { MobileService } from '#app/core/platform/phone/mobile.service';
import { PhoneService } from '#app/core/platform/phone/phone.service';
import { type SetupRole, SetupService } from '#app/core/session/setup.service';
import { AppStore } from '#app/core/state/app.store';
import { StorageService } from '#app/core/storage/storage.service';
import { MicrophoneReportComponent } from '#app/game/voice/listening/microphone-report.component';
import { isTestOrg } from '#app/settings/test-org';
import { LanguageVoiceTesterComponent } from '#app/settings/voice/language-voice-tester.component';
import { LanguagePickerComponent } from '#app/shell/i18n/language-picker.component';
import { LanguageService } from '#app/shell/i18n/language.service';
import { DebugSettingsComponent } from './debug-settings.component';
import { SetupStepSelectComponent } from './setup-step-select.component';

/** What is kept of a click. The tab shows only some of it. */
type ClickEventSummary = Pick<PointerEvent, 'pointerId' | 'pointerType' | 'type' | 'isTrusted' | 'width' | 'height'>;

const scriptClickAfterMs = 3000;

/** The makers' tab: what the client knows of device and language, and ways to try the set-up and the updates. */
@Component({
  selector: 'qlv-devtools',
  imports: [
    DebugSettingsComponent,
    LanguagePickerComponent,
    LanguageVoiceTesterComponent,
    MatButton,
    MatExpansionModule,
    MicrophoneReportComponent,
    SetupStepSelectComponent,
  ],
  templateUrl: './devtools.component.html',
})
export class DevtoolsComponent {
  protected readonly store = inject(AppStore);
  protected readonly language = inject(LanguageService);
  protected readonly mobile = inject(MobileService);
  private readonly phone = inject(PhoneService);

  /**
   * Both conditions must hold: the organisation is a test one and the client runs as the mobile
   * app. The value is fixed when the tab is created.
   */
  protected readonly showMobileBuild = isTestOrg(this.store.org) && inject(AppInfoService).appType === 'mobileApp';
  protected readonly storageType = inject(StorageService).getStorage().driver();
  protected readonly browserLanguage = inject(TranslateService).getBrowserCultureLang();
  /**
   * `setupRole` reads `this.store`, so this field has to stay below `store`: fields are
   * initialised from top to bottom.
   */
  protected readonly setupSteps = inject(SetupService).getPhases(this.setupRole());
  protected readonly cachedLanguage = resource({ loader: () => this.language.getCachedLanguage() });
  protected readonly device = resource({
    // Without the plugin the optional call gives undefined, and a failed `getInfo` is turned into
    // undefined too, so neither puts the resource into its error state.
    loader: async () =>
      this.phone
        .plugin('Device')
        ?.getInfo()
        .catch(() => undefined),
  });

  private readonly scriptButton = viewChild.required<ElementRef<HTMLElement>>('scriptButton');
  protected readonly scriptClickEvent = signal<ClickEventSummary | null>(null);
  protected readonly normalClickEvent = signal<ClickEventSummary | null>(null);
  /**
   * The entries hold the signals themselves and not their values, so this list stays valid when a
   * click is recorded.
   */
  protected readonly clicks = [
    { title: 'Script Click Event', event: this.scriptClickEvent },
    { title: 'Normal Click Event', event: this.normalClickEvent },
  ];

  constructor() {
    // The button is looked up only when the timer fires, because a required view child throws if
    // it is read before the view exists. A click made this way has `isTrusted` false, while a real
    // press has it true.
    const timer = setTimeout(() => this.scriptButton().nativeElement.click(), scriptClickAfterMs);
    inject(DestroyRef).onDestroy(() => clearTimeout(timer));
  }

  protected summarise(event: MouseEvent): ClickEventSummary {
    const { pointerId, pointerType, type, isTrusted, width, height } = event as PointerEvent;
    // The fields are copied by name because a browser defines most of them as getters on the
    // event's prototype, which a spread would miss. Where a click is a plain `MouseEvent`, the
    // pointer's fields are undefined in spite of the cast.
    return { pointerId, pointerType, type, isTrusted, width, height };
  }

  /** The role whose set-up is tried. A tutor's organisation counts as a school here. */
  private setupRole(): SetupRole {
    const { isManager, isStudent, isFamily } = this.store;
    // The student flag is tested first and so wins over the manager flag. A student in a family
    // gives "kid" and a manager outside one gives "manager"; a user who is neither gives "pupil",
    // even in a family.
    if (isStudent) return isFamily ? 'kid' : 'pupil';
    if (isManager) return isFamily ? 'parent' : 'manager';
    return 'pupil';
  }
}
