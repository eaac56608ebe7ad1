/*
 * Shows a whole page frame inside the example box, with a tab group projected into its tabs zone
 * and fields that change its inputs. The fields and the template share the values signal: an edit
 * replaces the record, and the frame's bindings are read again. The entries icon and notFullPage
 * have no field, so they keep their first values.
 */
import { Component, signal } from '@angular/core';
import { MatTab, MatTabGroup } from '@angular/material/tabs';
import { CenterPageComponent } from '#app/kit/frames/center-page.component';
import { PageComponent } from '#app/kit/frames/page.component';
import { ExampleFieldsComponent, type ExampleField, type ExampleValue } from './example-fields.component';
import { AdminGuiExampleHolderComponent } from './admin-gui-example-holder.component';

@Component({
  selector: 'qlv-admin-gui-page',
  imports: [
    AdminGuiExampleHolderComponent,
    CenterPageComponent,
    ExampleFieldsComponent,
    MatTab,
    MatTabGroup,
    PageComponent,
  ],
  template: `
    <qlv-admin-gui-example-holder title="qlv-page">
      <div example>
        <p>The the main holder for a page.</p>
        <qlv-page
          [icon]="values()['icon']"
          [backUrl]="text('backUrl')"
          [padBottom]="!!values()['padBottom']"
          [notFullPage]="!!values()['notFullPage']"
        >
          <mat-tab-group tabs>
            <mat-tab label="TabHeader1">
              <qlv-center-page [width]="500" [pad]="true">
                <div class="card">
                  <h3>Center content</h3>
                  Max Width: 500px
                </div>
              </qlv-center-page>
            </mat-tab>
            <mat-tab label="TabTabHeader2" />
          </mat-tab-group>
        </qlv-page>
      </div>
      <qlv-example-fields inputs [fields]="fields" [(values)]="values" />
      <ul cpz>
        <li>tabs: a tab group, &lt;mat-tab-group tabs&gt;</li>
      </ul>
    </qlv-admin-gui-example-holder>
  `,
  styles: `
    .card {
      padding: var(--space-4);
      border: 1px solid var(--line);
      border-radius: var(--radius-md);
    }
  `,
})
export class AdminGuiPageComponent {
  /**
   * Two entries may share the name padBottom because the fields are tracked by index, not by name.
   * Both write the same key, so the last edit wins: the text 'false' is a non-empty string and
   * turns the padding on, while an empty text turns it off.
   */
  protected readonly fields: ExampleField[] = [
    // The frame draws no title, so this one changes nothing.
    { name: 'title', kind: 'text' },
    { name: 'backUrl', label: 'backUrl (null)', kind: 'text' },
    // These two fill the same input: any text counts as on.
    { name: 'padBottom', label: 'padBottom (true)', kind: 'text' },
    { name: 'padBottom', kind: 'switch' },
  ];
  protected readonly values = signal<Record<string, ExampleValue>>({
    title: 'Page title',
    icon: 'guitar',
    backUrl: '/',
    notFullPage: true,
    padBottom: true,
  });

  /**
   * Reads an entry as a string; a missing one becomes an empty string and not the word
   * 'undefined'.
   */
  protected text(name: string): string {
    return String(this.values()[name] ?? '');
  }
}
