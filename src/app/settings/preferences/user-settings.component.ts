/*
 * Builds the list of settings that suits the user and the device, and keeps track of which one is
 * open. The preview has two places: a pane beside the list, or inside the selected row when space
 * is short. One signal, `inline`, decides between them, and the selection and the focus follow
 * when it changes. Beside the list, the class loads the school's rule on changing schools and the
 * recorded voices, both through resources that stay idle while offline, and it offers the privacy
 * notice to read or to download.
 */
import { BreakpointObserver } from '@angular/cdk/layout';
import {
  afterRenderEffect,
  Component,
  computed,
  ElementRef,
  inject,
  linkedSignal,
  resource,
  signal,
  untracked,
  viewChild,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { MatButton } from '@angular/material/button';
import { RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { AppInfoService } from '#app/core/config/app-info.service';
import { A11yService } from '#app/core/display/a11y.service';
import { OrgApi } from '#app/core/net/endpoints/school/org.api';
import { FeatureService } from '#app/core/platform/feature.service';
import { FileSaverService } from '#app/core/platform/file-saver.service';
import { AppStore } from '#app/core/state/app.store';
import { FeatureKey } from '#app/core/state/codes';
import { normaliseCurfew } from '#app/core/state/curfew';
import { PrerecordedVoiceService } from '#app/game/voice/speaking/prerecorded-voice.service';
import { DialogService } from '#app/kit/dialogs/dialog.service';
import { action } from '#app/kit/state/action';
import { isTestOrg } from '#app/settings/test-org';
import { LanguageVoiceTesterComponent } from '#app/settings/voice/language-voice-tester.component';
import { VoicePickerComponent } from '#app/settings/voice/voice-picker.component';
import { VoiceApi } from '#app/settings/voice/voice.api';
import { CurfewNoteComponent } from '#app/settings/wellbeing/curfew-note.component';
import { LanguagePickerComponent } from '#app/shell/i18n/language-picker.component';
import { FeatureDebugComponent } from './feature-debug.component';
import { PrivacyApi } from './privacy.api';
import { SettingId } from './settings.service';
import { UserSettingPreviewComponent } from './user-setting-preview.component';
import { UserSettingsItemComponent } from './user-settings-item.component';

/**
 * Pairs the path from which each notice is fetched with the plain file name under which the user
 * gets it.
 */
const privacyNotices = {
  adult: { name: 'PrivacyNotice.pdf', asset: '/assets/privacy-notice/DranvelPrivacyNoticeMarch2024.pdf' },
  child: {
    name: 'ChildFriendlyPrivacyNotice.pdf',
    asset: '/assets/privacy-notice/DranvelChildFriendlyPrivacy_Notice.pdf',
  },
};

/** The settings tab: a list of settings with a preview of the chosen one, and cards for what can't be a switch. */
@Component({
  selector: 'qlv-user-settings',
  imports: [
    CurfewNoteComponent,
    FeatureDebugComponent,
    LanguagePickerComponent,
    LanguageVoiceTesterComponent,
    MatButton,
    RouterLink,
    TranslatePipe,
    UserSettingPreviewComponent,
    UserSettingsItemComponent,
    VoicePickerComponent,
  ],
  templateUrl: './user-settings.component.html',
  styleUrl: './user-settings.component.scss',
  host: { '[class.huge]': 'huge()', '[class.inline]': 'inline()' },
})
export class UserSettingsComponent {
  protected readonly store = inject(AppStore);
  protected readonly appInfo = inject(AppInfoService);
  private readonly a11y = inject(A11yService);
  private readonly dialog = inject(DialogService);
  private readonly features = inject(FeatureService);
  private readonly files = inject(FileSaverService);
  private readonly orgApi = inject(OrgApi);
  private readonly privacyApi = inject(PrivacyApi);
  private readonly recordings = inject(PrerecordedVoiceService);
  private readonly voiceApi = inject(VoiceApi);

  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  /**
   * The element of the pane. It is undefined while the template doesn't render one, hence the
   * optional call where it gets the focus.
   */
  private readonly pane = viewChild<unknown, ElementRef<HTMLElement>>('pane', { read: ElementRef });

  /**
   * The groups of the list in display order, each with a title key and its rows. They are worked
   * out again when the role of the user in the store changes.
   */
  protected readonly sections = computed(() => {
    const { showAdminInterface, isStudent } = this.store;
    const { ColourScheme, HugeFont, LexieFont, ColourBlindTheme, Declutter } = SettingId;
    const sections: { title: string; settings: SettingId[] }[] = [
      {
        title: 'userPage.displayGeneral.title',
        settings: showAdminInterface ? [] : [ColourScheme, HugeFont, LexieFont, ColourBlindTheme, Declutter],
      },
      {
        title: 'userPage.displayInGame.title',
        settings: [
          SettingId.PlainBackground,
          SettingId.AnimatedGameCountdown,
          ...(isStudent ? [] : [SettingId.TeacherGameColourScheme]),
        ],
      },
      {
        title: 'userPage.gameplay.title',
        settings: [
          SettingId.HideClock,
          SettingId.HideScoring,
          SettingId.HideNumpad,
          SettingId.InvertedNumpad,
          SettingId.EnableMicrophone,
          SettingId.EnableQuestionReader,
        ],
      },
      {
        title: 'userPage.audioFeedback.title',
        settings: [
          SettingId.EnableSoundEffects,
          SettingId.EnableMusic,
          ...(this.appInfo.appType === 'mobileApp' ? [SettingId.EnableVibrations] : []),
        ],
      },
      { title: 'userPage.privacy.title', settings: [SettingId.AnonymiseMe] },
    ];
    // Drops groups without rows, so that no title stands alone. The admin interface, for example,
    // empties the first group.
    return sections.filter(({ settings }) => settings.length);
  });

  /** Whether the text is larger than a phone's huge font, which has 18 px. */
  protected readonly huge = computed(() => this.store.settings.fontSize > 18);
  /**
   * Undefined until the first answer has come, which `inline` treats like a narrow window.
   */
  private readonly wideWindow = toSignal(inject(BreakpointObserver).observe('(min-width: 1300px)'));
  /** On narrow screens there is no room for a pane, so the preview opens below its row. */
  protected readonly inline = computed(
    () => this.store.isMobileBuild || this.store.isMobileView || (this.huge() && !this.wideWindow()?.matches),
  );
  /**
   * The open setting, or null if none is. It can be set by a click, yet it is worked out again
   * when the preview changes its place.
   */
  protected readonly selectedSetting = linkedSignal<boolean, SettingId | null>({
    source: this.inline,
    // An open setting survives the move between row and pane. If none was open, rows stay closed,
    // but a pane needs content and gets the first setting: null with `inline` going from true to
    // false becomes, say, ColourScheme. `untracked` keeps the store values that `firstSetting`
    // reads from becoming triggers of their own.
    computation: (inline, before) => before?.value ?? (inline ? null : untracked(() => this.firstSetting())),
  });
  protected readonly curfew = computed(() => (this.store.isStudent ? normaliseCurfew(this.store.org?.curfew) : null));
  protected readonly inTestOrg = computed(() => isTestOrg(this.store.org));

  /** Whether pupils may change schools by themselves. When the school's answer can't be had, they may not. */
  protected readonly teleportation = resource({
    // While this is undefined, the resource stays idle and asks nothing, so the rule is loaded
    // only for a pupil who is online and has a school. Another school's id starts a new request.
    params: () => (this.store.isStudent && !this.store.offline ? this.store.org?.id : undefined),
    loader: ({ params: orgId }) =>
      this.orgApi.getTeleportationSetting(orgId).catch(() => {
        console.warn('Failed to load teleportation setting');
        return { disabled: true };
      }),
  });

  private readonly allAvailableVoices = resource({
    // The value `true` carries no information; it only lets the loader run. As it stays the same,
    // a change of language doesn't fetch the voices again.
    params: () =>
      this.store.offline || this.features.isFeatureDisabled(FeatureKey.prerecordedVoice) ? undefined : true,
    // A failure ends up as undefined, the same as while loading, and `voicesForLocale` turns both
    // into an empty list.
    loader: () => this.voiceApi.getAvailable().catch(() => undefined),
  });
  /**
   * The key for voices in the current language. The list, the current choice and the saving of a
   * new choice all go through it, so that a voice is read back under the key it was stored with.
   */
  private readonly clipLocale = computed(() => this.recordings.clipLocale(this.store.languageSettings.code));
  protected readonly voicesForLocale = computed(() => this.allAvailableVoices.value()?.[this.clipLocale()] ?? []);
  /**
   * The user's own choice comes first, then the voice marked as default, then an empty name. With
   * no choice made and voices A and B, of which B is the default, this gives B.
   */
  protected readonly currentPreferredVoice = computed(
    () =>
      this.store.settings.preferredVoices?.[this.clipLocale()] ??
      this.voicesForLocale().find((voice) => voice.isDefault)?.name ??
      '',
  );

  /**
   * Only ever counts up, so the panel stays open once it has appeared. A new instance of the tab
   * starts again at 0.
   */
  private readonly versionClickCount = signal(0);
  /** Ten presses on the version open the panel of the support desk. */
  protected readonly featureDebugEnabled = computed(() => this.versionClickCount() >= 10);

  protected readonly onPrivacyNoticeShow = action(async () => {
    // The dialog's code is loaded on the first press, which keeps it out of the code needed to
    // show the tab.
    const { PrivacyNoticeDialogComponent } =
      await import('#app/settings/privacy-notice/privacy-notice-dialog.component');
    this.dialog.open(PrivacyNoticeDialogComponent, { panelClass: 'privacy-notice-wrapper', autoFocus: 'dialog' });
  });
  protected readonly onPrivacyNoticeDownload = action(async () => {
    // Pupils get the child's version; everybody else, whatever their role, gets the adult one.
    const { name, asset } = privacyNotices[this.store.isStudent ? 'child' : 'adult'];
    await this.files.save(await this.privacyApi.noticeFile(asset), name);
  });

  constructor() {
    // Starts with the present layout, so that the first run of the effect finds no change and
    // doesn't take the focus.
    let wasInline = this.inline();
    // Has to run after rendering: only when the old preview has left the page does the browser
    // report the body as the active element. Focus that rests on anything else is left alone.
    afterRenderEffect(() => {
      // When the preview moves, the switch that had the focus disappears with its old place, so the row gets the focus.
      if (this.inline() !== wasInline && document.activeElement === document.body) this.backToRow();
      wasInline = this.inline();
    });
  }

  protected selectSetting(id: SettingId): void {
    // A second press on the open row closes it, but only inline: there, HugeFont pressed twice
    // ends as null. Beside a pane the second press changes nothing, so the pane is never left
    // empty.
    this.selectedSetting.update((open) => (this.inline() && open === id ? null : id));
  }

  /** Moves the focus into the preview, which comes after the whole list. Escape leads back to the row. */
  protected followToPreview(id: SettingId): void {
    // This must wait for the click that the key makes. A row that can't be chosen keeps the focus and says why.
    setTimeout(() => this.selectedSetting() === id && this.pane()?.nativeElement.focus());
  }

  protected backToRow(): void {
    // Finds the selected row by the `aria-expanded` attribute that the row's button sets from
    // `isSelected`, so the two must change together. With no row selected, nothing is found and
    // the focus stays where it is.
    this.host.querySelector<HTMLElement>('.list [aria-expanded=true]')?.focus();
  }

  protected onVoiceSelected(name: string): void {
    this.a11y.setPreferredVoice(this.clipLocale(), name);
  }

  protected versionClicked(): void {
    this.versionClickCount.update((count) => count + 1);
  }

  /** The setting whose preview is open at first. It needn't be the first in the list. */
  private firstSetting(): SettingId {
    // The group with the colour scheme and the fonts is missing in the admin interface, whereas
    // the clock setting is in a group that is there for everybody.
    if (this.store.isManager) return SettingId.HideClock;
    // With the colour-blind theme on, the row of the colour scheme is blocked, so the row after it
    // is opened instead.
    return this.store.settings.colourBlind ? SettingId.HugeFont : SettingId.ColourScheme;
  }
}
