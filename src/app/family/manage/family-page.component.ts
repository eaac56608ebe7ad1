/*
 * Loads the members of an account, splits them into adults and learners, and hands both groups to
 * the list below the buttons. It also holds the draft of a new member: a button sets one of two
 * signals, the list receives it as an input, and the list's events clear both again. The page
 * provides itself as MemberList, so that components inside it can ask for the members to be loaded
 * anew. Without a connection the members come from the cache, and nothing can be added until it is
 * back.
 */
import { Component, computed, effect, ElementRef, inject, resource, signal, untracked } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { TranslatePipe } from '@ngx-translate/core';
import type { FamilyMember } from '#app/core/net/endpoints/family-records';
import { AuthService } from '#app/core/session/auth.service';
import { AppStore } from '#app/core/state/app.store';
import { FamilyService } from '#app/family/data/family.service';
import { drawPin, isAdult, type MemberDraft } from '#app/family/data/member-draft';
import { MemberList } from '#app/family/data/member-list';
import { MemberSignInService } from '#app/family/data/member-sign-in.service';
import { FamilyTeleportComponent } from '#app/family/dialogs/family-teleport.component';
import { DialogService } from '#app/kit/dialogs/dialog.service';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { MobileToolbarComponent } from '#app/kit/frames/mobile-toolbar.component';
import { Loaded } from '#app/kit/state/loaded.component';
import { reloadAfterChange, showChange } from '#app/kit/state/reload-after-change';
import { UnsavedChanges } from '#app/kit/state/unsaved-changes';
import { FamilyListComponent } from './family-list.component';

/**
 * With one adult in the list a second can be added; from two on, the button is disabled.
 */
const MAX_ADULTS = 2;

/** The page on which the adults of a family's or tutor's account add and manage its members. */
@Component({
  selector: 'qlv-family-page',
  imports: [DvIconComponent, FamilyListComponent, Loaded, MatButton, MobileToolbarComponent, TranslatePipe],
  providers: [{ provide: MemberList, useExisting: FamilyPageComponent }],
  template: `
    <div class="work-page">
      <div class="page-head">
        <h1 [class.sr-only]="store.isMobileBuild || store.isMobileView">
          {{ 'familyManage.manageUsers' | translate }}
        </h1>
        <div class="cluster">
          @if (isFamily || isTutor) {
            <button matButton="outlined" type="button" [disabled]="!canAddAdult()" (click)="addAdult()">
              {{ 'COMMON.add' | translate }} {{ adultWord }}
            </button>
          }
          <!-- Tutors see the next two buttons only while they can be pressed. -->
          @if (!isTutor || canAddLearner()) {
            <button matButton="filled" type="button" [disabled]="!canAddLearner()" (click)="addLearner()">
              <dv-icon matButtonIcon fontIcon="add" />
              {{ 'COMMON.add' | translate }} {{ learnerWord }}
            </button>
          }
          @if (!isTutor || canChange()) {
            <button matButton="outlined" type="button" [disabled]="!canChange()" (click)="teleport()">
              {{ 'COMMON.teleport' | translate }} {{ learnerWord }}
            </button>
          }
        </div>
      </div>
      <qlv-loaded>
        <ng-template let-loaded [of]="members">
          <qlv-family-list
            [parents]="loaded.parents"
            [children]="loaded.children"
            [newAdult]="newAdult()"
            [newLearner]="newLearner()"
            (update)="dropDrafts()"
            (canceled)="dropDrafts()"
          />
        </ng-template>
      </qlv-loaded>
    </div>
    <qlv-mobile-toolbar>{{ 'familyManage.manageUsers' | translate }}</qlv-mobile-toolbar>
  `,
  styles: `
    .work-page {
      --page-width: 960px;

      // The family's banner lies over the top of the page, so the content begins below it.
      padding-block: var(--space-7) 96px;
    }
  `,
})
export class FamilyPageComponent implements MemberList {
  protected readonly store = inject(AppStore);
  private readonly family = inject(FamilyService);
  private readonly signIn = inject(MemberSignInService);
  private readonly dialog = inject(DialogService);
  private readonly auth = inject(AuthService);
  private readonly unsaved = inject(UnsavedChanges);
  private readonly host = inject<ElementRef<Element>>(ElementRef).nativeElement;

  // This is read only once: when the adult switches to a learner, nobody is signed in for a moment, and the page is
  // still there.
  protected readonly isFamily = this.store.isFamily;
  protected readonly isTutor = this.store.isTutor;
  protected readonly adultWord = this.auth.managerProfile().title;
  protected readonly learnerWord = this.auth.studentProfile().title;

  /**
   * The loader has no parameters, so it runs once at the start and then when a reload is asked
   * for. A change in the store alone doesn't start it.
   */
  protected readonly members = resource({ loader: () => this.loadMembers() });
  protected readonly newAdult = signal<MemberDraft | null>(null);
  protected readonly newLearner = signal<MemberDraft | null>(null);

  /**
   * False during the first load, after a failed one, during a reload and without a connection. The
   * three buttons all depend on it.
   */
  protected readonly canChange = computed(
    () => this.members.hasValue() && !this.members.isLoading() && !this.store.offline,
  );
  protected readonly canAddLearner = computed(() => this.canChange() && !this.newLearner());
  /**
   * The order counts: the value is read after canChange() has found that there is one. An open
   * learner draft doesn't block this button, since pressing it replaces that draft.
   */
  protected readonly canAddAdult = computed(
    () => this.canChange() && !this.newAdult() && (this.members.value()?.parents.length ?? 0) < MAX_ADULTS,
  );

  constructor() {
    this.store.fullHeight = false;
    // If the side menu would cover the page, it stays closed until the user opens it.
    this.store.familySidebar = this.store.sidebarMode !== 'over';
    // When the connection is back, the changes that were made without it are sent, and the members are loaded anew.
    let wasOffline = this.store.offline;
    // Remembers the previous state, so that just the step from offline to online reloads: of
    // online, offline, online, the last one does. What the reload reads is untracked, or the
    // effect would run again whenever that changed.
    effect(() => {
      const { offline } = this.store;
      if (wasOffline && !offline) untracked(() => reloadAfterChange(this.members));
      wasOffline = offline;
    });
  }

  protected async addAdult(): Promise<void> {
    // The user is asked before anything is dropped, and a refusal leaves the open form as it was.
    // Clearing both drafts before setting one means that two forms are never open together.
    if (!(await this.mayDropDraft())) return;
    this.dropDrafts();
    // An empty object is already a draft; null stands for none.
    this.newAdult.set({});
  }

  protected async addLearner(): Promise<void> {
    if (!(await this.mayDropDraft())) return;
    this.dropDrafts();
    this.newLearner.set({ settings: {}, pin: drawPin() });
  }

  protected teleport(): void {
    this.dialog.open(FamilyTeleportComponent);
  }

  /**
   * Part of MemberList. The member list calls it when switching to a learner fails with an error
   * that isGone() recognises.
   */
  memberChanged(): Promise<void> {
    return showChange(this.members, () => this.loadMembers());
  }

  /**
   * This asks nothing about unsaved input, so a caller that may discard some has to do so first,
   * as both add methods do.
   */
  protected dropDrafts(): void {
    this.newAdult.set(null);
    this.newLearner.set(null);
  }

  private mayDropDraft(): Promise<boolean> {
    return this.unsaved.mayGo(this.host.querySelector('.draft'));
  }

  /**
   * Gives the members from the service, or from the cache when there is no connection. Any other
   * failure is passed on, which puts the resource into its error state.
   */
  private async loadMembers(): Promise<{ parents: FamilyMember[]; children: FamilyMember[] }> {
    const { store } = this;
    if (store.offline) return this.knownMembers();
    try {
      // The call returns nothing that is used here: its result is read from the store below, so it
      // has to be awaited first.
      await this.family.initUsers(Number(store.org?.id));
    } catch (failure) {
      // The store may still count as online when the request fails for want of a connection, so
      // the failure itself is checked too.
      if (await this.signIn.isOffline(failure)) return this.knownMembers();
      throw failure;
    }
    if (this.isFamily) this.signIn.prepareForOffline();
    return { parents: (store.managers ?? []) as FamilyMember[], children: (store.orgStudents ?? []) as FamilyMember[] };
  }

  private async knownMembers(): Promise<{ parents: FamilyMember[]; children: FamilyMember[] }> {
    // An empty cache gives two empty groups instead of an error. Each cached member lands in
    // exactly one group: of three with one adult, one is a parent and two are children.
    const members = (await this.family.cachedMembers()) ?? [];
    return { parents: members.filter(isAdult), children: members.filter((member) => !isAdult(member)) };
  }
}
