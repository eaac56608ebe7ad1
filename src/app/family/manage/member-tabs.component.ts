/*
 * Shows one member's data and forms in tabs, and decides which tabs are offered. The connection
 * and a setting in the store give the usable tabs, to which the open one is added if it was
 * offered before. The chosen tab is kept by its id, and its index is worked out from the offered
 * tabs, so it stays chosen when others come or go. Choosing a tab and saving a form are both
 * reported to the parent component.
 */
import { Component, computed, inject, input, linkedSignal, output, signal, untracked } from '@angular/core';
import { MatTabsModule } from '@angular/material/tabs';
import { TranslatePipe } from '@ngx-translate/core';
import type { FamilyMember } from '#app/core/net/endpoints/family-records';
import { AppStore } from '#app/core/state/app.store';
import { ManagerEditComponent } from '#app/family/forms/manager-edit.component';
import { FamilyGigComponent } from '#app/family/tabs/family-gig.component';
import { FamilyTablesComponent } from '#app/family/tabs/family-tables.component';
import { PracticeGoalsComponent } from '#app/family/tabs/practice-goals.component';
import { StudentEditComponent } from '#app/family/tabs/student-edit.component';
import { LoadingComponent } from '#app/kit/cards/loading.component';
import { NotLoadedComponent } from '#app/kit/state/not-loaded.component';
import { UserStatsComponent } from '#app/stats/user/user-stats.component';

/**
 * The order here is the order on the screen. The ids also form the MemberTab type, and a new entry
 * needs its own case in the template to show any content.
 */
const memberTabs = [
  { id: 'stats', label: 'familyList.stats', needsConnection: true },
  { id: 'tables', label: 'familyList.tables', needsConnection: false },
  { id: 'gig', label: 'familyList.gig', needsConnection: false },
  { id: 'goals', label: 'familyList.goals', needsConnection: false },
  { id: 'edit', label: 'familyList.edit', needsConnection: true },
] as const;

type TabEntry = (typeof memberTabs)[number];
export type MemberTab = TabEntry['id'];

/** The tabs in a member's open panel. Each loads its data only when it is chosen. */
@Component({
  selector: 'qlv-member-tabs',
  imports: [
    FamilyGigComponent,
    FamilyTablesComponent,
    LoadingComponent,
    ManagerEditComponent,
    MatTabsModule,
    NotLoadedComponent,
    PracticeGoalsComponent,
    StudentEditComponent,
    TranslatePipe,
    UserStatsComponent,
  ],
  template: `
    <mat-tab-group
      animationDuration="0ms"
      preserveContent
      disablePagination
      [selectedIndex]="selectedIndex()"
      (selectedIndexChange)="select($event)"
    >
      @for (entry of tabs(); track entry.id) {
        <mat-tab [label]="entry.label | translate" [labelClass]="'member-tab'">
          <ng-template matTabContent>
            <div class="content">
              @switch (entry.id) {
                @case ('stats') {
                  @defer (on immediate) {
                    <qlv-user-stats [user]="member()" />
                  } @placeholder {
                    <qlv-loading [sm]="true" />
                  } @error {
                    <qlv-not-loaded />
                  }
                }
                @case ('tables') {
                  <qlv-family-tables [user]="member()" />
                }
                @case ('gig') {
                  <qlv-family-gig [user]="member()" />
                }
                @case ('goals') {
                  <qlv-practice-goals [user]="member()" />
                }
                @case ('edit') {
                  @if (isAdult() && !isSaved()) {
                    <qlv-manager-edit
                      [user]="member()"
                      [pwReset]="pwReset()"
                      (update)="saved()"
                      (cancel)="canceled.emit()"
                    />
                  } @else if (!isSaved()) {
                    <qlv-student-edit [user]="member()" (update)="saved()" (cancel)="canceled.emit()" />
                  }
                }
              }
            </div>
          </ng-template>
        </mat-tab>
      }
    </mat-tab-group>
  `,
  styles: `
    :host {
      display: block;
      border-block-start: 1px solid var(--line);
    }
    // The tabs are narrow enough for all five to fit on a phone.
    :host ::ng-deep .member-tab {
      min-inline-size: 0;
      padding-inline: var(--space-1);
    }
    .content {
      padding: var(--card-padding);
    }
  `,
})
export class MemberTabsComponent {
  private readonly store = inject(AppStore);

  readonly member = input.required<FamilyMember>();
  readonly isAdult = input(false);
  readonly pwReset = input(false);
  /** The tab to begin with. */
  readonly firstTab = input.required<MemberTab>();
  readonly tabChange = output<MemberTab>();

  /** Tells that the member was changed, and whether the form for it is still the open tab. */
  readonly update = output<boolean>();
  readonly canceled = output<void>();

  /** Once the form is saved, it is gone. Whoever comes back to its tab finds a new one. */
  protected readonly isSaved = signal(false);

  /**
   * The required input can't be read yet while the fields are set up, so it is read when the tab
   * is first needed. Being untracked, a later change of firstTab doesn't pull an open panel to
   * another tab.
   */
  private readonly tab = linkedSignal(() => untracked(this.firstTab));
  private readonly usable = computed((): readonly TabEntry[] => {
    const { offline, allowAtmMode } = this.store;
    // Offline and with allowAtmMode off, tables, gig and goals remain. Online with it on, all but
    // gig do.
    return memberTabs.filter(
      ({ id, needsConnection }) => !(needsConnection && offline) && !(id === 'gig' && allowAtmMode),
    );
  });
  /**
   * The tabs that are offered. Without a connection there are fewer, but the open tab stays, with what is being typed
   * in it.
   */
  protected readonly tabs = linkedSignal<readonly TabEntry[], readonly TabEntry[]>({
    source: this.usable,
    // On the first run there is no earlier list, so just the usable tabs count. The open tab is
    // untracked: leaving an unusable tab doesn't remove it at once, but the next change of the
    // usable tabs does.
    computation: (usable, before) => {
      const open = untracked(this.tab);
      // Filtering the full list keeps the fixed order. If the connection is lost while edit is
      // open, the result is tables, gig, goals, edit.
      return memberTabs.filter((tab) => usable.includes(tab) || (tab.id === open && before?.value.includes(tab)));
    },
  });
  /** If the wanted tab isn't offered, the first one is shown. */
  protected readonly selectedIndex = computed(() =>
    Math.max(
      0,
      this.tabs().findIndex(({ id }) => id === this.tab()),
    ),
  );

  /**
   * The index counts the offered tabs, not all of them: with tables, gig and goals on offer, 1
   * means gig. An index past the end changes nothing.
   */
  protected select(index: number): void {
    const chosen = this.tabs().at(index);
    if (!chosen) return;
    this.tab.set(chosen.id);
    // Without this, the edit tab would stay empty after a save.
    this.isSaved.set(false);
    this.tabChange.emit(chosen.id);
  }

  /**
   * The form's content is kept when its tab is left, so a save may end while another tab is open.
   * The parent then receives false.
   */
  protected saved(): void {
    this.isSaved.set(true);
    this.update.emit(this.tab() === 'edit');
  }
}
