import { Component, DestroyRef, inject, input, type OnInit, output, signal } from '@angular/core';
import { CompetitionDraftService } from '#app/competitions/writing/competition-draft.service';
import type {
  Competition,
  CompetitionGroup,
  CompetitionPayload,
} from '#app/core/net/endpoints/competition/competition-records';
import { AppStore } from '#app/core/state/app.store';
import { BuilderDialogsService } from './builder-dialogs.service';
import { type CompetitionForm, competitionForm, getRestrictionDefaults } from './competition-form';
import { TimepickerService } from './dates/timepicker.service';
import { CompetitionEditComponent } from './edit/competition-edit.component';
import { CompetitionStepperComponent } from './stepper/competition-stepper.component';

/** The teacher's form for one battle: five steps for a new one, one page for one that exists. */
@Component({
  selector: 'qlv-competition-builder',
  imports: [CompetitionEditComponent, CompetitionStepperComponent],
  template: `
    @if (opened(); as opened) {
      @if (competition(); as battle) {
        <qlv-competition-edit
          [form]="opened.form"
          [competition]="battle"
          [groups]="groups()"
          (formSubmitted)="formSubmitted.emit($event)"
        />
      } @else {
        <qlv-competition-stepper
          [form]="opened.form"
          [competition]="opened.record"
          (created)="formSubmitted.emit($event)"
        />
      }
    }
  `,
  styles: `
    :host {
      display: block;
    }
  `,
})
export class CompetitionBuilderComponent implements OnInit {
  private readonly store = inject(AppStore);
  private readonly timepicker = inject(TimepickerService);
  private readonly competitionDraftService = inject(CompetitionDraftService);
  private readonly dialogs = inject(BuilderDialogsService);
  private readonly destroyRef = inject(DestroyRef);

  /**
   * The battle to edit. Without one, the form makes a new battle. A later record of it changes only what the teacher has
   * left as it was.
   */
  readonly competition = input<Competition | null>();
  /** The battle's sides, if the host has loaded them apart from the battle. */
  readonly groups = input<CompetitionGroup[]>();

  /** Tells that the form is there. No host listens to this yet. */
  readonly finishedLoading = output<void>();
  /**
   * Tells the new battle, or what was saved of a recurring one. After a change of the series itself it tells nothing.
   */
  readonly formSubmitted = output<CompetitionPayload | undefined>();

  protected readonly opened = signal<{ record: CompetitionPayload; form: CompetitionForm } | null>(null);

  ngOnInit(): void {
    const battle = this.competition();
    if (battle) this.open({ ...battle, groups: this.groups() ?? battle.groups });
    else void this.checkDraft().then((draft) => this.open(draft ?? getRestrictionDefaults()));
  }

  private open(record: CompetitionPayload): void {
    if (this.destroyRef.destroyed) return;
    this.opened.set({ record, form: competitionForm(record, Number(this.store.org?.id), this.timepicker) });
    this.finishedLoading.emit();
  }

  private async checkDraft(): Promise<CompetitionPayload | null> {
    const draft = await this.competitionDraftService.getDraft();
    if (!draft || this.destroyRef.destroyed) return null;
    // Only an answer gives the draft up.
    if ((await this.dialogs.continueDraft(draft.name)) !== false) return draft;
    await this.competitionDraftService.discardDraft();
    return null;
  }
}
