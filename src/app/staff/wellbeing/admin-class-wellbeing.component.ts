import { Component, computed, inject, input, linkedSignal, resource, type ResourceStatus, signal } from '@angular/core';
import { MatButton } from '@angular/material/button';
import { MatInputModule } from '@angular/material/input';
import { AdminApi } from '#app/core/net/endpoints/staff/admin.api';
import { idInAddress } from '#app/staff/tools/id-in-address';
import { ClassComparisonComponent } from './classes/class-comparison.component';
import { describeCompareError, selectionOf } from './classes/group-keys';
import { GroupPickerComponent } from './classes/group-picker.component';
import { keptValue } from '#app/kit/state/kept-value';
import { LoadStatusComponent } from './pieces/load-status.component';
import { isId } from './pieces/org-summary';
import { WindowToggleComponent, widestWindow } from './pieces/window-toggle.component';
import { AdminOrgWellbeingComponent } from './school/admin-org-wellbeing.component';
import { AdminTrustWellbeingComponent } from './school/admin-trust-wellbeing.component';

/** The organisation asked for. Each press of "Load groups" makes a new object, so that the same one loads again. */
interface Asked {
  readonly orgId: number;
}

/** Shows how much the pupils of a school or a trust play, and compares groups of a school. */
@Component({
  selector: 'qlv-admin-class-wellbeing',
  imports: [
    AdminOrgWellbeingComponent,
    AdminTrustWellbeingComponent,
    ClassComparisonComponent,
    GroupPickerComponent,
    LoadStatusComponent,
    MatButton,
    MatInputModule,
    WindowToggleComponent,
  ],
  templateUrl: './admin-class-wellbeing.component.html',
  host: { class: 'stack' },
})
export class AdminClassWellbeingComponent {
  private readonly api = inject(AdminApi);
  private readonly nameInAddress = idInAddress('o');

  /** Id of an organisation from the address. It is loaded whenever it changes. */
  readonly initialOrgId = input<number | null>(null);

  protected readonly orgIdInput = linkedSignal<number | null, string>({
    source: this.initialOrgId,
    computation: (id, before) => (isId(id) ? String(id) : (before?.value ?? '')),
  });
  /** The organisation on the screen, whatever is being typed into the box. */
  protected readonly asked = linkedSignal<number | null, Asked | undefined>({
    source: this.initialOrgId,
    // The address also names organisations that were asked for here. They are loaded already.
    computation: (id, before) => (isId(id) && id !== before?.value?.orgId ? { orgId: id } : before?.value),
  });
  protected readonly windowDays = signal(widestWindow);
  protected readonly invalidId = linkedSignal({ source: this.asked, computation: () => false });

  protected readonly groups = resource({
    params: this.asked,
    loader: ({ params }) => this.api.getWellbeingGroups(params.orgId),
  });
  protected readonly loadedGroups = computed(() => (this.groups.hasValue() ? this.groups.value() : undefined));
  /** True once groups have been loaded. It stays so while those of another organisation load. */
  protected readonly hasWindow = linkedSignal<ResourceStatus, boolean>({
    source: this.groups.status,
    computation: (status, before) => status === 'resolved' || (status === 'loading' && !!before?.value),
  });

  protected readonly summary = resource({
    params: () => {
      const asked = this.asked();
      return asked && { orgId: asked.orgId, asked, days: this.windowDays() };
    },
    loader: ({ params }) => this.api.getOrgWellbeing(params.orgId, params.days),
  });
  /** The summary on the screen. It stays while the one for another period loads. */
  protected readonly orgSummary = keptValue(this.summary, this.asked);
  protected readonly summaryFailed = computed(() => this.summary.status() === 'error');

  protected readonly selected = linkedSignal<Asked | undefined, readonly string[]>({
    source: this.asked,
    computation: () => [],
  });
  private readonly compared = linkedSignal<Asked | undefined, { keys: readonly string[]; days: number } | undefined>({
    source: this.asked,
    computation: () => undefined,
  });
  protected readonly comparison = resource({
    params: this.compared,
    loader: ({ params: { keys, days } }) => this.api.getClassesWellbeing(selectionOf(keys), days),
  });
  protected readonly data = keptValue(this.comparison, this.asked);
  protected readonly compareError = computed(() => {
    const failure = this.comparison.error();
    return failure ? describeCompareError(failure, this.loadedGroups()) : null;
  });

  protected loadGroups(): void {
    const orgId = Number.parseInt(this.orgIdInput(), 10);
    if (!(orgId > 0)) return this.invalidId.set(true);
    this.asked.set({ orgId });
    this.nameInAddress(orgId);
  }

  /**
   * Opens a school of the trust again. Usually the address brings the school here, but not if it names that school
   * already.
   */
  protected openSchool(orgId: number): void {
    if (orgId !== this.initialOrgId()) return;
    this.orgIdInput.set(String(orgId));
    this.asked.set({ orgId });
  }

  protected select(keys: readonly string[]): void {
    this.selected.set(keys);
    // The comparison that is still loading was for other groups.
    if (this.comparison.isLoading()) this.compared.set(undefined);
  }

  protected setWindow(days: number): void {
    this.windowDays.set(days);
    const keys = this.selected().length ? this.selected() : this.compared()?.keys;
    if (keys && (this.data() || this.comparison.isLoading())) this.compared.set({ keys, days });
  }

  protected compare(): void {
    if (this.selected().length) this.compared.set({ keys: this.selected(), days: this.windowDays() });
  }
}
