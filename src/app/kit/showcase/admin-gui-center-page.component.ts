/*
 * Shows the centring frame around a small box, with fields for its width, alignment and padding.
 * An edit replaces the record in the values signal, and the template converts the entries again
 * for the frame's inputs.
 */
import { Component, signal } from '@angular/core';
import { CenterPageComponent } from '#app/kit/frames/center-page.component';
import { ExampleFieldsComponent, type ExampleField, type ExampleValue } from './example-fields.component';
import { AdminGuiExampleHolderComponent } from './admin-gui-example-holder.component';

@Component({
  selector: 'qlv-admin-gui-center-page',
  imports: [AdminGuiExampleHolderComponent, CenterPageComponent, ExampleFieldsComponent],
  template: `
    <qlv-admin-gui-example-holder title="qlv-center-page">
      <qlv-center-page
        example
        [width]="+(values()['width'] ?? 0)"
        [align]="'' + values()['align']"
        [pad]="!!values()['pad']"
      >
        <div class="card">An example card</div>
      </qlv-center-page>
      <qlv-example-fields inputs [fields]="fields" [(values)]="values" />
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
export class AdminGuiCenterPageComponent {
  protected readonly fields: ExampleField[] = [
    { name: 'width', kind: 'number' },
    { name: 'align', label: 'align (left || center)', kind: 'text' },
    { name: 'pad', kind: 'switch' },
  ];
  /**
   * The width passes through a unary plus, so 200 reaches the frame as a number. If the entry were
   * missing, the frame would get 0; an empty text in the field is stored as Number('') and so is 0
   * as well.
   */
  protected readonly values = signal<Record<string, ExampleValue>>({ width: 200, align: 'items-start', pad: true });
}
