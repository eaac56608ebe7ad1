/*
 * Holds the form for one event and runs the requests around it: saving, opening or closing,
 * copying, deleting and making its web page. An EventEditor, built once in ngOnInit, keeps the
 * form's state, and the imported sections work on an editor handed to them. Requests that create
 * something go through despiteLostAnswer together with a second function that says how to find the
 * result if the answer is lost. After a change on the server the component doesn't alter its own
 * record; it emits saved or deleted and leaves the new list to the host.
 */
import { Clipboard } from '@angular/cdk/clipboard';
import { CdkTextareaAutosize } from '@angular/cdk/text-field';
import { Component, computed, inject, input, type OnInit, output, signal } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MatButtonToggleModule } from '@angular/material/button-toggle';
import { MatCheckbox } from '@angular/material/checkbox';
import { MatExpansionModule } from '@angular/material/expansion';
import { MatInputModule } from '@angular/material/input';
import { MatMenuModule } from '@angular/material/menu';
import { MatTooltip } from '@angular/material/tooltip';
import { ConfirmationService, type Question } from '#app/core/domain/confirmation.service';
import { answerOf } from '#app/core/net/clients/answer-of';
import { TimeApi } from '#app/core/net/endpoints/time.api';
import { ViruState } from '#app/core/net/endpoints/tournament/viru-records';
import { ViruApi } from '#app/core/net/endpoints/tournament/viru.api';
import { LoadingComponent } from '#app/kit/cards/loading.component';
import { DialogService } from '#app/kit/dialogs/dialog.service';
import { MessageService } from '#app/kit/dialogs/message.service';
import { DvIconButtonComponent } from '#app/kit/dv/icons/dv-icon-button.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { ReasonDirective } from '#app/kit/presses/reason.directive';
import { action } from '#app/kit/state/action';
import { despiteLostAnswer } from '#app/kit/state/despite-lost-answer';
import { guardUnsaved } from '#app/kit/state/unsaved-changes';
import { environment } from '#env';
import { ViruBuilderOrgStatusesComponent } from '#app/events/builder/dialogs/viru-builder-org-statuses.component';
import { openWhenKnown } from '#app/events/builder/open-when-known';
import { DatesSectionComponent } from '#app/events/builder/sections/dates-section.component';
import { EmailsSectionComponent } from '#app/events/builder/sections/emails-section.component';
import { FilesSectionComponent } from '#app/events/builder/sections/files-section.component';
import { LetterSectionComponent } from '#app/events/builder/sections/letter-section.component';
import { LocationsSectionComponent } from '#app/events/builder/sections/locations-section.component';
import { RestrictionsSectionComponent } from '#app/events/builder/sections/restrictions-section.component';
import { ThemingSectionComponent } from '#app/events/builder/sections/theming-section.component';
import { EventEditor } from './event-editor';
import { defaultPriceLine } from './event-files';
import type { BuilderEvent, EventToSave } from './event-form';

/**
 * Asked when the new state is Open. The backslashes at the line ends keep line breaks out of the
 * HTML list, while the blank lines above it stay part of the message.
 */
const releaseQuestion: Question = {
  title: 'Confirm release',
  message: `You are about to open and release this competition.

Organisations will immediately be able to see the competition in their tournaments page.

This will also start the Cron job inviting sending out email invites to organisations.

Have you checked:<ol>\
<li>Organisation statuses and that the organisations are those you expect to see?</li>\
<li>Sent a test email for both expired and non-expired orgs?</li>\
<li>Set your computers timezone to the timezone of this competition and checked dates are correct?</li>\
</ol>Press yes to continue to open.`,
};
/**
 * Asked for every target state other than Open.
 */
const closureQuestion: Question = {
  title: 'Confirm closure',
  message: 'You are about to close this competition.\n\nAre you sure?',
};
const deleteQuestion: Question = {
  title: 'Confirm delete',
  message: `Are you sure you want to delete this competition?
For now, only the viru and viru_group records are deleted, not any of the schools or competitors.`,
  warnAction: true,
};

/** Finds a new event that was saved although the answer was lost. */
const isMadeOf = (made: BuilderEvent, { name, slug, start, end }: EventToSave) =>
  made.name === name && made.slug === slug && made.start === start && made.end === end;

/** The form for one event. It saves the event, and opens or closes it for schools. */
@Component({
  selector: 'viru-builder-form',
  imports: [
    CdkTextareaAutosize,
    DatesSectionComponent,
    DvIconButtonComponent,
    DvIconComponent,
    EmailsSectionComponent,
    FilesSectionComponent,
    LetterSectionComponent,
    LoadingComponent,
    LocationsSectionComponent,
    MatButton,
    MatButtonToggleModule,
    MatCheckbox,
    MatExpansionModule,
    MatInputModule,
    MatMenuModule,
    MatTooltip,
    ReasonDirective,
    ReactiveFormsModule,
    RestrictionsSectionComponent,
    ThemingSectionComponent,
  ],
  templateUrl: './viru-builder-form.component.html',
  styles: `
    .end {
      display: flex;
      margin-inline-start: auto;
    }
  `,
})
export class ViruBuilderFormComponent implements OnInit {
  private readonly api = inject(ViruApi);
  private readonly clipboard = inject(Clipboard);
  private readonly confirmation = inject(ConfirmationService);
  private readonly dialog = inject(DialogService);
  private readonly message = inject(MessageService);
  private readonly timeApi = inject(TimeApi);

  /**
   * The event. The form is filled from its first record; later records only bring the address of the event's web page.
   */
  readonly viru = input.required<BuilderEvent>();

  /** Asks for a new list of events. After a new event is saved for the first time, the host must remove this form. */
  readonly saved = output<void>();
  /**
   * Also emitted for an event without an id, where there was nothing to delete on the server.
   */
  readonly deleted = output<void>();

  /**
   * A template reaches only members of its class, so imported constants need a field like this
   * one.
   */
  protected readonly states = ViruState;
  protected readonly defaultPriceLine = defaultPriceLine;
  protected readonly prizeControls = ['prize1Text', 'prize2Text', 'prize3Text'];
  /**
   * Set in ngOnInit, because a required input can't be read in the constructor yet. Whatever needs
   * the editor earlier has to read it lazily, as the computed signals and the callback for
   * guardUnsaved do.
   */
  protected editor!: EventEditor;

  /**
   * True until the first loadChoices has ended, with or without answers. Nothing sets it back, so
   * a later call doesn't bring the loading state back.
   */
  private readonly isInitializing = signal(true);
  /**
   * A running save doesn't count here; the sections follow the editor's saving() for that.
   */
  protected readonly loading = computed(
    () => this.isInitializing() || this.duplicateViru.busy() || this.buildOrUpdateWpPage.busy() || this.remove.busy(),
  );
  /**
   * Names the choices that haven't arrived. Each one that is there turns into false and is
   * filtered out: with time zones loaded and the other two absent, the result is "locations, email
   * settings".
   */
  protected readonly missing = computed(() => {
    const { zones, lists, emailSettings } = this.editor.choices();
    const names = [!zones && 'time zones', !lists && 'locations', !emailSettings && 'email settings'];
    return names.filter(Boolean).join(', ');
  });
  /**
   * Tests the same brochureId as buildOrUpdateWpPage, so the label and the request that follows
   * agree.
   */
  protected readonly pageLabel = computed(() => (this.viru().brochureId ? 'Update Webpage' : 'Create New Webpage'));
  /**
   * Goes by the state of the stored record, not by a state that is only being asked for.
   */
  protected readonly nameTooltip = computed(() =>
    this.editor.stored().state === ViruState.Dev ? '' : 'Cannot change name once the competition has opened',
  );
  /**
   * The slug typed into the form wins over the one in the record, so the two links built from it
   * follow the field while it is edited. " spring cup " is trimmed and encoded to "spring%20cup".
   * Without any slug, && passes the empty slug on as the url, so no address with a missing end is
   * built. The brochure's address comes from the record alone.
   */
  protected readonly addresses = computed(() => {
    const slug = encodeURIComponent(this.editor.value().slug.trim() || this.viru().slug || '');
    return [
      { label: 'Brochure', url: this.viru().brochureUrl },
      { label: 'Play page', url: slug && `${location.origin}/qlvo/online/tournaments?t=${slug}` },
      { label: 'Leaderboard', url: slug && `${location.origin}/t/${slug}` },
    ];
  });

  /** Loads what the form offers to choose from, if it isn't there yet. The form also works without. */
  protected readonly loadChoices = action(async () => {
    // Choices that are already there are passed through, so a repeated call requests only what is
    // still missing.
    const known = this.editor.choices();
    // Turns a failed request into undefined. A single rejection would make Promise.all reject as a
    // whole, and the answers that did arrive would be lost with it.
    const without = () => undefined;
    const [zones, lists, emailSettings] = await Promise.all([
      known.zones ?? this.timeApi.timezones().catch(without),
      known.lists ?? answerOf(this.api.regionsAndCountries()).catch(without),
      known.emailSettings ?? answerOf(this.api.emailSettings()).catch(without),
    ]);
    // Comes before the flag is cleared, so loading() can't turn false while the editor still lacks
    // choices that have arrived.
    this.editor.offer({ zones, lists, emailSettings });
    this.isInitializing.set(false);
  });

  /**
   * Used by submit without a state and by changeState with the new one. If the editor's save
   * rejects, neither the message nor the saved event follows.
   */
  private readonly save = action(
    async (state?: ViruState) => {
      const { id } = this.viru();
      // Finds this event's present record in a fresh list. It is passed on below only if there is
      // an id to look for.
      const latestOf = () => this.found((event) => event.id === id);
      // The search after a lost answer can succeed only for a new event. With an id, !id is false
      // for every record and found gives undefined. That matters because an edited event may have
      // had the same name, slug, start and end before the edit, so a match would not prove that it
      // was saved.
      const send = (event: EventToSave) =>
        despiteLostAnswer<unknown>(
          () => answerOf(this.api.customViruEdit(event)),
          () => this.found((made) => !id && isMadeOf(made, event)),
        );
      // Spreading an undefined id adds nothing, so a new event goes without the latestOf option.
      await this.editor.save(send, { state, ...(id && { latestOf }) });
      this.message.success('Saved Competition');
      this.saved.emit();
    },
    { failureKey: 'viruBuilder.notSaved' },
  );

  /**
   * Needs a stored event. Only the id is sent, so unsaved edits in the form don't travel with the
   * request. finally emits saved after a failure too, because the copy may exist all the same, and
   * then passes the rejection on, which skips the message.
   */
  protected readonly duplicateViru = action(async () => {
    // If the answer is lost, nobody knows the copy's name, so it can't be looked for: the new list shows whether it is
    // there.
    await despiteLostAnswer<unknown>(
      () => answerOf(this.api.duplicateViru(this.viru().id!)),
      () => Promise.reject(new Error('Copies have no mark')),
    ).finally(() => this.saved.emit());
    this.message.success('The copy is in the Draft tab');
  });

  /** Has the marketing site make the event's page there, or renew it, and opens it in that site's editor. */
  protected readonly buildOrUpdateWpPage = action(async () => {
    // An event with a brochureId has its page rebuilt. One without goes through buildPage, which
    // can also find the page after a lost answer.
    const { id, brochureId } = this.viru();
    // A local function, not the field of the same name. It gives the address of the page's editor;
    // a page with id 7 leads to the query "post=7&action=elementor".
    const editor = async () => {
      const page = await (brochureId ? this.api.rebuildWpPage(id!) : this.buildPage(id!));
      const query = new URLSearchParams({ post: String(page.id), action: 'elementor' });
      return `${environment.marketingSite}/wp-admin/post.php?${query}`;
    };
    // Nothing may be awaited before this call. editor() runs up to its first await and returns a
    // promise, so openWhenKnown can open the tab right away, before the browser would block it. If
    // the request fails, the tab closes and the rejection skips the event below.
    await openWhenKnown(editor());
    this.saved.emit();
  });

  /**
   * An event without an id is unknown to the server, so only the host is told. A failed request
   * leaves deleted unsent.
   */
  private readonly remove = action(async () => {
    const { id } = this.viru();
    if (id) await answerOf(this.api.customCompetitionDelete(id));
    this.deleted.emit();
  });

  constructor() {
    // The editor doesn't exist yet, hence the callback. save and remove can be passed directly,
    // since field initialisers run before the constructor's body.
    guardUnsaved(() => this.editor.isChanged(), this.save, this.remove);
  }

  ngOnInit(): void {
    // Must come before loadChoices, which reads the editor's choices at once. A later record in
    // viru doesn't replace this editor, so edits in the form survive a new list.
    this.editor = new EventEditor(this.viru(), (location) => this.api.getCustomLocationCount(location));
    void this.loadChoices();
  }

  protected async submit(): Promise<void> {
    // An invalid form stops here and nothing is sent.
    if (this.editor.valid()) await this.save();
  }

  protected async changeState(state: ViruState): Promise<void> {
    // Refusing the question leaves everything as it is. Otherwise the state goes out through the
    // same save as the form.
    if (await this.confirmation.ask(state === ViruState.Open ? releaseQuestion : closureQuestion))
      await this.save(state);
  }

  protected async deleteViru(): Promise<void> {
    if (await this.confirmation.ask(deleteQuestion)) await this.remove();
  }

  protected statusOfOrgs(): void {
    this.dialog.open(ViruBuilderOrgStatusesComponent, { data: this.viru(), width: '720px' });
  }

  protected urlSelected(address: string): void {
    // copy returns false if the browser refuses, and then success isn't claimed.
    if (this.clipboard.copy(address)) this.message.success('Address copied');
  }

  /**
   * Requests the list anew on each call, since the record in viru may be older than the change
   * being looked for. Gives the first match, or undefined without one, and rejects if the request
   * fails.
   */
  private async found(isIt: (event: BuilderEvent) => boolean): Promise<BuilderEvent | undefined> {
    return (await answerOf(this.api.customBotws())).find(isIt);
  }

  private buildPage(viruId: number): Promise<{ id: number }> {
    return despiteLostAnswer(
      () => this.api.buildWpPage(viruId),
      async () => {
        // The page's id is kept in the event's record as brochureId. A record with brochureId 42
        // gives { id: 42 }, the same shape as the direct answer; without one the result is
        // undefined, as no page can be shown to exist.
        const id = (await this.found((event) => event.id === viruId))?.brochureId;
        return id ? { id } : undefined;
      },
    );
  }
}
