import { Component, computed, inject } from '@angular/core';
import { toSignal } from '@angular/core/rxjs-interop';
import { MatTabsModule } from '@angular/material/tabs';
import { ActivatedRoute } from '@angular/router';
import { PageComponent } from '#app/kit/frames/page.component';
import { TabToUrlDirective } from '#app/shell/nav/tab-to-url.directive';
import { leadingId, wholeId } from './deep-links';
import { ToolComponent } from './tool.component';
import { toolTabs } from './tool-tabs';

/**
 * The staff's tools, each in a tab. The address can name a tab (`t`) and a user (`u`) or an organisation (`o`) for its
 * tool. Choosing another tab removes both ids from the address.
 */
@Component({
  selector: 'qlv-admin-tools',
  imports: [MatTabsModule, PageComponent, TabToUrlDirective, ToolComponent],
  template: `
    <qlv-page pageTitle="Admin Tools">
      <h1 class="sr-only">Admin Tools</h1>
      <mat-tab-group tabToUrl animationDuration="0" mat-stretch-tabs="false">
        @for (tab of tabs; track tab.label) {
          <mat-tab [label]="tab.label">
            <ng-template matTabContent>
              <qlv-staff-tool [tab]="tab" [userId]="deepLinkUserId()" [orgId]="initialOrgId()" />
            </ng-template>
          </mat-tab>
        }
      </mat-tab-group>
    </qlv-page>
  `,
})
export class AdminToolsPage {
  private readonly query = toSignal(inject(ActivatedRoute).queryParamMap);

  protected readonly tabs = toolTabs;
  protected readonly deepLinkUserId = computed(() => wholeId(this.query()?.getAll('u') ?? []));
  protected readonly initialOrgId = computed(() => leadingId(this.query()?.get('o') ?? null));
}
