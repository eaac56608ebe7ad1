/*
 * Leads through the creation of a custom group: proceed moves the step signal on, and in the last
 * step it starts the save. Name and user ids live in signals of the dialog, so they outlast the
 * step whose controls set them. The advice can be switched off for good, and then the dialog
 * starts at the name. Once the group is made, the opener's callback runs before the dialog closes.
 */
import { afterNextRender, Component, computed, ElementRef, inject, Injector, signal } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MAT_DIALOG_DATA, MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { CompetitionsDialogComponent } from '#app/competitions/dialogs/competitions-dialog.component';
import { saveAndClose } from '#app/competitions/dialogs/save-and-close';
import { CompetitionGroupEditComponent } from '#app/competitions/groups/members/competition-group-edit.component';
import { UserService } from '#app/core/domain/users/user.service';
import { CompetitionApi } from '#app/core/net/endpoints/competition/competition.api';
import { AppStore } from '#app/core/state/app.store';
import type { DialogService } from '#app/kit/dialogs/dialog.service';
import { DvButtonComponent } from '#app/kit/dv/buttons/dv-button.component';
import { DvCheckboxComponent } from '#app/kit/dv/inputs/dv-checkbox.component';
import { DvTextInputComponent } from '#app/kit/dv/inputs/dv-text-input.component';
import { TranslateHtmlPipe } from '#app/kit/pipes/translate-html.pipe';
import { despiteLostAnswer } from '#app/kit/state/despite-lost-answer';
import { type GroupDialogData, maxGroupNameLength, openGroupDialog, pickerWidth } from './group-dialogs';

/**
 * The constant gives the steps names at run time, the type of the same name allows just its values
 * 1, 2 and 3.
 */
const GroupCreateStep = { Warning: 1, Name: 2, Participants: 3 } as const;
type GroupCreateStep = (typeof GroupCreateStep)[keyof typeof GroupCreateStep];

/**
 * Keyed by step, so a step that is added needs a title here as well.
 */
const titles = {
  [GroupCreateStep.Warning]: 'competitionGroupsTree.saveTime',
  [GroupCreateStep.Name]: 'competitionGroupsTree.enterName',
  [GroupCreateStep.Participants]: 'competitionGroupsTree.selectGroupMembers',
};

/** Makes a custom group in three steps: some advice, its name, its members. Closes with true once the group exists. */
@Component({
  selector: 'qlv-competition-group-create-dialog',
  imports: [
    CompetitionGroupEditComponent,
    CompetitionsDialogComponent,
    DvButtonComponent,
    DvCheckboxComponent,
    DvTextInputComponent,
    FormsModule,
    TranslateHtmlPipe,
    TranslatePipe,
  ],
  template: `
    <qlv-competitions-dialog [title]="titles[step()] | translate" [actions]="true" [hideCloseBtn]="save.busy()">
      @switch (step()) {
        @case (Step.Warning) {
          <p [innerHTML]="'competition.groupCreateWarning' | translateHtml"></p>
          <p [innerHTML]="'competition.groupCreateWarning2' | translateHtml"></p>
        }
        @case (Step.Name) {
          @let label = 'competition.typeGroupName' | translate;
          <form (ngSubmit)="proceed()">
            <dv-text-input
              name="name"
              autocomplete="off"
              [label]="label"
              [placeholder]="label"
              [maxLength]="maxLength"
              [showHint]="true"
              [sanitize]="true"
              [(ngModel)]="name"
            />
          </form>
        }
        @default {
          <qlv-competition-group-edit (selectionChanged)="userIds.set([...$event])" />
        }
      }
      @if (step() === Step.Warning) {
        <dv-checkbox actions [boldLabel]="'competition.doNotShowAgain' | translate" [(checked)]="hideAdvice" />
      }
      <dv-button
        actions
        [text]="(step() === Step.Name ? 'COMMON.next' : 'competition.createCustomGroup') | translate"
        [disabled]="incomplete()"
        [loading]="save.busy()"
        (onClick)="proceed()"
      />
    </qlv-competitions-dialog>
  `,
  styles: `
    dv-checkbox {
      margin-inline-end: auto;
    }
    p + p {
      margin-block-start: var(--space-3);
    }
  `,
})
export class CompetitionGroupCreateDialogComponent {
  /**
   * Here "this" is the component class itself, so open has to be called on the class and not
   * passed around as a loose function. The dialog starts narrow and is widened when the picker
   * appears.
   */
  static open(dialogs: DialogService, saved: () => Promise<void>): void {
    openGroupDialog(dialogs, this, { data: { saved }, width: '560px', disableClose: true, autoFocus: 'input' });
  }

  private readonly api = inject(CompetitionApi);
  private readonly store = inject(AppStore);
  private readonly users = inject(UserService);
  /**
   * There is no group yet, hence just the callback from the usual dialog data.
   */
  private readonly data = inject<Pick<GroupDialogData, 'saved'>>(MAT_DIALOG_DATA);
  private readonly dialog = inject(MatDialogRef);
  private readonly injector = inject(Injector);
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  /**
   * A template sees only members of its component, so the constants from outside the class are
   * repeated as fields.
   */
  protected readonly Step = GroupCreateStep;
  protected readonly titles = titles;
  protected readonly maxLength = maxGroupNameLength;
  /**
   * Read once at the start. Hiding the advice from within the dialog takes effect the next time it
   * opens.
   */
  protected readonly step = signal<GroupCreateStep>(
    this.store.settings.hideCustomGroupCreateWarning ? GroupCreateStep.Name : GroupCreateStep.Warning,
  );
  protected readonly hideAdvice = signal(false);
  protected readonly name = signal('');
  /**
   * The template stores a copy of what the picker emits. The picker hands out one and the same
   * set, which the signal would take for unchanged, and the button would stay disabled.
   */
  protected readonly userIds = signal<number[]>([]);
  /**
   * Says whether the present step still lacks its input. A name of three blanks is trimmed to
   * nothing and counts as missing; the advice has nothing to fill in, so it never holds the user
   * up.
   */
  protected readonly incomplete = computed(() =>
    this.step() === GroupCreateStep.Name
      ? !this.name().trim()
      : this.step() === GroupCreateStep.Participants && !this.userIds().length,
  );
  protected readonly save = saveAndClose(async () => {
    // Both values are read once, so the lookup below compares with exactly what was sent.
    const [name, userIds] = [this.name().trim(), this.userIds()];
    await despiteLostAnswer<unknown>(
      () => this.api.createCustomGroup({ name, userIds }),
      async () => {
        // Looks for the group among those the service now lists. With the name "7B" and three
        // picked users, a group "7B" with three members matches, one with two doesn't, nor does
        // one whose members are left out of the list.
        const groups = await this.api.getCustomGroups();
        return groups.find((group) => group.name === name && group.users?.length === userIds.length);
      },
    );
    await this.data.saved();
  });

  /**
   * Reached from the button and from Enter in the name form. Enter doesn't pass the disabled
   * button, so the check is made again here.
   */
  protected proceed(): void {
    if (this.incomplete()) return;
    if (this.step() === GroupCreateStep.Warning) {
      // Not awaited: the name step appears at once, whether or not the setting gets saved.
      if (this.hideAdvice()) void this.rememberToHideAdvice();
      this.show(GroupCreateStep.Name, 'input');
    } else if (this.step() === GroupCreateStep.Name) {
      // The picker needs more room than the first two steps.
      this.dialog.updateSize(pickerWidth);
      this.show(GroupCreateStep.Participants, 'button');
    } else {
      void this.save();
    }
  }

  /**
   * The button that was pressed is disabled in the new step, so the keyboard's focus moves to that step's first
   * control.
   */
  private show(step: GroupCreateStep, firstControl: string): void {
    // The step has to be set first. Its controls exist only after the next render, and a query
    // made right now would still find those of the old step.
    this.step.set(step);
    // This runs from an event handler, outside an injection context, so afterNextRender has to be
    // given the injector. If the step has no matching control, the focus stays where it is.
    afterNextRender(() => this.host.querySelector<HTMLElement>(`mat-dialog-content ${firstControl}`)?.focus(), {
      injector: this.injector,
    });
  }

  private async rememberToHideAdvice(): Promise<void> {
    try {
      await this.users.saveGeneralSetting('hideCustomGroupCreateWarning', true);
      // Changed only after the service has accepted it, so a failed request leaves the setting as
      // it was. The settings are replaced by a new object, not altered in place.
      this.store.settings = { ...this.store.settings, hideCustomGroupCreateWarning: true };
    } catch {
      // If this can't be saved, the advice comes again next time.
    }
  }
}
