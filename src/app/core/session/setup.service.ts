import { inject, Service } from '@angular/core';
import { Router } from '@angular/router';
import { TranslateService } from '@ngx-translate/core';
import { firstValueFrom, map, of, Subject, tap, type Observable } from 'rxjs';
import { UserService } from '#app/core/domain/users/user.service';
import { DataService } from '#app/core/net/clients/data.service';
import { SummaryCache } from '#app/core/net/clients/summary-cache';
import { UserApi } from '#app/core/net/endpoints/account/user.api';
import { WordedCallsService } from '#app/core/net/endpoints/worded-calls.service';
import { AppStore } from '#app/core/state/app.store';
import { isRegistered } from '#app/core/state/is-registered';
import { defaultUserSettings, type UserSettings } from '#app/core/state/user-settings';
import { isFamilyOrg, isTutorOrg } from '#app/core/session/account/build-records';
import type { UserRecord, VorlnameSuggestion } from '#app/core/session/account/session-records';

/** Steps of the account set-up. Others may have been saved, too; the wizard's page knows them. */
export const SetupStep = {
  WELCOME: 0,
  VORLNAME: 1,
  PASSWORD: 2,
  DETAILS: 3,
  INVITE: 6,
  DASHBOARD: 7,
  PLAY: 8,
  LOGININFO: 9,
  TIMESTABLES: 10,
  COMPLETE: 11,
} as const;
export type SetupStep = (typeof SetupStep)[keyof typeof SetupStep];

export interface SetupPhase {
  id: SetupStep;
  link: string;
  title: string;
  /** The wizard begins with this phase. */
  start?: boolean;
  /** The phase is shown on its own, and never as the first. */
  solo?: boolean;
}

export type SetupRole = 'kid' | 'pupil' | 'parent' | 'manager';

const vorlname: SetupPhase = { id: SetupStep.VORLNAME, link: '/setup/vorlname', title: 'Vorl Name' };
const play: SetupPhase = { id: SetupStep.PLAY, link: '/play', title: 'Play' };

/** The saved step of a user who has finished the wizard. */
export const setupFinished = 99;

/** The settings of a user who has just chosen a name. */
const DEFAULT_SETTINGS: UserSettings = { ...defaultUserSettings(), fontSize: 16 };

/** The state of the set-up wizard, which asks new users for a name and a password. */
@Service()
export class SetupService {
  private readonly store = inject(AppStore);
  private readonly calls = inject(WordedCallsService);
  private readonly data = inject(DataService);
  private readonly users = inject(UserService);
  private readonly userApi = inject(UserApi);
  private readonly summaries = inject(SummaryCache);
  private readonly translate = inject(TranslateService);
  private readonly router = inject(Router);

  readonly phases: Readonly<Record<SetupRole, readonly SetupPhase[]>> = {
    kid: [{ ...vorlname, start: true }, play],
    parent: [vorlname, { id: SetupStep.PLAY, link: '/family/manage', title: 'Users' }],
    pupil: [{ ...vorlname, start: true }, play],
    manager: [{ ...vorlname, start: true }],
  };
  readonly vorlnameOnlyPhase: SetupPhase = { ...vorlname, id: SetupStep.WELCOME };
  /** The steps of setting up a first class, by `currentStepId`. No page reads them yet. */
  readonly phaseSteps = {
    1: 'options',
    2: 'new_band',
    3: 'new_students',
    4: 'schedule_and_sections',
    5: 'drag_student',
    6: 'done',
  } as const;

  /** Whether the wizard is open, and where it stands; its page writes both. */
  isSetup = false;
  activePhase: SetupPhase | null = null;
  /** The id of the wizard's phase, and the step of setting up a first class. No page writes these two yet. */
  currentPhaseStepId: number | null = null;
  currentStepId: number | null = null;
  readonly nextPhase = new Subject<void>();

  generateVorlnames$(): Observable<VorlnameSuggestion[]> {
    return this.calls
      .data2<{ vorlnames?: VorlnameSuggestion[] }>('read', { orgid: this.store.org?.id }, 'generate_vorlnames', {
        title: 'serviceMessage.generateVorlnamesError',
        error: 'serviceMessage.generateVorlnamesErrorMessage',
      })
      .pipe(map((reply) => reply?.vorlnames ?? []));
  }

  saveVorlname(choice: Pick<VorlnameSuggestion, 'first_namepart_id' | 'last_namepart_id'>): Observable<UserRecord> {
    const { first_namepart_id, last_namepart_id } = choice;
    const body = { ...this.ids(), first_namepart_id, last_namepart_id };
    return this.calls
      .data2<{ user: UserRecord }>('set', body, 'save_vorlname', {
        title: 'serviceMessage.saveVorlnameError',
        error: 'serviceMessage.saveVorlnameErrorMessage',
      })
      .pipe(
        map((reply) => reply?.user),
        tap((user) => user && this.store.isStillHere(body.userid) && void this.updateNewVorlname(user)),
      );
  }

  /**
   * Changes the user's password.
   * @param email true from the wizard. False from the page that resets a password: the new one holds already then, and
   * the user is told of no failure
   */
  updatePassword(password: string, email: boolean, hasCogwick: boolean, hasQLVO: boolean): Observable<unknown> {
    const body = { ...this.ids(), password, email, hasCogwick, hasQLVO };
    if (!email) return this.data.post('set', body, 'update_password');
    return this.calls.data2('set', body, 'update_password', {
      title: 'serviceMessage.updatePasswordError',
      error: 'serviceMessage.updatePasswordErrorMessage',
    });
  }

  /** Saves where the wizard goes on next time; `setupFinished` marks its end. */
  async saveStep(setupStep: number): Promise<unknown> {
    this.store.settings = { ...this.store.settings, setupStep };
    const error: string = await firstValueFrom(this.translate.get('serviceMessage.saveStepError'));
    return this.userApi.saveSettings({ setupStep }, error);
  }

  /** The phase with which the wizard goes on; undefined for a role without phases. */
  getCurrentStep(phases: readonly SetupPhase[]): Observable<number | undefined> {
    const saved = this.hasVorlname() && this.store.settings.setupStep;
    const first = phases.find((phase) => phase.start) ?? phases.find((phase) => !phase.solo);
    return of(saved || first?.id);
  }

  findRole(): SetupRole {
    const { isStudent, isManager, org } = this.store;
    const atHome = isFamilyOrg(org) || isTutorOrg(org);
    if (isStudent) return atHome ? 'kid' : 'pupil';
    if (isManager) return atHome ? 'parent' : 'manager';
    return 'pupil';
  }

  getPhases(role: SetupRole): SetupPhase[] {
    const { org } = this.store;
    const phases = this.phases[role].filter((phase) => phase.id !== SetupStep.VORLNAME || org?.hasQLVO !== false);
    if (role !== 'parent' || !isTutorOrg(org)) return phases;
    return phases.map((phase) => (phase.id === SetupStep.PLAY ? { ...phase, link: '/tutor/tutor/manage' } : phase));
  }

  async updateNewVorlname({ vorlname, image }: Pick<UserRecord, 'vorlname' | 'image'>): Promise<void> {
    const { user } = this.store;
    if (!user) return;
    // The other players see these in the user's first live game, unless the user is hidden.
    const shown = user.qlvo?.anonymise ? {} : { gameName: vorlname, gameAvatar: image };
    this.store.user = { ...user, vorlname, image, ...shown };
    await this.summaries.updateVorlname(user.id, vorlname ?? '', image);
    await this.restoreDefaultSettings();
  }

  /**
   * Gives every setting a value. Only the user's own settings are saved, because the screen may still show those of the
   * user before.
   */
  async restoreDefaultSettings(): Promise<void> {
    const { user, settings } = this.store;
    this.store.settings = { ...DEFAULT_SETTINGS, ...settings };
    const own = { ...DEFAULT_SETTINGS, ...user?.settings };
    if (user) this.store.user = { ...user, settings: own };
    const saved = Object.fromEntries(
      (Object.keys(DEFAULT_SETTINGS) as (keyof UserSettings)[]).map((key) => [key, own[key]]),
    );
    try {
      await this.userApi.saveSettings(saved, this.translate.instant('serviceMessage.defaultSettingsError'));
    } catch (error) {
      console.error('Error saving settings:', error);
    }
  }

  hasVorlname(): boolean {
    return Boolean(this.store.user?.vorlname);
  }

  private ids() {
    return { userid: this.store.user?.id, orgid: this.store.org?.id };
  }

  // No screen asks for what follows yet

  /** Goes to the next page of setting up a first class. */
  navigateToStep(bandId: number): void {
    const pages: Record<number, string> = { 3: 'students', 4: 'students', 5: 'schedule' };
    const page = pages[this.currentStepId ?? 0];
    const address = `/setup/org/students/maths/${bandId}/${page}`;
    if (page && isRegistered(this.router, address)) void this.router.navigateByUrl(address);
  }

  update(user: UserRecord): ReturnType<UserService['saveUser']> {
    return this.users.saveUser(user);
  }

  updateDetails(details: unknown): Observable<unknown> {
    return this.calls.data2('set', { userid: this.store.user?.id, details }, 'update_details', {
      title: 'serviceMessage.updateDetailsError',
      error: 'serviceMessage.updateDetailsErrorMessage',
    });
  }
}
