/*
 * Loads the component class of the chosen tab and renders it through an outlet, passing the ids
 * under the input names that the tab gives. The tab is the resource's parameter, so choosing
 * another one runs the loader again.
 */
import { NgComponentOutlet } from '@angular/common';
import { Component, computed, input, resource } from '@angular/core';
import { Loaded } from '#app/kit/state/loaded.component';
import type { ToolTab } from './tool-tabs';

/** Loads one tool, shows it and gives it the ids from the address. */
@Component({
  selector: 'qlv-staff-tool',
  imports: [Loaded, NgComponentOutlet],
  template: `
    <qlv-loaded>
      <ng-template [of]="tool" let-tool><ng-container *ngComponentOutlet="tool; inputs: inputs()" /></ng-template>
    </qlv-loaded>
  `,
  styles: `
    :host {
      display: block;
      padding: var(--space-5) var(--page-gutter);
      /* Links stand on tinted rows too. */
      --link: var(--ink);
    }
  `,
})
export class ToolComponent {
  readonly tab = input.required<ToolTab>();
  readonly userId = input<number | null>(null);
  readonly orgId = input<number | null>(null);

  protected readonly tool = resource({ params: this.tab, loader: ({ params }) => params.load() });
  /**
   * A tab without an input name adds no key, as spreading undefined adds nothing. Angular reports
   * an error for an input that the component doesn't declare.
   */
  protected readonly inputs = computed(() => {
    const { userIdInput, orgIdInput } = this.tab();
    return {
      ...(userIdInput && { [userIdInput]: this.userId() }),
      ...(orgIdInput && { [orgIdInput]: this.orgId() }),
    };
  });
}
