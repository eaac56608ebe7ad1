/*
 * Gathers Material's controls under a heading given by the parent, so that the same set can be
 * placed on several backgrounds and compared. Apart from the heading, the class holds a single
 * form control, which is put into its error state on creation.
 */
import { Component, input } from '@angular/core';
import { FormControl, ReactiveFormsModule, Validators } from '@angular/forms';
import { MatButton } from '@angular/material/button';
import { MatButtonToggleModule } from '@angular/material/button-toggle';
import { MatCardModule } from '@angular/material/card';
import { MatCheckbox } from '@angular/material/checkbox';
import { MatExpansionModule } from '@angular/material/expansion';
import { MatInputModule } from '@angular/material/input';
import { MatProgressBar } from '@angular/material/progress-bar';
import { MatRadioModule } from '@angular/material/radio';
import { MatSelectModule } from '@angular/material/select';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { MatSliderModule } from '@angular/material/slider';
import { MatTabsModule } from '@angular/material/tabs';
import { DvSlideToggleComponent } from '#app/kit/dv/inputs/dv-slide-toggle.component';

/** Material's controls without a style of their own. The showcase puts them on each kind of ground. */
@Component({
  selector: 'qlv-material-gallery',
  imports: [
    DvSlideToggleComponent,
    MatButton,
    MatButtonToggleModule,
    MatCardModule,
    MatCheckbox,
    MatExpansionModule,
    MatInputModule,
    MatProgressBar,
    MatRadioModule,
    MatSelectModule,
    MatSlideToggle,
    MatSliderModule,
    MatTabsModule,
    ReactiveFormsModule,
  ],
  templateUrl: './material-gallery.component.html',
  host: { class: 'stack' },
})
export class MaterialGalleryComponent {
  /**
   * Required because the showcase places this gallery twice, and the heading tells the two apart.
   */
  readonly heading = input.required<string>();

  /**
   * Empty and required, hence invalid until it gets a value.
   */
  protected readonly missing = new FormControl('', Validators.required);

  constructor() {
    // By default Material shows an error only when an invalid control has been touched or its form
    // submitted. Without this call the field would look normal until someone had entered and left
    // it.
    this.missing.markAsTouched();
  }
}
