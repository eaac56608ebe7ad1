import {
  afterNextRender,
  Component,
  computed,
  effect,
  type ElementRef,
  inject,
  input,
  output,
  untracked,
  viewChild,
} from '@angular/core';
import { FormGroup, ReactiveFormsModule, type ValidatorFn, Validators } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MatCheckbox } from '@angular/material/checkbox';
import { MatInputModule } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';
import { FindNumberValidator, FindUppercaseValidator, MatchPasswordValidator } from '#app/auth/password/password-rules';
import { OrgService } from '#app/core/domain/org.service';
import { UserService } from '#app/core/domain/users/user.service';
import { answerOf } from '#app/core/net/clients/answer-of';
import { errorToText } from '#app/core/net/clients/error-to-text';
import { refusalPhrase } from '#app/core/net/clients/server-text';
import { SummaryCache } from '#app/core/net/clients/summary-cache';
import { UserApi } from '#app/core/net/endpoints/account/user.api';
import { FamilyApi } from '#app/core/net/endpoints/family.api';
import type { FamilyAdultForm } from '#app/core/net/endpoints/family-records';
import { emailValidator } from '#app/core/platform/email-validator';
import { OfflineModeService } from '#app/core/session/offline/offline-mode.service';
import { AppStore } from '#app/core/state/app.store';
import type { MemberDraft } from '#app/family/data/member-draft';
import { MemberList } from '#app/family/data/member-list';
import { DialogService } from '#app/kit/dialogs/dialog.service';
import { ButtonSpinnerComponent } from '#app/kit/state/button-spinner.component';
import { action } from '#app/kit/state/action';
import { despiteLostAnswer } from '#app/kit/state/despite-lost-answer';
import { GoneError } from '#app/kit/state/gone';
import { isEdited } from '#app/kit/state/is-edited';
import { hasSameContent } from '#app/kit/state/same-content';
import { guardUnsaved } from '#app/kit/state/unsaved-changes';
import { takeLatest } from '#app/kit/state/untouched-values';
import { askRemoveOrDelete } from './delete-student-dialog.component';
import { field, filledIn } from './learner-form';

/** Checks the new password. Two empty fields are right too: the password then stays as it is. */
const newPasswordRules: ValidatorFn = (group) => {
  const { password, confirm_password } = group.getRawValue() as Record<string, string>;
  if (!password && !confirm_password) return null;
  return Validators.compose([
    FindNumberValidator.findNumber,
    FindUppercaseValidator.findUppercase,
    MatchPasswordValidator.MatchPassword,
  ])!(group);
};

const buildAdultForm = (user: MemberDraft, hasTitle: boolean) =>
  new FormGroup({
    id: field(user.id ?? null),
    salutation: field(user.salutation ?? '', hasTitle ? filledIn : []),
    first_name: field(user.first_name ?? '', [...filledIn, Validators.maxLength(255)]),
    last_name: field(user.last_name ?? '', filledIn),
    email: field(user.email ?? '', [Validators.required, emailValidator()]),
    passwords: new FormGroup(
      { password: field('', [Validators.minLength(8)]), confirm_password: field('') },
      newPasswordRules,
    ),
    showPass: field(false),
    passwordRequest: field(false),
  });

/** The adult is saved, but the e-mail with the link for a new password isn't on its way. */
class UnsentLinkError extends Error {}

/** Invites, changes or deletes a parent or tutor. If saving fails, the form stays open with all that was typed. */
@Component({
  selector: 'qlv-manager-edit',
  imports: [ButtonSpinnerComponent, MatButton, MatCheckbox, MatInputModule, ReactiveFormsModule, TranslatePipe],
  templateUrl: './manager-edit.component.html',
  styleUrl: './member-form.scss',
})
export class ManagerEditComponent {
  protected readonly store = inject(AppStore);
  private readonly userApi = inject(UserApi);
  private readonly familyApi = inject(FamilyApi);
  private readonly users = inject(UserService);
  private readonly org = inject(OrgService);
  private readonly dialog = inject(DialogService);
  private readonly summaries = inject(SummaryCache);
  private readonly offlineMode = inject(OfflineModeService);
  private readonly list = inject(MemberList, { optional: true });

  /** The adult to change. Without an id, the form invites a new one. */
  readonly user = input<MemberDraft>({});
  /** Puts the focus on the field for the new password. */
  readonly pwReset = input(false);

  readonly update = output<void>();
  // eslint-disable-next-line @angular-eslint/no-output-native -- nothing in the form raises the browser's own
  readonly cancel = output<void>();

  private readonly firstField = viewChild.required<ElementRef<HTMLElement>>('field');
  private readonly passwordField = viewChild<ElementRef<HTMLElement>>('passwordField');

  /** The form is made only once: if the record is loaded anew, nothing that was typed is lost. */
  protected readonly form = computed(() => untracked(() => buildAdultForm(this.user(), !this.store.isFamily)));
  protected readonly isMe = computed(() => Number(this.user().id) === Number(this.store.user?.id));

  /** What was saved. The form stands until the list shows it, or to send the link for a new password again. */
  private saved?: unknown;
  protected readonly save = action(
    async () => {
      if (this.user().id) await this.takeLatest();
      const typed = this.form().getRawValue();
      const { passwords, ...value } = typed;
      const adult = { ...value, password: passwords.password };
      if (adult.id) {
        await this.userApi.editTeacher(adult, this.orgId);
        this.saved = typed;
        await this.offlineMode
          .changeSignIn(this.user().email ?? adult.email, adult)
          .catch((failure) => console.warn('The device still knows the old sign-in:', errorToText(failure)));
        if (this.isMe()) await this.noteOwn(adult);
        if (adult.passwordRequest && !(await this.sendLink(adult.email))) return;
      } else if (this.store.isFamily || this.store.isTutor) await this.invite(adult);
      // Only the service's staff come here, in a school's account.
      else await this.userApi.inviteParent(adult, this.orgId);
      this.saved = typed;
      await this.list?.memberChanged();
      this.update.emit();
    },
    {
      failureKey: (failure) =>
        failure instanceof UnsentLinkError ? 'managerEdit.linkNotSent' : refusalPhrase(failure),
    },
  );

  protected readonly remove = action(async () => {
    const adult = { ...this.user(), id: Number(this.user().id) };
    let isDeleted = true;
    if (this.store.org?.hasCogwick) {
      const choice = await askRemoveOrDelete(this.dialog, adult);
      if (!choice) return;
      if (choice.qlvo) await this.userApi.deleteTeacherFamily(adult.id, this.orgId);
      else await this.userApi.editTeacherFamily(adult.id, this.orgId, { cogwick: false });
      isDeleted = choice.qlvo;
    } else if (!(await this.org.deleteManager(adult as Parameters<OrgService['deleteManager']>[0]))) return;
    if (isDeleted && adult.email) {
      await this.offlineMode
        .forgetSignIn(adult.email)
        .catch((failure) => console.warn('The device still knows the old sign-in:', errorToText(failure)));
    }
    await this.list?.memberChanged();
    this.update.emit();
  });

  constructor() {
    guardUnsaved(
      () => {
        // A password that is only made readable is no change.
        const { showPass: _, ...fields } = this.form().controls;
        return Object.values(fields).some(isEdited) && !hasSameContent(this.form().getRawValue(), this.saved);
      },
      this.save,
      this.remove,
    );
    effect(() => {
      const isBusy = this.save.busy();
      untracked(() => (isBusy ? this.form().disable() : this.form().enable()));
    });
    afterNextRender(() => {
      if (!this.user().id) this.firstField().nativeElement.focus();
      else if (this.pwReset()) this.passwordField()?.nativeElement.focus();
    });
  }

  /** Key of the text for the first rule that the new password breaks. */
  protected brokenRule(): string | null {
    const { passwords } = this.form().controls;
    if (passwords.hasError('noNumber')) return 'managerEdit.passwordNumber';
    if (passwords.hasError('noUppercase')) return 'managerEdit.passwordCapitalLetter';
    if (passwords.hasError('minlength', 'password')) return 'managerEdit.passwordCharacters';
    return passwords.hasError('noMatch') ? 'managerEdit.passwordsNotMatch' : null;
  }

  protected submitLabel(): string {
    if (!this.user().id) return 'managerEdit.invite';
    return this.form().controls.passwordRequest.value ? 'managerEdit.requestNewPassword' : 'COMMON.save';
  }

  /** A save sends the whole record, and another adult may have changed it meanwhile. */
  private async takeLatest(): Promise<void> {
    const adults = await this.familyApi.adults(this.orgId);
    const latest = adults.find(({ id }) => Number(id) === Number(this.user().id));
    if (!latest) {
      void this.list?.memberChanged();
      throw new GoneError();
    }
    takeLatest(this.form(), buildAdultForm(latest, !this.store.isFamily).getRawValue());
  }

  /**
   * Sends a link with which the adult chooses a new password. Gives false if the service refuses the address; the
   * user has been told so then. The adult is saved by now, so the form stays open and offers to send the link again.
   */
  private async sendLink(email: string): Promise<boolean> {
    void this.list?.memberChanged();
    const [isCogwick, silent] = [false, true];
    return answerOf(this.users.forgottenPw(email, isCogwick, silent)).catch((cause) => {
      throw new UnsentLinkError('The link was not sent', { cause });
    });
  }

  private async invite(adult: FamilyAdultForm): Promise<void> {
    const isInvited = ({ email }: MemberDraft) => email?.toLowerCase() === adult.email.trim().toLowerCase();
    const wasThere = this.store.managers?.some(isInvited);
    await despiteLostAnswer<unknown>(
      () => this.familyApi.invite(adult, this.orgId),
      async () => (wasThere ? undefined : (await this.familyApi.adults(this.orgId)).find(isInvited)),
    );
  }

  /**
   * Adults can change their own name and address here. The next purchase takes them from the store, and the next reload
   * from the service: the cached sign-in, which has the old ones, is deleted.
   */
  private async noteOwn({
    first_name,
    last_name,
    email,
  }: Record<'first_name' | 'last_name' | 'email', string>): Promise<void> {
    const { user } = this.store;
    if (user) this.store.user = { ...user, first_name, firstName: first_name, last_name, lastName: last_name, email };
    await this.summaries.clear();
  }

  private get orgId(): number {
    return Number(this.store.org?.id);
  }
}
