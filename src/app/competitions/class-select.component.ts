/*
 * Offers classes in up to two sections, favourites and the others, and writes the choice straight
 * into the form control that the parent owns. The `type` input picks the pair of lists from the
 * store, and `sections` pairs them with headings for the template to draw. The component keeps no
 * selection of its own.
 */
import { Component, computed, inject, input } from '@angular/core';
import { type FormControl, ReactiveFormsModule } from '@angular/forms';
import { MatDivider } from '@angular/material/divider';
import { MatSelectModule } from '@angular/material/select';
import { TranslatePipe } from '@ngx-translate/core';
import { AppStore } from '#app/core/state/app.store';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';

/** Chooses among the school's maths or pastoral classes, the favourites first. */
@Component({
  selector: 'qlv-class-select',
  imports: [DvIconComponent, MatDivider, MatSelectModule, ReactiveFormsModule, TranslatePipe],
  template: `
    <mat-form-field subscriptSizing="dynamic">
      <mat-label>{{ label() }}</mat-label>
      <mat-select #select [formControl]="control()" [multiple]="multiple()">
        @if (noneLabel(); as none) {
          <mat-option [value]="0">{{ none }}</mat-option>
        }
        @for (section of sections(); track section.label) {
          @if (!$first) {
            <mat-divider aria-hidden="true" />
          }
          <div class="section">
            @if (multiple()) {
              <!-- This button is for the pointer. With the keyboard, Escape closes the list. -->
              <span class="close" aria-hidden="true" (click)="select.close()"><dv-icon fontIcon="close" /></span>
            }
            <mat-optgroup [label]="section.label | translate">
              @for (band of section.bands; track band.id) {
                <mat-option [value]="band.id">{{ band.name }}</mat-option>
              }
            </mat-optgroup>
          </div>
        }
      </mat-select>
    </mat-form-field>
  `,
  styles: `
    :host,
    mat-form-field {
      display: block;
    }
    .section {
      position: relative;
    }
    .close {
      position: absolute;
      z-index: 1;
      inset-block-start: 0;
      inset-inline-end: 0;
      display: flex;
      padding: var(--space-3);
      cursor: pointer;
    }
  `,
})
export class ClassSelectComponent {
  private readonly store = inject(AppStore);

  /** Its value is a class's id or, with `multiple`, a list of ids. */
  readonly control = input.required<FormControl>();
  readonly type = input.required<'maths' | 'pastoral'>();
  /**
   * Has to agree with the control's value, since a multiple `mat-select` accepts only a list. It
   * must be settled before the first render, as Material doesn't let the mode change afterwards.
   */
  readonly multiple = input(false);
  /** The translated label of the field. */
  readonly label = input.required<string>();
  /**
   * When set, an extra option comes first. Choosing it gives the control the value 0, not null, so
   * the parent has to treat 0 as no class.
   */
  readonly noneLabel = input<string>();
  /** Key of the heading above the classes that aren't favourites. */
  readonly othersKey = input<string>();

  /**
   * The template tracks sections by `label`, so `othersKey` has to differ from the favourites'
   * key. Sections with a missing or empty list are dropped, and with them their heading and
   * divider: a teacher without favourites sees one section and no line above it.
   */
  protected readonly sections = computed(() => {
    const { store } = this;
    const maths = this.type() === 'maths';
    return [
      { label: 'COMMON.favourites', bands: maths ? store.favMathsBands : store.favPastoralBands },
      {
        label: this.othersKey() ?? (maths ? 'COMMON.allMaths' : 'COMMON.allPastoral'),
        bands: maths ? store.nonfavMathsBands : store.nonfavPastoralBands,
      },
    ].filter(({ bands }) => bands?.length);
  });
}
