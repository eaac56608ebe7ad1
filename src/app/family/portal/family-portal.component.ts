/*
 * Shows a card for each member and sends the one who is chosen onward. The members load when the
 * page is created, and if there are none to show, the sign-in page takes over. A choice is kept in
 * selectedUser, which swaps the cards for the sign-in form; a member who is already signed in
 * skips the form. Going back first undoes the choice, and without a choice it signs out and
 * leaves.
 */
import {
  afterRenderEffect,
  Component,
  computed,
  type ElementRef,
  inject,
  resource,
  signal,
  untracked,
  viewChild,
  viewChildren,
} from '@angular/core';
import { Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import type { FamilyMember } from '#app/core/net/endpoints/family-records';
import { LogoutService } from '#app/core/session/logout.service';
import { OfflineModeService } from '#app/core/session/offline/offline-mode.service';
import { AppStore } from '#app/core/state/app.store';
import { FamilyService } from '#app/family/data/family.service';
import { fullName, isAdult } from '#app/family/data/member-draft';
import { MemberSignInService } from '#app/family/data/member-sign-in.service';
import { AvatarComponent } from '#app/kit/avatar/avatar.component';
import { Loaded } from '#app/kit/state/loaded.component';
import { rolePrefix } from '#app/shell/routes/role-prefix';
import { SplashComponent } from '#app/shell/splash/splash.component';
import { MemberSignInFormComponent } from './member-sign-in-form.component';

const signInPage = '/public/auth';

/** The first page on the shared device of a family or tutor. It asks who wants to play. */
@Component({
  selector: 'qlv-family-portal',
  imports: [AvatarComponent, Loaded, MemberSignInFormComponent, SplashComponent, TranslatePipe],
  template: `
    <qlv-splash
      toolbar
      hideLogo
      customBack
      disableDeclutter
      customBgClass="family-splash-screen-bg"
      [title]="selectedUser() ? '' : 'logoutfamily'"
      [customBackButton]="!selectedUser()"
      [backDisabled]="isSigningIn()"
      (back)="back()"
    >
      @if (selectedUser(); as member) {
        <qlv-member-sign-in-form [member]="member" />
      } @else {
        <h1>{{ 'familyPortal.continueAs' | translate }}</h1>
        <qlv-loaded>
          <ng-template let-members [of]="users">
            <section class="members" [attr.aria-label]="'familyPortal.selectUser' | translate">
              @for (member of members; track member.id) {
                <!-- Nothing reads the id yet. -->
                <button
                  #card
                  type="button"
                  [id]="$index"
                  [class]="isAdult(member) ? 'bg-warn-3' : 'bg-05'"
                  [attr.aria-label]="'familyPortal.loginAs' | translate: { name: fullName(member) }"
                  (click)="select(member)"
                >
                  <qlv-avatar [url]="member.image" [width]="100" [height]="100" [border]="false" />
                  <b>{{ fullName(member) }}</b>
                  <span>{{ member.vorlname }}&nbsp;</span>
                </button>
              }
            </section>
          </ng-template>
        </qlv-loaded>
      }
    </qlv-splash>
  `,
  styleUrl: './family-portal.component.scss',
  // Children choose here too, so the page looks like the games, whoever was signed in before.
  host: { '[class]': 'store.theme', '[class.a11y-theme]': 'store.a11yTheme' },
})
export class FamilyPortalComponent {
  protected readonly store = inject(AppStore);
  private readonly family = inject(FamilyService);
  private readonly signIn = inject(MemberSignInService);
  private readonly logoutService = inject(LogoutService);
  private readonly router = inject(Router);
  /**
   * The check starts with the page, and its promise is kept so that loadMembers can act on the
   * outcome without delaying the cards.
   */
  private readonly connectionChecked = inject(OfflineModeService).checkOfflineState();

  private readonly cards = viewChildren<ElementRef<HTMLElement>>('card');
  /**
   * Undefined while the cards are shown, so isSigningIn is false then and the back button works.
   */
  private readonly signInForm = viewChild(MemberSignInFormComponent);

  /** Nobody else can be chosen meanwhile: the answer would sign this member in while the next one is typing. */
  protected readonly isSigningIn = computed(() => !!this.signInForm()?.submit.busy());

  protected readonly fullName = fullName;
  protected readonly isAdult = isAdult;
  /**
   * The loader has no params, so it doesn't run again when a signal changes.
   */
  protected readonly users = resource({ loader: () => this.loadMembers() });
  protected readonly selectedUser = signal<FamilyMember | null>(null);

  constructor() {
    // Runs again when the cards change, so the first one gets the focus after loading and also
    // when the list returns from the form. While the form is shown there are no cards, and nothing
    // happens.
    afterRenderEffect(() => this.cards().at(0)?.nativeElement.focus({ preventScroll: true }));
    // When the last user is signed out, the frame around the pages comes back, though this page doesn't want it.
    afterRenderEffect(() => {
      // Only the sign-in state should trigger this effect. Without untracked, signals read inside
      // the setter would become triggers as well.
      if (!this.store.isLoggedIn) untracked(() => (this.store.fullHeight = true));
    });
  }

  protected async select(member: FamilyMember): Promise<void> {
    const { store } = this;
    // Ids are compared as numbers, so '5' and 5 are the same member. If the store has no user, the
    // right side is NaN, which equals nothing, and the form is shown.
    if (!store.isLoggedIn || Number(member.id) !== Number(store.user?.id)) return this.selectedUser.set(member);
    store.fullHeight = false;
    // An adult goes to the manage area and anybody else to the game, both below the prefix for the
    // role in the store.
    await this.router.navigateByUrl(`${rolePrefix(store)}/${isAdult(member) ? 'manage' : 'game'}`);
  }

  protected async back(): Promise<void> {
    // From the form, back leads only to the cards. It takes a second press to sign out.
    if (this.selectedUser()) return this.selectedUser.set(null);
    // The page is left only after the sign-out has finished. If that rejects, there is no
    // navigation.
    await this.logoutService.logout(1, 'family_clear', false);
    await this.router.navigateByUrl(signInPage);
  }

  private async loadMembers(): Promise<FamilyMember[] | undefined> {
    const org = await this.signIn.organisation();
    let members = org && (await this.family.cachedMembers());
    // With an organisation and a session but nothing in the cache, the members are set up first
    // and the cache is read a second time. An empty list counts as cached, because an empty array
    // is truthy.
    if (org && !members && this.store.isLoggedIn) {
      await this.family.initUsers(org.id);
      members = await this.family.cachedMembers();
    }
    // Replacing the URL takes this page out of the history, so the browser's back button doesn't
    // return here just to be redirected again.
    if (!members) return void (await this.router.navigateByUrl(signInPage, { replaceUrl: true }));
    // Not awaited, so the cards appear at once and the preparation follows when the connection
    // check is done.
    void this.connectionChecked.then(() => this.signIn.prepareForOffline());
    return members;
  }
}
