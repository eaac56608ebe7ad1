/*
 * Lets teachers pick battles from a list and edit, delete or export them. The list is
 * `StudentBattlesComponent`: it gets the chosen period through `filter`, and shares the marked
 * battles through the two-way binding of `selected`. Editing and deleting both end in `changed`,
 * which empties the selection and makes the list load again. The battles themselves stay in the
 * list, and the export reads them from there.
 */
import { Component, inject, input, linkedSignal, signal, viewChild } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DateFactory } from '#app/core/display/date-factory';
import { ConfirmationService } from '#app/core/domain/confirmation.service';
import { CsvExport } from '#app/core/platform/csv-export';
import { DialogService } from '#app/kit/dialogs/dialog.service';
import { DvButtonComponent } from '#app/kit/dv/buttons/dv-button.component';
import { ChoiceComponent } from '#app/kit/dv/chips/choice.component';
import { DvIconButtonComponent } from '#app/kit/dv/icons/dv-icon-button.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { DvTooltipDirective } from '#app/kit/dv/dv-tooltip.directive';
import { action } from '#app/kit/state/action';
import { asBattleRecord, type BandBattle, type BattleStatus } from './band-battle';
import { BattleEditComponent } from './battle-edit.component';
import { BattlesApi } from './battles.api';
import { StudentBattlesComponent } from './student-battles.component';

/**
 * The headings are matched by position, so their order must be that of the fields in
 * `downloadCsv`.
 */
const csvHeaders = ['Home', 'Away', 'Home Score', 'Away Score', 'Start', 'End'];

/** The panel in which teachers look after band battles. No screen shows it yet. */
@Component({
  selector: 'qlv-manage-battles',
  imports: [
    ChoiceComponent,
    DvButtonComponent,
    DvIconButtonComponent,
    DvIconComponent,
    DvTooltipDirective,
    StudentBattlesComponent,
    TranslatePipe,
  ],
  template: `
    <div class="cluster">
      <button type="button" class="title cluster" [attr.aria-expanded]="open()" (click)="open.set(!open())">
        <dv-icon svgIcon="battle-guitars" />
        {{ 'manageBattles.battles' | translate }}
      </button>
      @if (editMode() && selected().length === 1) {
        <dv-button variant="secondary" [text]="'manageBattles.editBattle' | translate" (onClick)="edit()">
          <dv-icon leftIcon svgIcon="mode_edit" />
        </dv-button>
      }
      @if (editMode() && selected().length) {
        <dv-button variant="secondary" [text]="'manageBattles.delete' | translate" (onClick)="delete()">
          <dv-icon leftIcon svgIcon="delete" />
        </dv-button>
      }
      @for (entry of filters; track entry.value) {
        <button type="button" [qlvChoice]="filter() === entry.value" (click)="filter.set(entry.value)">
          {{ entry.label | translate }}
        </button>
      }
      @let csv = 'manageBattles.csv' | translate;
      <dv-icon-button svgIcon="csv" [ariaLabel]="csv" [dvTooltip]="csv" (onClick)="downloadCsv()" />
    </div>
    <div class="list" [hidden]="!open()" [style.max-block-size]="'calc(' + height() + ' * var(--dvh))'">
      <qlv-student-battles [dashboard]="true" [editMode]="editMode()" [tab]="filter()" [(selected)]="selected" />
    </div>
  `,
  styles: `
    .title {
      flex: 1;
      min-block-size: var(--touch);
      border: 0;
      background: none;
      color: inherit;
      font: 700 var(--text-lg) var(--font-text);
      cursor: pointer;
    }
    .list {
      overflow-y: auto;
    }
  `,
  host: { class: 'paper stack' },
})
export class ManageBattlesComponent {
  private readonly battlesApi = inject(BattlesApi);
  private readonly confirmation = inject(ConfirmationService);
  private readonly csv = inject(CsvExport);
  private readonly dialogs = inject(DialogService);

  /** In spite of its name, the panel is open while this is true. */
  readonly collapsed = input(true);
  /** The greatest height of the list, in per cent of the window's height. */
  readonly height = input<number>();
  /**
   * Without it the buttons for editing and deleting aren't shown, even if battles are selected.
   */
  readonly editMode = input(false);

  /**
   * Required, so reading it throws if the list isn't there. The template hides a closed list
   * rather than removing it, which lets the export work while the panel is closed.
   */
  private readonly list = viewChild.required(StudentBattlesComponent);
  /**
   * Follows the input when that changes, and the title button can flip it in between.
   */
  protected readonly open = linkedSignal(() => this.collapsed());
  protected readonly filters = [
    { value: 'past', label: 'manageBattles.past' },
    { value: 'present', label: 'manageBattles.present' },
    { value: 'future', label: 'manageBattles.future' },
  ] as const;
  protected readonly filter = signal<BattleStatus>('present');
  /**
   * Linked to the period, so that changing it empties the selection. Otherwise battles that are no
   * longer on view could still be deleted.
   */
  protected readonly selected = linkedSignal<BattleStatus, readonly BandBattle[]>({
    source: this.filter,
    computation: () => [],
  });

  protected readonly delete = action(async () => {
    // Taken before the question, so the battles that are deleted are the ones that were counted in
    // it.
    const battles = this.selected();
    const sure = await this.confirmation.ask({
      title: { key: 'manageBattles.delete' },
      message: { key: 'manageBattles.deleteQuestion', params: { count: battles.length } },
      action: { key: 'manageBattles.delete' },
      warnAction: true,
    });
    if (!sure) return;
    // The requests run side by side. `changed` follows once all of them have succeeded, so if one
    // fails, the selection stays and the list isn't loaded again.
    await Promise.all(battles.map(({ id }) => this.battlesApi.delete(id)));
    this.changed();
  });

  /** The file has columns for two groups, "home" and "away": these are the two with the best scores. */
  protected readonly downloadCsv = action(() => {
    // Battles keep their times in seconds, whereas the factory is given milliseconds here.
    const time = (seconds: number) => DateFactory.new(seconds * 1000).format('YYYY-MM-DD HH:mm');
    // Takes the battles that the list holds for the chosen period, whether or not they are
    // selected. The first two groups of each fill the columns, which relies on the groups being
    // sorted already. A battle with fewer groups leaves its cells undefined.
    const rows = this.list()
      .battles()
      .map(({ groupResults: [home, away], start, end }) => ({
        band1Name: home?.band_name,
        band2Name: away?.band_name,
        homeTotal: home?.total,
        awayTotal: away?.total,
        date_issued: time(start),
        date_ended: time(end),
      }));
    // No list of fields is given here, so the fields go out in the order in which the rows above
    // name them.
    return this.csv.downloadCsv(rows, 'Battles.csv', undefined, csvHeaders);
  });

  /**
   * Needs a selected battle. The template offers the button just when there is exactly one.
   */
  protected edit(): void {
    const dialog = this.dialogs.open(BattleEditComponent, { data: asBattleRecord(this.selected()[0]), width: '720px' });
    // Saving closes the dialog with true, and that value arrives in `afterClosed` below. Closing
    // it without a result doesn't reload the list.
    dialog.componentInstance.formSubmitted.subscribe(() => dialog.close(true));
    dialog.afterClosed().subscribe((changed) => changed && this.changed());
  }

  private changed(): void {
    // The selection holds records from before the change, and a deleted battle would still be
    // among them.
    this.selected.set([]);
    this.list().reload();
  }
}
