/*
 * Lists the pupils whose gender a battle of boys against girls still needs, and saves each choice
 * by itself. The list is derived from the inputs, the store's years and the ids saved so far, so
 * it shrinks as pupils are done. A choice is first written into the pupil's own record and then
 * sent. Success takes the pupil out of the parent's array and tells the parent; failure keeps the
 * row, with a message and a link that sends the choice again.
 */
import { Component, computed, inject, input, output, signal } from '@angular/core';
import { TranslatePipe, TranslateService } from '@ngx-translate/core';
import { genderKinds } from '#app/competitions/builder/groups/battle-sides';
import { isRefusal, serverText } from '#app/core/net/clients/server-text';
import { UserApi } from '#app/core/net/endpoints/account/user.api';
import {
  BattleType,
  type CompetitionGroup,
  type UngenderedUser,
} from '#app/core/net/endpoints/competition/competition-records';
import { AppStore } from '#app/core/state/app.store';
import { DvLinkComponent } from '#app/kit/dv/buttons/dv-link.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { DvRadioGroupComponent } from '#app/kit/dv/inputs/dv-radio-group.component';
import { injectTellIfLeft } from '#app/kit/state/tell-if-left';

/**
 * The limit is applied after saved pupils are left out: of 25 pupils 20 are shown, and with each
 * one saved the next moves up.
 */
const maxShown = 20;

/** Picks the pupils who are on a side of a battle of boys against girls. In other types of battle there are none. */
export function ungenderedOn(
  users: readonly UngenderedUser[],
  sides: readonly CompetitionGroup[],
  type: number,
  years: AppStore['years'],
): UngenderedUser[] {
  // The type must be a number here, as a text such as "5" is never found by `includes`.
  if (!genderKinds.includes(type)) return [];
  // A missing `bandId` must not count as a class: Number(null) is 0 on both sides, so without the
  // first check a side without a class would take in every pupil whose `bandId` is null. A side
  // names its year by `db_val` and a pupil by `value`, so the store's years link the two.
  const isOn = (user: UngenderedUser, { bandId, yeargroup }: CompetitionGroup) =>
    type === BattleType.GENDERWHOLESCHOOL ||
    (!!bandId && Number(bandId) === Number(user.bandId)) ||
    years.some(({ db_val, value }) => db_val === yeargroup && value === user.yeargroup);
  // Without sides nobody is picked, even for the whole school, as `some` is false for an empty
  // list.
  return users.filter((user) => sides.some((side) => isOn(user, side)));
}

/** Asks for the gender of the pupils who need one for a battle of boys against girls. Each choice is saved at once. */
@Component({
  selector: 'qlv-competition-ungendered-users',
  imports: [DvIconComponent, DvLinkComponent, DvRadioGroupComponent, TranslatePipe],
  template: `
    @if (shown().length) {
      @let male = 'COMMON.male' | translate;
      @let female = 'COMMON.female' | translate;
      <div class="ungendered-list">
        <p class="warning">
          <dv-icon svgIcon="exclamation-mark-red" />
          {{ 'competition.ungenderedWarning' | translate }}
        </p>
        <div class="line" aria-hidden="true">
          <span class="name"></span>
          <span class="choices">
            <strong>{{ male }}</strong>
            <strong>{{ female }}</strong>
          </span>
        </div>
        @for (user of shown(); track user.id) {
          @let name = user.firstName + ' ' + user.lastName;
          <div class="line" [attr.data-pupil]="user.id">
            <span class="name">
              {{ name }}
              @if (unsaved()[user.id]; as choice) {
                <span class="text-danger" role="alert">{{ choice.text }} </span>
                <dv-link
                  display="inline"
                  [text]="'COMMON.tryAgain' | translate"
                  (onClick)="choose(user, choice.gender)"
                />
              }
            </span>
            <dv-radio-group
              class="choices"
              customSpacing="justify-around"
              [ariaLabel]="name"
              [options]="[
                { value: 'm', label: '', ariaLabel: male },
                { value: 'f', label: '', ariaLabel: female },
              ]"
              [value]="user.gender"
              (valueChange)="choose(user, $event)"
            />
          </div>
        }
      </div>
    }
  `,
  styles: `
    .ungendered-list {
      max-inline-size: 560px;
      padding-block: var(--space-4);
    }
    .warning,
    .line {
      display: flex;
      align-items: center;
      gap: var(--space-2);
    }
    .line {
      padding-block: var(--space-1);
      border-block-end: 1px solid var(--line);
    }
    dv-icon,
    .choices {
      flex: none;
    }
    .name {
      flex: 1;
    }
    .choices {
      inline-size: 8.5rem;
    }
    span.choices {
      display: grid;
      grid-template-columns: 1fr 1fr;
      text-align: center;
    }
  `,
})
export class UngenderedUsersComponent {
  private readonly api = inject(UserApi);
  private readonly store = inject(AppStore);
  private readonly tellIfLeft = injectTellIfLeft();
  private readonly translate = inject(TranslateService);

  /** The number, or the same as a text. */
  readonly battleType = input<BattleType | string | null>();
  /** The pupils without a gender. Whoever gets one is taken out of this very list. */
  readonly users = input<UngenderedUser[] | null>();
  readonly groups = input<readonly CompetitionGroup[] | null>();

  /** Tells that a gender was saved and `users` has become shorter. */
  readonly selectionChange = output<void>();

  /**
   * Ids of the pupils saved here. Changing the parent's array in place doesn't notify the `users`
   * input, so this signal is what makes `shown` compute again.
   */
  private readonly saved = signal<readonly number[]>([]);
  /** Choices that could not be saved, with what is said of that, by the pupil's id. */
  protected readonly unsaved = signal<Record<number, { gender: string; text: string } | undefined>>({});

  protected readonly shown = computed(() => {
    const saved = this.saved();
    const left = (this.users() ?? []).filter(({ id }) => !saved.includes(id));
    // Without a battle type the number is NaN, which is no kind of battle, so the list stays
    // empty.
    const pupils = ungenderedOn(left, this.groups() ?? [], Number(this.battleType()), this.store.years);
    // The template tracks rows by id, so each id may come only once. Records with the ids 5, 8, 5
    // give two rows, 5 and 8, and the row of 5 holds the later record. Cutting comes last, so that
    // duplicates don't use up places.
    return [...new Map(pupils.map((user) => [user.id, user])).values()].slice(0, maxShown);
  });

  /**
   * Serves the radio buttons and the link to try again. Calls for one pupil may overlap, and
   * `user.gender` then holds the latest choice, against which each call checks its own after the
   * wait.
   */
  protected async choose(user: UngenderedUser, gender: string | null | undefined): Promise<void> {
    if (!gender) return;
    const { id } = user;
    // This has to happen before the request, or an earlier call that is still waiting couldn't see
    // that the choice has changed.
    user.gender = gender;
    this.unsaved.update((choices) => ({ ...choices, [id]: undefined }));
    try {
      await this.api.updateUserGender(id, gender);
    } catch (failure) {
      // False if the failure is no refusal; `filter(Boolean)` then drops it, and only the general
      // sentence is shown.
      const reason = isRefusal(failure) && serverText(failure);
      const text = [this.translate.instant('competitionGroupsTree.notSaved'), reason].filter(Boolean).join(' ');
      // Keeps the latest choice, not the one that failed, so that trying again doesn't bring back
      // an older one.
      this.unsaved.update((choices) => ({ ...choices, [id]: { gender: user.gender ?? gender, text } }));
      this.tellIfLeft(failure, `${user.firstName} ${user.lastName}: ${text}`);
      return;
    }
    // The teacher may have corrected the choice meanwhile; only the last one takes the pupil off the list.
    if (user.gender !== gender || this.saved().includes(id)) return;
    const users = this.users() ?? [];
    // Empties and refills the same array, because the parent holds it too. All records with this
    // id go, duplicates included.
    users.splice(0, users.length, ...users.filter((other) => other.id !== id));
    // After the choices m, f, m two calls match the last one. The id noted here stops the second
    // of them, so `selectionChange` is emitted once for the pupil.
    this.saved.update((ids) => [...ids, id]);
    this.selectionChange.emit();
  }
}
