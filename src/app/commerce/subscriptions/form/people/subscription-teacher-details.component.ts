/*
 * Collects the contact details of one or two lead teachers and emits them as records per product.
 * The form is filled when the barred emails have loaded, and each change of its value emits
 * records marked as not completed. The continue action has the emails confirmed, checks whether
 * they are already in use, lets the user decide about any matches and only then emits records
 * marked as completed. Both routes build their records with the same method, so they differ only
 * in that mark and in the schools added at the end.
 */
import { Component, computed, DestroyRef, effect, inject, input, output, untracked } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormControl, FormGroup, ReactiveFormsModule } from '@angular/forms';
import { MatCheckbox } from '@angular/material/checkbox';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom } from 'rxjs';
import { AppStore } from '#app/core/state/app.store';
import { DialogService } from '#app/kit/dialogs/dialog.service';
import { MessageService } from '#app/kit/dialogs/message.service';
import { action } from '#app/kit/state/action';
import { limited } from '#app/commerce/subscriptions/form/address-fields.component';
import { SubscriptionPartComponent } from '#app/commerce/subscriptions/form/subscription-part.component';
import { productsNeedingTeacher, teachersComplete } from '#app/commerce/subscriptions/model/form-rules';
import { nameInEdition } from '#app/commerce/subscriptions/model/name-in-edition';
import type {
  MainTeacherRecord,
  ProductsSection,
  SubscriptionSchool,
} from '#app/commerce/subscriptions/model/subscription-form';
import { SubscriptionService } from '#app/commerce/subscriptions/model/subscription.service';
import { barredEmailsOf } from './barred-emails';
import { PersonFieldsComponent, personGroup, personOf, takeUp } from './person-fields.component';
import { SubscriptionEmailexistsDialogChooseComponent } from './subscription-emailexists-dialog-choose.component';

const longest = { salutation: 10, firstName: 30, lastName: 30, email: 100 };

/** Asks for the lead teacher of each product that the school hasn't had before. */
@Component({
  selector: 'qlv-subscription-teacher-details',
  imports: [MatCheckbox, PersonFieldsComponent, ReactiveFormsModule, SubscriptionPartComponent, TranslatePipe],
  templateUrl: './subscription-teacher-details.component.html',
})
export class SubscriptionTeacherDetailsComponent {
  private readonly subscriptions = inject(SubscriptionService);
  private readonly message = inject(MessageService);
  private readonly dialog = inject(DialogService);
  private readonly life = inject(DestroyRef);
  protected readonly isMerrowin = inject(AppStore).appInfo.id === 'mrw';
  protected readonly firstProduct = nameInEdition(this.isMerrowin);

  readonly productSelection = input.required<ProductsSection>();
  /** Fills the fields when the step opens; later changes of this input are ignored. */
  readonly teachers = input.required<MainTeacherRecord[]>();
  readonly school = input.required<SubscriptionSchool>();
  /** The step's answers after every change, whether they are complete or not. */
  readonly completed = output<MainTeacherRecord[]>();

  /**
   * The signal itself is passed, not its value, because a required input can't be read while the
   * fields are being initialised. This field must also stay above the form, which uses it.
   */
  protected readonly barred = barredEmailsOf(this.school);
  protected readonly form = new FormGroup({
    first: limited(personGroup(this.barred), longest),
    second: limited(personGroup(this.barred), longest),
    differentTeachers: new FormControl(false, { nonNullable: true }),
  });

  private readonly products = computed(() => productsNeedingTeacher(this.productSelection().productSelection));
  protected readonly needsBoth = computed(() => this.products().length > 1);
  protected readonly isDone = computed(() =>
    teachersComplete(this.teachers(), this.productSelection().productSelection),
  );
  protected readonly subtitleKey = computed(() => {
    if (this.needsBoth()) {
      return this.isMerrowin
        ? 'subscriptionTeacherDetails.detailsForMainTeacherForCogwickAndMRW'
        : 'subscriptionTeacherDetails.detailsForMainTeacherForCogwickAndQLVO';
    }
    if (this.products().includes('cogwick')) return 'subscriptionTeacherDetails.detailsForMainTeacherForCogwick';
    return this.isMerrowin
      ? 'subscriptionTeacherDetails.detailsForMainTeacherForMRW'
      : 'subscriptionTeacherDetails.detailsForMainTeacherForQLVO';
  });

  protected readonly continue = action(async () => {
    // Angular builds a new value object whenever the form updates, so comparing this reference
    // later reveals any edit made while the confirmation or the request was pending.
    const typed = this.form.value;
    const teachers = this.buildTeachers(true);
    const emails = teachers.map(({ email }) => email);
    if (!(await firstValueFrom(this.message.confirmEmails({ emails }).afterClosed()))) return;
    const data = await this.subscriptions.checkEmailExistsFull(emails, this.school().id);
    // The answer belongs to the emails that were sent. If the step is gone or the form has changed
    // meanwhile, nothing more is opened or emitted, and the user has to continue again.
    if (this.life.destroyed || typed !== this.form.value) return;
    const choice = data.length ? this.dialog.open(SubscriptionEmailexistsDialogChooseComponent, { data }) : null;
    if (choice && !(await firstValueFrom(choice.afterClosed()))) return;
    // Each teacher gets the ids from all matches, and repeated ids stay: one match with schools 3
    // and 5 and another with school 5 give [3, 5, 5] to both teachers.
    const earlierSchools = data.flatMap(({ orgs }) => orgs.map(({ id }) => id));
    this.completed.emit(teachers.map((teacher) => ({ ...teacher, earlierSchools })));
  });

  constructor() {
    effect(() => {
      // Only the barred emails are tracked. Without untracked, a new list of teachers, such as the
      // parent passing back what was just emitted, would fill the form again while the user types.
      if (this.barred.hasValue()) untracked(() => this.fill());
    });
    this.form.valueChanges.pipe(takeUntilDestroyed()).subscribe(() => this.completed.emit(this.buildTeachers(false)));
  }

  /**
   * A ticked box counts only while both products need a teacher, so a tick left over from an
   * earlier selection adds no second record.
   */
  protected hasTwo(): boolean {
    return this.needsBoth() && this.form.controls.differentTeachers.value;
  }

  private fill(): void {
    const from = (slug: string) => personOf(this.teachers().find(({ productSlug }) => productSlug === slug));
    const [first, second] = [from('qlvo'), from('cogwick')];
    takeUp(this.form, { first, second, differentTeachers: !!(first.email && second.email) }, this.isDone());
  }

  private buildTeachers(completed: boolean): MainTeacherRecord[] {
    const { first, second } = this.form.getRawValue();
    const lead = { ...first, productSlug: 'qlvo', productName: 'Quilvo', completed } as const;
    // A single teacher is filed under 'qlvo' whatever the product, which is where fill looks for
    // the first person. The products really meant are in productSlugs, for example ['cogwick']
    // alone.
    if (!this.hasTwo()) return [{ ...lead, productSlugs: this.products() }];
    return [
      { ...lead, productSlugs: ['qlvo'] },
      { ...second, productSlug: 'cogwick', productName: 'Cogwick', productSlugs: ['cogwick'], completed },
    ];
  }
}
