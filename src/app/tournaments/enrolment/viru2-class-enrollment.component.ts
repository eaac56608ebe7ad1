/*
 * Loads the school's classes for an accepted event and shows each with a switch in a sortable
 * table. `bands` is the state that everything shares: single changes, changes to all classes and
 * rollbacks are written to it, while the rows and busy flags are derived from it. A single switch
 * shows its new state at once and goes back if saving fails, whereas a change to all classes shows
 * only after the server has accepted it. Leaving the event needs a confirmation, and then the host
 * is told through `refresh`.
 */
import { Component, computed, inject, input, output, resource, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { MatSortModule, type Sort } from '@angular/material/sort';
import { MatTableModule } from '@angular/material/table';
import { TranslatePipe } from '@ngx-translate/core';
import { ConfirmationService } from '#app/core/domain/confirmation.service';
import type { ViruEvent } from '#app/core/net/endpoints/tournament/viru-records';
import { Viru2Api } from '#app/core/net/endpoints/tournament/viru2.api';
import { AppStore } from '#app/core/state/app.store';
import { TableComponent } from '#app/kit/tables/table.component';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { TranslateHtmlPipe } from '#app/kit/pipes/translate-html.pipe';
import { action } from '#app/kit/state/action';
import { Loaded } from '#app/kit/state/loaded.component';
import { reloadAfterChange } from '#app/kit/state/reload-after-change';
import { injectTellIfLeft } from '#app/kit/state/tell-if-left';
import { TableService } from '#app/kit/tables/table.service';
import { SideNavLayoutComponent } from '#app/tournaments/layout/side-nav-layout.component';
import { SidebarCardComponent } from '#app/tournaments/layout/sidebar-card.component';
import { steadyRows } from './steady-rows';

interface BandEnrollment {
  readonly id: number;
  readonly name: string;
  /** Whether the class takes part. */
  readonly enabled: boolean;
  /**
   * Exists only on this side, while the class's own request is under way. Loaded rows lack it,
   * which counts as not saving.
   */
  readonly saving?: boolean;
}

/** Lets a teacher choose the classes that take part, or take the whole school out. */
@Component({
  selector: 'qlv-viru2-class-enrollment',
  imports: [
    DvIconComponent,
    Loaded,
    MatButton,
    MatSlideToggle,
    MatSortModule,
    MatTableModule,
    SideNavLayoutComponent,
    SidebarCardComponent,
    TableComponent,
    TranslateHtmlPipe,
    TranslatePipe,
  ],
  templateUrl: './viru2-class-enrollment.component.html',
  styles: `
    :host {
      display: block;
    }
    .mat-column-enabled {
      inline-size: 8rem;
    }
    /* A switch is disabled while it is saved or the event is closed. It still shows plainly that a class takes part. */
    mat-slide-toggle {
      --mat-slide-toggle-disabled-selected-track-color: var(--mark);
      --mat-slide-toggle-disabled-selected-handle-color: var(--on-mark);
      --mat-slide-toggle-disabled-selected-icon-color: var(--mark);

      &.on {
        --mat-slide-toggle-disabled-track-opacity: 1;
        --mat-slide-toggle-disabled-selected-icon-opacity: 1;
      }
    }
    .leave {
      justify-self: start;
      min-block-size: var(--touch);
      padding: 0;
      border: 0;
      background: none;
      color: var(--text-danger);
      text-align: var(--line-start);
      text-decoration: underline;
      cursor: pointer;
    }
  `,
})
export class Viru2ClassEnrollmentComponent {
  private readonly api = inject(Viru2Api);
  private readonly confirmation = inject(ConfirmationService);
  private readonly store = inject(AppStore);
  private readonly tables = inject(TableService);
  private readonly tellIfLeft = injectTellIfLeft();

  readonly viru = input.required<ViruEvent>();
  readonly adminOverride = input(false);
  /** Tells that the school no longer takes part in the event. */
  readonly refresh = output<{ accepted: false }>();

  /**
   * While the event is not accepted the params are undefined, which keeps a resource idle: the
   * loader is not called.
   */
  protected readonly bands = resource({
    params: computed(() => (this.viru().accepted ? this.viru().id : undefined)),
    loader: ({ params }) => this.initViruOrg(params),
  });
  /**
   * Reading the value of a failed resource can throw, so `hasValue()` is asked first and a failed
   * load counts as no classes.
   */
  private readonly known = computed(() => (this.bands.hasValue() ? this.bands.value() : []));
  /**
   * `every` holds for an empty list, so without classes both this and `allUnenrolled` are true.
   */
  protected readonly allEnrolled = computed(() => this.known().every(({ enabled }) => enabled));
  protected readonly allUnenrolled = computed(() => this.known().every(({ enabled }) => !enabled));
  protected readonly isClosed = computed(() => this.viru().status !== 'future' && !this.adminOverride());
  /** The name of the class whose last change could not be saved. Its switch is back where it was. */
  protected readonly notSaved = signal<string | null>(null);

  protected readonly columns = ['enabled', 'name'];
  protected readonly byId = (_: number, { id }: BandEnrollment) => id;
  protected readonly sort = signal<Sort>({ active: '', direction: '' });
  /**
   * `steadyRows` runs this callback inside a computed, so reading `sort` here is what gives a new
   * order when the user sorts. The copy keeps the sort away from the list that `bands` holds.
   */
  protected readonly rows = steadyRows(this.known, this.bands.isLoading, (known) => {
    const { active, direction } = this.sort();
    const rows = [...known];
    // Without a direction the loaded order stays. Ascending puts the classes that are off first:
    // off against on gives (0 - 1) * 1 = -1.
    if (direction && active === 'name') this.tables.sortBy2(active, 'string', direction, rows);
    else if (direction) rows.sort((one, other) => (+one.enabled - +other.enabled) * (direction === 'asc' ? 1 : -1));
    return rows;
  });

  protected readonly enrollAll = action(async (enabled: boolean) => {
    this.notSaved.set(null);
    await this.api.setAllEnrollments(this.viru().id, Number(this.store.org?.id), enabled);
    // Reached only when the request has succeeded, so after a failure the switches still show what
    // they did before.
    this.bands.set(this.known().map((band) => ({ ...band, enabled })));
    reloadAfterChange(this.bands);
  });
  private readonly leave = action(async () => {
    const [orgId, userId] = [Number(this.store.org?.id), Number(this.store.user?.id)];
    await this.api.groupRevokeInvitation(this.viru().group, orgId, userId);
    this.refresh.emit({ accepted: false });
  });
  protected readonly loading = computed(() => this.bands.isLoading() || this.enrollAll.busy() || this.leave.busy());
  /** All classes can't be changed at once while single ones are being saved, as the two could overtake each other. */
  protected readonly isBusy = computed(() => this.loading() || this.known().some(({ saving }) => saving));

  /** This is no `action()`, since several classes may be saved at the same time. */
  protected async setBandEnrollment({ id, name }: BandEnrollment, enabled: boolean): Promise<void> {
    // Reads the list anew on each call, not once at the start. Saves may overlap, and one that
    // ends late must not undo what another class has shown meanwhile.
    const show = (state: Partial<BandEnrollment>) =>
      this.bands.set(this.known().map((band) => (band.id === id ? { ...band, ...state } : band)));
    this.notSaved.set(null);
    show({ enabled, saving: true });
    try {
      await this.api.setBandEnrollment(id, this.viru().id, enabled);
      show({ saving: false });
    } catch (failure) {
      // The earlier state is not stored. `!enabled` equals it because the call stands for a flip:
      // a class that was off and asked for `true` goes back to `false`.
      show({ enabled: !enabled, saving: false });
      this.notSaved.set(name);
      this.tellIfLeft(failure, { key: 'qlvViruCompetitionEnrollment.notSaved', params: { name } });
    }
  }

  protected async unenroll(): Promise<void> {
    const sure = await this.confirmation.ask({
      title: { key: 'qlvViruCompetitionEnrollment.unenrolTitle' },
      message: { key: 'qlvViruCompetitionEnrollment.unenrolMessage' },
      action: { key: 'qlvViruCompetitionEnrollment.unenrolAction' },
      warnAction: true,
    });
    // Nothing is sent unless the question was answered with yes.
    if (sure) await this.leave();
  }

  /** Loads the school's classes. */
  private async initViruOrg(viruId: number): Promise<BandEnrollment[]> {
    const rows = await this.api.bandEnrollments(Number(this.store.org?.id), viruId);
    // Ids are made numbers here, as `setBandEnrollment` finds its row with `===` and `steadyRows`
    // uses them as map keys.
    return rows.map((row) => ({ id: Number(row['id']), name: String(row['name']), enabled: row.enabled }));
  }
}
