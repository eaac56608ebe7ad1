import {
  afterNextRender,
  Component,
  computed,
  effect,
  type ElementRef,
  inject,
  Injector,
  input,
  output,
  resource,
  untracked,
  viewChild,
} from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MatDivider } from '@angular/material/divider';
import { MatInputModule } from '@angular/material/input';
import { MatRadioModule } from '@angular/material/radio';
import { MatSelectModule } from '@angular/material/select';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom, map } from 'rxjs';
import { capitalised } from '#app/core/display/capitalised';
import { UserService } from '#app/core/domain/users/user.service';
import { usernameNotUniqueValidator } from '#app/core/domain/users/username-not-unique.validator';
import type { Phrase } from '#app/core/display/wording';
import { answerOf } from '#app/core/net/clients/answer-of';
import { errorToText } from '#app/core/net/clients/error-to-text';
import { refusalPhrase } from '#app/core/net/clients/server-text';
import { UserApi } from '#app/core/net/endpoints/account/user.api';
import { FamilyApi } from '#app/core/net/endpoints/family.api';
import type { FamilyMember } from '#app/core/net/endpoints/family-records';
import { OfflineModeAuth3Service } from '#app/core/session/offline/offline-mode-auth3.service';
import { AppStore } from '#app/core/state/app.store';
import { fullName, type MemberDraft } from '#app/family/data/member-draft';
import { MemberList } from '#app/family/data/member-list';
import { StudentPinEditFormComponent } from '#app/family/pin/student-pin-edit-form.component';
import { DialogService } from '#app/kit/dialogs/dialog.service';
import { ButtonSpinnerComponent } from '#app/kit/state/button-spinner.component';
import { action } from '#app/kit/state/action';
import { despiteLostAnswer } from '#app/kit/state/despite-lost-answer';
import { Loaded } from '#app/kit/state/loaded.component';
import { GoneError, isGone } from '#app/kit/state/gone';
import { isEdited } from '#app/kit/state/is-edited';
import { guardUnsaved } from '#app/kit/state/unsaved-changes';
import { takeLatest } from '#app/kit/state/untouched-values';
import { askRemoveOrDelete } from './delete-student-dialog.component';
import {
  accessibilitySwitches,
  buildLearnerForm,
  familyLearnerPayload,
  gameSwitches,
  type LearnerFormValue,
  suggestUsername,
  valueOf,
} from './learner-form';

/** Adds, changes or deletes a learner. If saving fails, the form stays open with all that was typed. */
@Component({
  selector: 'qlv-student-edit-form',
  imports: [
    ButtonSpinnerComponent,
    Loaded,
    MatButton,
    MatDivider,
    MatInputModule,
    MatRadioModule,
    MatSelectModule,
    MatSlideToggle,
    ReactiveFormsModule,
    StudentPinEditFormComponent,
    TranslatePipe,
  ],
  templateUrl: './student-edit-form.component.html',
  styleUrl: './member-form.scss',
})
export class StudentEditFormComponent {
  protected readonly store = inject(AppStore);
  private readonly users = inject(UserService);
  private readonly userApi = inject(UserApi);
  private readonly familyApi = inject(FamilyApi);
  private readonly offlineMode = inject(OfflineModeAuth3Service);
  private readonly dialog = inject(DialogService);
  private readonly injector = inject(Injector);
  private readonly list = inject(MemberList, { optional: true });

  readonly user = input.required<MemberDraft>();
  readonly showSettingsForm = input(false);

  /** Tells the learner after a save, and undefined after the learner was removed. */
  readonly update = output<LearnerFormValue | undefined>();
  // eslint-disable-next-line @angular-eslint/no-output-native -- nothing in the form raises the browser's own
  readonly cancel = output<void>();

  private readonly firstField = viewChild.required<ElementRef<HTMLElement>>('firstField');

  /** The form is made only once: if the record is loaded anew, nothing that was typed is lost. */
  protected readonly form = computed(() =>
    untracked(() => buildLearnerForm(this.user(), this.store, this.showSettingsForm())),
  );
  protected readonly switchGroups = [
    { title: 'studentEdit.accessibility', switches: accessibilitySwitches },
    { title: 'userPage.gameSettings.title', switches: gameSwitches },
  ];
  protected readonly genders = [
    { value: 'f', label: 'COMMON.female' },
    { value: 'm', label: 'COMMON.male' },
    { value: 'n', label: 'studentEdit.nonBinary' },
    { value: null, label: 'studentEdit.notSet' },
  ];

  /** The user names of all others in the account. */
  protected readonly taken = resource({
    loader: async () => {
      const { id, username } = this.user();
      const others = (await answerOf(this.users.getUsernames$())).filter((name) => !id || name !== username);
      this.form().controls.username.addValidators(usernameNotUniqueValidator(others));
      if (!id) afterNextRender(() => this.firstField().nativeElement.focus(), { injector: this.injector });
      return others;
    },
  });

  /** The form stands until the list shows the change, but nothing in it can be lost any more. */
  private isSaved = false;
  protected readonly save = action(
    async () => {
      if (this.user().id) await this.takeLatest();
      const value = valueOf(this.form());
      const answer = (await despiteLostAnswer(
        () => this.send(value),
        // If the answer is lost, a change is simply sent again. A new learner is looked for first, or they might be
        // added twice.
        () => (value.id ? this.send(value) : this.findAdded(value)),
      )) as { id?: number } | null;
      this.isSaved = true;
      await this.forgetOldSignIn(value);
      await this.list?.memberChanged();
      this.update.emit({ ...value, id: answer?.id ?? value.id });
    },
    { failureKey: (failure) => this.reasonOf(failure) },
  );

  protected readonly remove = action(async () => {
    if (!(await this.askAndRemove(this.user() as FamilyMember))) return;
    await this.list?.memberChanged();
    this.update.emit(undefined);
  });

  constructor() {
    guardUnsaved(() => isEdited(this.form()) && !this.isSaved, this.save, this.remove);
    effect(() => {
      const isOpen = this.taken.hasValue() && !this.save.busy();
      untracked(() => (isOpen ? this.form().enable() : this.form().disable()));
    });
  }

  /**
   * Closes the form. If saving a new learner has failed, the learner may exist all the same, so the list is loaded
   * anew.
   */
  protected leave(): void {
    if (this.save.failure()) void this.list?.memberChanged();
    this.cancel.emit();
  }

  /**
   * Makes the first letter of a name a capital. A new learner's user name follows the name until somebody types one.
   */
  protected nameTyped(name: 'first_name' | 'last_name', field: HTMLInputElement, event: Event): void {
    const { controls } = this.form();
    const { value, selectionStart, selectionEnd } = field;
    const corrected = capitalised(value);
    // On a phone, changing the text would interrupt a word that is still being typed.
    if (corrected !== value && !(event as InputEvent).isComposing) {
      controls[name].setValue(corrected);
      field.setSelectionRange(selectionStart, selectionEnd);
    }
    if (controls.id.value || controls.username.dirty) return;
    controls.username.setValue(
      suggestUsername(controls.first_name.value, controls.last_name.value, this.taken.value() ?? []),
    );
  }

  /** A save sends the whole record, and another adult or the learner may have changed it meanwhile. */
  private async takeLatest(): Promise<void> {
    const learners = await this.familyApi.children(this.orgId);
    const latest = learners.find(({ id }) => Number(id) === Number(this.user().id));
    if (!latest) {
      void this.list?.memberChanged();
      throw new GoneError();
    }
    takeLatest(this.form(), buildLearnerForm(latest, this.store, false).getRawValue());
  }

  private send(value: LearnerFormValue): Promise<unknown> {
    if (!this.store.isFamily) return this.userApi.editStudent(value);
    const payload = familyLearnerPayload(value);
    return value.id
      ? this.userApi.editStudentFamily(value.id, this.orgId, payload)
      : this.userApi.addStudentFamily(null, this.orgId, payload);
  }

  private reasonOf(failure: unknown): Phrase | null {
    if (this.store.isFamily || isGone(failure)) return refusalPhrase(failure);
    const { id, first_name, last_name } = valueOf(this.form());
    const key = `serviceMessage.${id ? 'pupilEditError' : 'pupilAddedError'}`;
    return { key, params: { user: fullName({ first_name, last_name }) } };
  }

  /** Finds a learner who was added although the answer was lost. The user name was free when the form was opened. */
  private async findAdded({ username, first_name, last_name }: LearnerFormValue): Promise<FamilyMember | undefined> {
    const learners = await this.familyApi.children(this.orgId);
    return learners.find(
      (learner) =>
        learner.username === username && learner.first_name === first_name && learner.last_name === last_name,
    );
  }

  /**
   * Deletes the copies of the old name, password and PIN on this device, so that nobody can sign in with them without a
   * connection.
   */
  private async forgetOldSignIn(now: LearnerFormValue): Promise<void> {
    const { username, pin = null, password } = this.user();
    const isSame = now.username === username && now.pin === pin && now.password === (password ?? undefined);
    if (!isSame) await this.forgetSignIn(username);
  }

  private async forgetSignIn(username: string | undefined): Promise<void> {
    if (!username) return;
    await this.offlineMode
      .forgetPassword(this.orgId, username)
      .catch((failure) => console.warn('The device still knows the old sign-in:', errorToText(failure)));
  }

  /** Asks, and then removes the learner. Gives false if the adult has decided against it. */
  private async askAndRemove(learner: FamilyMember): Promise<boolean> {
    if (!this.store.org?.hasCogwick) {
      const deleted = this.users.deleteUsers([learner]).pipe(map(() => true));
      if (!(await firstValueFrom(deleted, { defaultValue: false }))) return false;
    } else {
      const choice = await askRemoveOrDelete(this.dialog, this.user());
      if (!choice) return false;
      if (!choice.qlvo) {
        await this.userApi.editStudentFamily(learner.id, this.orgId, { cogwick: false });
        return true;
      }
      await this.userApi.deleteStudentFamily(learner.id, this.orgId);
    }
    await this.forgetSignIn(learner.username);
    return true;
  }

  private get orgId(): number {
    return Number(this.store.org?.id);
  }
}
