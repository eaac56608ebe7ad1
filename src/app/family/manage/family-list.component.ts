import {
  Component,
  computed,
  effect,
  ElementRef,
  inject,
  input,
  linkedSignal,
  output,
  signal,
  viewChildren,
} from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { MatButton } from '@angular/material/button';
import { ActivatedRoute, Router, RouterLink } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { LoginErrorTextsService, type LoginFailure } from '#app/auth/login-form/login-error-texts.service';
import { AppInfoService } from '#app/core/config/app-info.service';
import { NoticesService } from '#app/core/display/notices.service';
import { FamilyApi } from '#app/core/net/endpoints/family.api';
import type { FamilyMember } from '#app/core/net/endpoints/family-records';
import { AuthService } from '#app/core/session/auth.service';
import { AppStore } from '#app/core/state/app.store';
import { ProductId } from '#app/core/state/codes';
import type { MemberDraft } from '#app/family/data/member-draft';
import { MemberList } from '#app/family/data/member-list';
import { MemberSignInService } from '#app/family/data/member-sign-in.service';
import { FamilyManageSwitchedToDialogComponent } from '#app/family/dialogs/family-manage-switched-to-dialog.component';
import { FamilyShareLoginComponent, type ShareLoginData } from '#app/family/dialogs/family-share-login.component';
import type { LearnerFormValue } from '#app/family/forms/learner-form';
import { ManagerEditComponent } from '#app/family/forms/manager-edit.component';
import { StudentEditFormComponent } from '#app/family/forms/student-edit-form.component';
import { DialogService } from '#app/kit/dialogs/dialog.service';
import { MessageService } from '#app/kit/dialogs/message.service';
import { bringIntoView, keepPlace } from '#app/kit/presses/keeps-place.directive';
import { action } from '#app/kit/state/action';
import { isGone } from '#app/kit/state/gone';
import { UnsavedChanges } from '#app/kit/state/unsaved-changes';
import { addSeatsNavigation } from '#app/shell/routes/add-seats-navigation';
import { routePaths } from '#app/shell/routes/route-paths';
import { MemberPanelComponent } from './member-panel.component';
import { type MemberTab, MemberTabsComponent } from './member-tabs.component';

/**
 * A phone shows so many rows at once. A long list is drawn in portions of this size, so that the page answers in
 * between.
 */
const ROWS_AT_ONCE = 4;
const NEXT_ROWS_MS = 50;

/** Lists the members, each in a panel that opens. Above them is the form for a new member. */
@Component({
  selector: 'qlv-family-list',
  imports: [
    ManagerEditComponent,
    MatButton,
    MemberPanelComponent,
    MemberTabsComponent,
    RouterLink,
    StudentEditFormComponent,
    TranslatePipe,
  ],
  templateUrl: './family-list.component.html',
  styles: `
    :host {
      gap: var(--space-3);
    }
    h2 {
      font-size: var(--text-xl);
    }
    .seats {
      justify-self: center;
    }
  `,
  host: { class: 'stack' },
})
export class FamilyListComponent {
  private readonly store = inject(AppStore);
  private readonly appInfo = inject(AppInfoService);
  private readonly api = inject(FamilyApi);
  private readonly signIn = inject(MemberSignInService);
  private readonly dialog = inject(DialogService);
  private readonly message = inject(MessageService);
  private readonly notices = inject(NoticesService);
  private readonly errorTexts = inject(LoginErrorTextsService);
  private readonly router = inject(Router);
  private readonly unsaved = inject(UnsavedChanges);
  private readonly list = inject(MemberList, { optional: true });
  private readonly host = inject<ElementRef<Element>>(ElementRef).nativeElement;
  private readonly routeParams = toSignal(inject(ActivatedRoute).paramMap);

  readonly parents = input.required<readonly FamilyMember[]>();
  readonly children = input.required<readonly FamilyMember[]>();
  readonly newAdult = input<MemberDraft | null>(null);
  readonly newLearner = input<MemberDraft | null>(null);

  /** Tells that a member was added. */
  readonly update = output<void>();
  /** Tells that the form for a new member is to be closed. */
  readonly canceled = output<void>();

  // This is read only once: when the adult switches to a learner, nobody is signed in for a moment, and the list is
  // still there.
  protected readonly isFamily = this.store.isFamily;
  protected readonly isTutor = this.store.isTutor;
  protected readonly ownId = Number(this.store.user?.id);
  private readonly orgId = Number(this.store.org?.id);
  protected readonly adultWords = inject(AuthService).managerProfile();
  private readonly learnerWords = inject(AuthService).studentProfile();
  protected readonly words = {
    studentProfileSingular: this.learnerWords.singular,
    studentProfileTitle: this.learnerWords.title,
  };

  protected readonly rows = computed(() => [
    ...this.parents().map((member) => ({ member, id: Number(member.id), isAdult: true })),
    ...this.children().map((member) => ({ member, id: Number(member.id), isAdult: false })),
  ]);
  protected readonly drawnRows = signal(ROWS_AT_ONCE);
  private readonly panels = viewChildren(MemberPanelComponent);
  private readonly wantsPw = computed(() => this.routeParams()?.get('tab') === 'pw');
  /** Set when the signed-in adult has come to choose a new password, until that is done. */
  protected readonly resetPwTab = linkedSignal(this.wantsPw);
  protected readonly openIds = linkedSignal<readonly number[]>(() => (this.wantsPw() ? [this.ownId] : []));
  /** The tab that was chosen last in any panel. The next one to open begins with it. */
  protected readonly selectedTab = signal<MemberTab>('stats');
  protected readonly switchLoading = signal<number | null>(null);

  protected readonly isAmazon = this.appInfo.deviceType === 'amazon';
  protected readonly seatsLink = this.findSeatsLink();

  protected readonly switchTo = action(async (learner: FamilyMember) => {
    if (!(await this.unsaved.mayGo())) return;
    this.switchLoading.set(Number(learner.id));
    try {
      const refusal = await this.signIn.switchTo(learner);
      if (!refusal) this.dialog.open(FamilyManageSwitchedToDialogComponent, { panelClass: 'auto-width' });
      else if (refusal.errorData) {
        const message = { key: 'LOGIN.error.outsideCurfew', params: refusal.errorData };
        this.message.alert({ title: { key: 'LOGIN.error.curfewTitle' }, message });
      } else this.message.alert({ title: learner.first_name, message: { key: 'familyPortal.login' } });
    } catch (failure) {
      if (isGone(failure)) void this.list?.memberChanged();
      // The service may give a reason, such as that the child is locked out. The parent then reads that one; and once
      // the parent is signed out, nobody but this list tells them anything.
      if ((failure as LoginFailure).error?.error || !this.store.isLoggedIn) {
        const kind = learner.password ? 'password' : 'pin';
        const message = await this.errorTexts.getErrorMessage(failure as LoginFailure, kind, 'home');
        await this.notices.failure(failure, { title: learner.first_name, message });
      }
      throw failure;
    } finally {
      this.switchLoading.set(null);
      // The adult was signed out, but the learner could not be signed in.
      if (!this.store.isLoggedIn) await this.router.navigateByUrl(routePaths.family.switch);
      this.store.loading = false;
    }
  });

  private readonly sendLogin = action(async (learnerId: number, email: string) => {
    const product = this.appInfo.service === 'cogwick' ? ProductId.Cogwick : ProductId.Qlvo;
    await this.api.shareLogin(this.orgId, learnerId, email, product);
    this.message.success({ key: 'familyList.emailSent' });
  });
  /** The addresses to which sending has failed, by the learner's id. The dialog offers them again. */
  private readonly unsent = new Map<number, string>();

  constructor() {
    effect((onCleanup) => {
      const drawn = this.drawnRows();
      // Once the list is drawn, a new member stands in it at once.
      if (drawn >= this.rows().length) return this.drawnRows.set(Infinity);
      const timer = setTimeout(() => this.drawnRows.set(drawn + ROWS_AT_ONCE), NEXT_ROWS_MS);
      onCleanup(() => clearTimeout(timer));
    });
  }

  /** Closing a panel takes away its own form, opening one the form for a new member. */
  protected async toggle(id: number, { element }: MemberPanelComponent): Promise<void> {
    const opens = !this.openIds().includes(id);
    if (!(await this.unsaved.mayGo(opens ? this.host.querySelector('.draft') : element))) return;
    keepPlace(element);
    if (!opens) return this.close(id);
    this.openIds.update((ids) => [...ids, id]);
    this.canceled.emit();
  }

  private close(id: number): void {
    this.openIds.update((ids) => ids.filter((other) => other !== id));
  }

  /**
   * A member was changed. Whoever has gone on meanwhile, with another member, a new one or in a dialog, keeps the focus
   * there and what is being typed; and the panel stays open for whoever has gone to another of its tabs.
   */
  protected changed(id: number, panel: MemberPanelComponent, isFormOpen: boolean): void {
    this.resetPwTab.set(false);
    if (!isFormOpen) return;
    const place = document.activeElement?.closest('qlv-member-panel, [role=dialog]') ?? panel.element;
    if (!this.newAdult() && !this.newLearner() && place === panel.element) panel.focus();
    this.close(id);
  }

  protected added(): void {
    this.resetPwTab.set(false);
    this.update.emit();
  }

  protected learnerAdded(learner: LearnerFormValue | undefined): void {
    this.added();
    if (learner && this.isTutor) void this.share({ ...learner, id: learner.id ?? undefined }, true);
    else if (learner) this.showNew(learner.username);
  }

  /** A new learner stands last, perhaps below the window. The service may not tell their id. */
  private showNew(username?: string): void {
    bringIntoView(() => this.panels().find((panel) => panel.member().username === username)?.element);
  }

  protected async share(user: MemberDraft, showMessage = false): Promise<void> {
    const data: ShareLoginData = { user, showMessage, email: this.unsent.get(Number(user.id)) };
    const dialog = this.dialog.open(FamilyShareLoginComponent, { data, width: '560px', restoreFocus: !showMessage });
    const email: unknown = await firstValueFrom(dialog.afterClosed());
    if (showMessage) {
      // The dialog was opened by a form that is gone by now. The next key or press may add the next tutee.
      document.querySelector<HTMLElement>('.page-head [matButton=filled]')?.focus({ preventScroll: true });
      const listEnd = (this.panels().at(-1)?.element.getBoundingClientRect().bottom ?? 0) + scrollY;
      if (listEnd <= innerHeight) scrollTo({ top: 0, behavior: 'instant' });
      this.showNew(user.username);
    }
    if (!email || typeof email !== 'string') return;
    // The service may not tell the new tutee's id; the list that was loaded since then has it.
    const learnerId = Number(user.id ?? this.children().find(({ username }) => username === user.username)?.id);
    if (await this.sendLogin(learnerId, email)) this.unsent.delete(learnerId);
    else this.unsent.set(learnerId, email);
  }

  /** The link to buy more seats. There is none in the phone app, where its store doesn't allow that. */
  private findSeatsLink() {
    const { isTutor, orgId, ownId: userId, router } = this;
    const link = addSeatsNavigation({ isTutor, orgId, userId, returnUrl: router.url });
    return this.store.appType !== 'ios' ? link : null;
  }
}
