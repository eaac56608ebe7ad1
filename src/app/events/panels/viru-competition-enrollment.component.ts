/*
 * Loads the school's classes with their enrolment and lets the user switch them one by one or all
 * together. The resource `classes` is the one source of the list: `known` reads it, `rows` sorts
 * it for display, and the saving methods write their changes back into it. A single switch is
 * shown at once and taken back if saving fails, whereas `enrollAll` waits for the service before
 * it touches the list.
 */
import { Component, computed, inject, input, resource, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { MatSortModule, type Sort } from '@angular/material/sort';
import { MatTableModule } from '@angular/material/table';
import { TranslatePipe } from '@ngx-translate/core';
import { firstValueFrom, timer } from 'rxjs';
import type { ViruListEntry } from '#app/core/net/endpoints/tournament/viru-records';
import { Viru2Api } from '#app/core/net/endpoints/tournament/viru2.api';
import { AdminService } from '#app/core/platform/admin.service';
import { injectActor } from '#app/events/groups/actor';
import { TableComponent } from '#app/kit/tables/table.component';
import { TranslateHtmlPipe } from '#app/kit/pipes/translate-html.pipe';
import { action } from '#app/kit/state/action';
import { Loaded } from '#app/kit/state/loaded.component';
import { reloadAfterChange } from '#app/kit/state/reload-after-change';
import { injectTellIfLeft } from '#app/kit/state/tell-if-left';
import { steadyRows } from '#app/tournaments/enrolment/steady-rows';

interface ClassRow {
  id: number;
  name: string;
  enabled: boolean;
  /**
   * True from the moment a class is switched until its call has succeeded or failed. Each row has
   * its own flag, because several can be under way together.
   */
  saving?: boolean;
}

const SECOND_TRY_MS = 1000;

/** Chooses which of the school's classes take part in a tournament. */
@Component({
  selector: 'qlv-viru-competition-enrollment',
  imports: [
    Loaded,
    MatButton,
    MatSlideToggle,
    MatSortModule,
    MatTableModule,
    TableComponent,
    TranslateHtmlPipe,
    TranslatePipe,
  ],
  templateUrl: './viru-competition-enrollment.component.html',
  styles: `
    .mat-column-enabled {
      inline-size: 75px;
    }
    /* A disabled switch still has to show that the class takes part. */
    .enrolled {
      --mat-slide-toggle-disabled-track-opacity: 1;
      --mat-slide-toggle-disabled-selected-track-color: var(--mat-sys-primary);
    }
  `,
})
export class ViruCompetitionEnrollmentComponent {
  private readonly actor = injectActor();
  private readonly api = inject(Viru2Api);
  private readonly tellIfLeft = injectTellIfLeft();

  readonly viru = input.required<ViruListEntry>();

  /**
   * A computed id shields the resource from new tournament records: the classes are loaded again
   * when the id differs, not when the same tournament arrives as another object.
   */
  private readonly viruId = computed(() => this.viru().id);
  protected readonly adminOverride = inject(AdminService).enabled;
  protected readonly isOpen = computed(() => this.viru().status === 'future');
  protected readonly columns = ['enabled', 'name'];
  protected readonly sort = signal<Sort>({ active: '', direction: '' });
  /** The name of the class whose last change could not be saved. */
  protected readonly notSaved = signal('');

  protected readonly classes = resource({ params: this.viruId, loader: ({ params }) => this.initViruOrg(params) });
  /**
   * Gives an empty list while there is no value, because reading the value of a failed resource
   * throws.
   */
  private readonly known = computed(() => (this.classes.hasValue() ? this.classes.value() : []));
  protected readonly rows = steadyRows(this.known, this.classes.isLoading, (rows) => {
    // The names are compared with numbers in mind, so "Class 2" comes before "Class 10". By
    // `enabled`, ascending order puts the classes that don't take part first, as false counts as 0
    // and true as 1.
    const { active, direction } = this.sort();
    const compare = (one: ClassRow, other: ClassRow) =>
      active === 'name'
        ? one.name.localeCompare(other.name, undefined, { numeric: true })
        : Number(one.enabled) - Number(other.enabled);
    // An empty direction leaves the order of the loaded list. `toSorted` makes a copy, so the
    // resource's own array is never reordered.
    return direction ? rows.toSorted((one, other) => compare(one, other) * (direction === 'asc' ? 1 : -1)) : rows;
  });

  protected readonly enrollAll = action(async (enrolled: boolean) => {
    this.notSaved.set('');
    // The list changes after this call has succeeded, so a rejection leaves the rows as they were.
    // The rows are read after the wait and thus include what changed meanwhile.
    await this.api.setAllEnrollments(this.viruId(), this.actor.orgId, enrolled);
    this.classes.set(this.known().map((row) => ({ ...row, enabled: enrolled })));
    reloadAfterChange(this.classes);
  });

  /**
   * The id stays the same when `change` or `enrollAll` replaces a row with a new object, so the
   * row can still be recognised.
   */
  protected readonly byId = (_: number, { id }: ClassRow) => id;

  /** Saves the change of one class. Others can be changed at the same time. */
  protected async setBandEnrollment({ id, name }: ClassRow, toggle: MatSlideToggle): Promise<void> {
    // The switch has already moved by now, so `checked` is the wanted state and its opposite is
    // the one to go back to.
    const enabled = toggle.checked;
    this.notSaved.set('');
    this.change(id, { enabled, saving: true });
    try {
      await this.api.setBandEnrollment(id, this.viruId(), enabled);
      this.change(id, { saving: false });
    } catch (failure) {
      // The switch keeps its own state, so it is put back directly as well as through the row.
      toggle.checked = !enabled;
      this.change(id, { enabled: !enabled, saving: false });
      this.notSaved.set(name);
      this.tellIfLeft(failure, { key: 'qlvViruCompetitionEnrollment.notSaved', params: { name } });
    }
  }

  private change(id: number, fields: Partial<ClassRow>): void {
    if (!this.classes.hasValue()) return;
    // This has to be read before `set`, which ends the loading state.
    const wasLoading = this.classes.isLoading();
    this.classes.set(this.classes.value().map((row) => (row.id === id ? { ...row, ...fields } : row)));
    // Setting the list has stopped a reload that was under way, so it begins again.
    if (wasLoading) this.classes.reload();
  }

  /** Loads the classes. An empty answer may only be early, so they are asked for a second time. */
  private async initViruOrg(viruId: number): Promise<ClassRow[]> {
    // There is one repeat, after 1000 ms. A second empty answer is accepted, so a school without
    // classes sees its empty list after that wait.
    let rows = await this.api.bandEnrollments(this.actor.orgId, viruId);
    if (!rows.length) {
      await firstValueFrom(timer(SECOND_TRY_MS));
      rows = await this.api.bandEnrollments(this.actor.orgId, viruId);
    }
    return rows.map((row) => ({ id: Number(row['id']), name: String(row['name']), enabled: row.enabled }));
  }
}
