import { Component, computed, DestroyRef, inject, signal } from '@angular/core';
import { Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { AppInfoService } from '#app/core/config/app-info.service';
import { ThemeService } from '#app/core/display/theme/theme.service';
import { FamilyApi } from '#app/core/net/endpoints/family.api';
import type { FamilyMember } from '#app/core/net/endpoints/family-records';
import { isSetUp } from '#app/core/session/account/build-records';
import { setupFinished, type SetupPhase, SetupService, SetupStep } from '#app/core/session/setup.service';
import { AppStore } from '#app/core/state/app.store';
import { LoadingComponent } from '#app/kit/cards/loading.component';
import { MainRegionDirective } from '#app/kit/frames/main-region.directive';
import { NotLoadedComponent } from '#app/kit/state/not-loaded.component';
import { LanguagePickerComponent } from '#app/shell/i18n/language-picker.component';
import { rolePrefix, staffHomeOf } from '#app/shell/routes/role-prefix';
import { routePaths } from '#app/shell/routes/route-paths';
import { SetupDashboardComponent } from './optional-steps/setup-dashboard.component';
import { SetupDetailsComponent } from './optional-steps/setup-details.component';
import { SetupInviteComponent } from './optional-steps/setup-invite.component';
import { SetupOrgComponent } from './optional-steps/setup-org.component';
import { SetupTimestablesComponent } from './optional-steps/setup-timestables.component';
import { SetupBarComponent } from './setup-bar.component';
import { SetupProgressService } from './setup-progress.service';
import { SetupAdminComponent } from './steps/setup-admin.component';
import { SetupLanguageSelectionComponent } from './steps/setup-language-selection.component';
import { SetupPasswordComponent } from './steps/setup-password.component';
import { SetupPlayComponent } from './steps/setup-play.component';
import { SetupVorlnameComponent } from './steps/setup-vorlname.component';

/**
 * Where users go when their set-up is complete. Only the pupils' address is read: `home()` names the page to which "/"
 * would lead a manager.
 */
const setupHomeRoutes = { student: '/play', manager: '/' } as const;

/** The steps that may have been saved: those of `SetupStep`, and two more. */
const Step = { ...SetupStep, FIRST_CLASS: 5, VORLNAME_ONLY: 100 } as const;

/**
 * The wizard that a new account goes through before anything else: a new password where one is needed, then the phases
 * of the user's role.
 */
@Component({
  selector: 'qlv-main',
  imports: [
    LanguagePickerComponent,
    LoadingComponent,
    MainRegionDirective,
    NotLoadedComponent,
    SetupAdminComponent,
    SetupBarComponent,
    SetupDashboardComponent,
    SetupDetailsComponent,
    SetupInviteComponent,
    SetupLanguageSelectionComponent,
    SetupOrgComponent,
    SetupPasswordComponent,
    SetupPlayComponent,
    SetupTimestablesComponent,
    SetupVorlnameComponent,
    TranslatePipe,
  ],
  templateUrl: './main.component.html',
  styleUrl: './main.component.scss',
  host: { class: 'stage', '[class]': 'displayClasses()', '[attr.dir]': 'store.languageSettings.direction' },
})
export class MainComponent {
  protected readonly store = inject(AppStore);
  protected readonly progress = inject(SetupProgressService);
  private readonly appInfo = inject(AppInfoService);
  private readonly familyApi = inject(FamilyApi);
  private readonly router = inject(Router);
  private readonly setup = inject(SetupService);
  private readonly theme = inject(ThemeService);

  protected readonly Step = Step;
  protected readonly children = signal<FamilyMember[]>([]);
  private userRolePhases = this.setup.getPhases(this.setup.findRole());
  /** Null while the wizard is on its way to another address. */
  protected readonly step = signal<number | null>(null);

  /** Whether school staff are asked, with fewer words than others. */
  protected readonly isStaffStep = computed(
    () => this.store.showAdminInterface && (this.step() === Step.PASSWORD || this.step() === Step.VORLNAME),
  );
  /** Whether the step shows `SetupFarewellComponent`, which fills the window. */
  protected readonly isFarewell = computed(
    () => !this.progress.asksLanguage() && (this.step() === Step.PLAY || this.step() === Step.DASHBOARD),
  );
  protected readonly logoutReason = computed(() => {
    if (this.progress.asksLanguage()) return 'language_logout';
    if (this.isStaffStep()) return 'admin_setup_logout';
    return this.step() === Step.PASSWORD ? 'setup_logout' : 'vorlname_logout';
  });
  protected readonly displayClasses = computed(() => ({
    [this.theme.getAdminTheme()]: true,
    [this.store.typography]: true,
    'a11y-theme': this.store.a11yTheme,
    declutter: this.store.settings.declutter,
  }));

  constructor() {
    const { store, setup } = this;
    setup.isSetup = true;
    inject(DestroyRef).onDestroy(() => (setup.isSetup = false));
    if (isSetUp(store)) {
      void this.router.navigateByUrl(routePaths.root, { replaceUrl: true });
      return;
    }
    store.fullHeight = true;
    store.sidebar = false;
    store.familySidebar = this.isHomeAdult();
    if (store.isFamily && !store.isStudent) void this.loadChildren();
    if (this.progress.asksPassword()) this.step.set(Step.PASSWORD);
    else this.resume();
  }

  /** Goes on to the next phase. Call it when the step with this id is done. */
  protected nextPhase(id: number): void {
    if (id === Step.PASSWORD && this.progress.asksPassword()) {
      this.progress.passwordChosen();
      if (!this.userRolePhases.some((phase) => phase.id === id)) return this.resume();
    }
    const next = this.userRolePhases[this.userRolePhases.findIndex((phase) => phase.id === id) + 1];
    if (!next || this.setup.activePhase?.solo) return this.end();
    this.saveStep(next.id);
    this.enter(next, next.id);
  }

  protected end(home = this.home()): void {
    this.progress.finish();
    this.saveStep(setupFinished);
    this.store.sidebar = true;
    this.store.fullHeight = false;
    void this.router.navigateByUrl(home, { replaceUrl: true });
  }

  protected endSetup(): void {
    this.end(routePaths.teacher.root);
  }

  /** Goes on from the saved progress, whatever step the address names. */
  private resume(): void {
    this.setup.getCurrentStep(this.userRolePhases).subscribe((saved) => {
      const phase = saved === undefined || saved === setupFinished ? undefined : this.findActivePhase(saved);
      if (!phase) return this.end();
      this.userRolePhases = this.userRolePhases.filter(({ solo }) => !solo === !phase.solo);
      if (phase.id === Step.VORLNAME && this.setup.hasVorlname()) this.nextPhase(phase.id);
      else this.enter(phase, saved!);
    });
  }

  /**
   * The phase that is open.
   * @param saved the number of a step; its fraction is that of a step within it
   */
  private findActivePhase(saved: number): SetupPhase | undefined {
    if (saved === Step.VORLNAME_ONLY) return this.setup.vorlnameOnlyPhase;
    const phases = this.userRolePhases;
    return phases.find(({ id }) => id === Math.trunc(saved)) ?? phases.find(({ start }) => start);
  }

  private enter(phase: SetupPhase, stepValue: number): void {
    this.setup.activePhase = phase;
    this.setup.currentPhaseStepId = stepValue;
    if (stepValue === Step.VORLNAME_ONLY) return this.step.set(stepValue);
    // Only links within the wizard can be followed here: a complete account is let into none of its pages any more.
    const moves = phase.link.startsWith(`${routePaths.setup}/`) && !isSetUp(this.store);
    if (!moves || this.router.url.split('?')[0] === phase.link) return this.step.set(phase.id);
    this.step.set(null);
    void this.router.navigateByUrl(phase.link, { replaceUrl: true });
  }

  private home(): string {
    if (this.isHomeAdult()) return `${rolePrefix(this.store)}/manage`;
    if (!this.store.showAdminInterface) return setupHomeRoutes.student;
    return this.appInfo.service === 'cogwick' ? routePaths.teacher.cogwick.dashboard : staffHomeOf(this.store);
  }

  private isHomeAdult(): boolean {
    return (this.store.isFamily || this.store.isTutor) && !this.store.isStudent;
  }

  private saveStep(step: number): void {
    // `SetupService` has told the user of a failure, and the wizard goes on all the same.
    this.setup.saveStep(step).catch(() => undefined);
  }

  private async loadChildren(): Promise<void> {
    try {
      const orgId = this.store.org?.id;
      const children = await this.familyApi.children(Number(orgId));
      if (this.store.org?.id !== orgId) return;
      this.children.set(children);
      this.store.orgStudents = children.map((child) => ({ ...child }));
    } catch (failure) {
      console.warn('The children were not loaded', failure);
    }
  }
}
