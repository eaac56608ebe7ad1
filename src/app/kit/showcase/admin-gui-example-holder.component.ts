/*
 * Lays out one example in two tabs: the first sets the live control next to its input fields and
 * content zones, the second holds the code. Projected children are sorted into place by their
 * attribute: example, inputs, cpz or desc. A direct child with none of these is not rendered, as
 * there is no catch-all slot. The headings stay even where a zone is empty.
 */
import { Component, input } from '@angular/core';
import { MatTab, MatTabGroup } from '@angular/material/tabs';

/** Frames one example: the live control beside the fields that drive it. */
@Component({
  selector: 'qlv-admin-gui-example-holder',
  imports: [MatTab, MatTabGroup],
  template: `
    <h2>&lt;{{ title() }}&gt;</h2>
    <mat-tab-group>
      <mat-tab label="Example">
        <div class="row">
          <div class="live"><ng-content select="[example]" /></div>
          <div class="side">
            <h3>&#64;Inputs</h3>
            <ng-content select="[inputs]" />
            <h3 class="zones">Content project zones</h3>
            <ng-content select="[cpz]" />
          </div>
        </div>
      </mat-tab>
      <mat-tab label="Code"><ng-content select="[desc]" /></mat-tab>
    </mat-tab-group>
  `,
  styles: `
    :host {
      display: block;
      padding: 10px;
      border: 1px solid var(--line);
      border-radius: var(--radius-lg);
    }
    h2 {
      padding: 10px;
    }
    .row {
      display: flex;
      flex-wrap: wrap;
    }
    .live {
      flex: 1 1 65%;
      min-inline-size: min(300px, 100%);
      padding: 10px;
    }
    .side {
      flex: 1 1 25%;
      min-inline-size: min(220px, 100%);
      padding: 10px;
    }
    .zones {
      margin-block-start: 20px;
    }
  `,
  // `title` is an input. Browsers would show the attribute of that name as a tooltip.
  host: { class: 'bg-w', '[attr.title]': 'null' },
})
export class AdminGuiExampleHolderComponent {
  /**
   * Name of the element on show, without brackets: the heading adds them itself.
   */
  readonly title = input<string>();
}
