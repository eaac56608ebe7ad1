/*
 * Lets staff pick the colours of an event and shows the effect on a sample banner and on the
 * certificate of each poster set. Everything shown comes from the editor. The two colours of the
 * event itself are changed through its form, while changes to a set go through `changeSet` and
 * `changeLink` together with the set's index. As pickers and previews read the same `value()`, a
 * preview follows a choice once the editor's value has changed.
 */
import { Component, input } from '@angular/core';
import { MatSelectModule } from '@angular/material/select';
import { EyedropFormControlComponent } from '#app/events/builder/controls/eyedrop-form-control.component';
import { EyedropComponent } from '#app/events/builder/controls/eyedrop.component';
import type { EventEditor } from '#app/events/builder/form/event-editor';
import { blankAddress } from '#app/tournaments/data/poster-of';

/** The texts on the preview of a certificate. `top` says where they stand, in rem. */
const certificateTexts = [
  { colour: 'colorTextName', label: 'Name Text Colour', sample: '{NAME}', top: 1.5 },
  { colour: 'colorTextDesc', label: 'Description Text Colour', sample: '{DESCRIPTION}', top: 8.5 },
  { colour: 'colorTextDate', label: 'Date Text Colour', sample: '{DATE}', top: 10 },
] as const;

/**
 * Sets are tracked by index, so a set that is replaced by a changed copy keeps its pickers in the
 * page instead of having them built anew in the middle of a choice. The banner's border takes its
 * colour from the stored event, unlike the other two colours, which come from the current value.
 * While the editor is saving, `inert` on the host blocks all input in the section.
 */
@Component({
  selector: 'qlv-theming-section',
  imports: [EyedropComponent, EyedropFormControlComponent, MatSelectModule],
  template: `
    @let value = editor().value();
    @if (value.bannerImg) {
      <div
        class="preview"
        [style.border-color]="editor().stored().styles?.borderColor"
        [style.background-color]="value.bgColor"
        [style.color]="value.textColor"
      >
        <img alt="Banner" [src]="value.bannerImg" />
        <h3>Starting soon</h3>
        <p>Some more example text about this competition</p>
      </div>
    }
    <div class="auto-columns">
      <qlv-eyedrop-form-control label="Background Colour" prop="bgColor" [form]="editor().form" />
      <qlv-eyedrop-form-control label="Text Colour" prop="textColor" [form]="editor().form" />
    </div>
    @for (set of value.posters; track index; let index = $index) {
      <h3>Colour Certificate Preview</h3>
      <div class="auto-columns">
        <div class="stack">
          @for (text of certificateTexts; track text) {
            <qlv-eyedrop
              [label]="text.label"
              [hex]="set.resultPoster[text.colour] ?? ''"
              (hexChange)="setColour(index, text.colour, $event)"
            />
          }
          <!-- This says in which language these files are. It offers the languages that the event has already. -->
          <mat-form-field subscriptSizing="dynamic">
            <mat-label>Language options</mat-label>
            <mat-select [value]="set.lang" (valueChange)="editor().changeSet(index, { lang: $event })">
              @for (other of value.posters; track $index) {
                <mat-option [value]="other.lang">{{ other.lang }}</mat-option>
              }
            </mat-select>
          </mat-form-field>
        </div>
        @if (set.resultPoster.url && set.resultPoster.url !== blankAddress) {
          <div class="certificate">
            <img alt="Certificate" [src]="set.resultPoster.url" />
            @for (text of certificateTexts; track text) {
              <span [style.top.rem]="text.top" [style.color]="set.resultPoster[text.colour]">{{ text.sample }}</span>
            }
          </div>
        }
      </div>
    }
  `,
  styles: `
    .preview {
      padding: var(--space-4);
      border: 2px solid var(--line);
      border-radius: var(--radius-md);
      text-align: center;

      img {
        inline-size: 100%;
        block-size: 150px;
        object-fit: contain;
      }
      h3 {
        color: inherit;
      }
    }
    .certificate {
      position: relative;
      inline-size: 10rem;
      min-block-size: 12rem;

      img {
        inline-size: 100%;
        box-shadow: var(--shadow-1);
      }
      span {
        position: absolute;
        inset-inline: 0;
        font-size: var(--text-xs);
        text-align: center;
      }
    }
  `,
  host: { class: 'stack', '[inert]': 'editor().saving()' },
})
export class ThemingSectionComponent {
  readonly editor = input.required<EventEditor>();

  /**
   * Lets the template compare against this constant: a certificate whose url is empty or equal to
   * it gets pickers but no preview.
   */
  protected readonly blankAddress = blankAddress;
  /**
   * The same list drives the pickers and the texts on the preview, so the two can't differ in
   * which colours they cover.
   */
  protected readonly certificateTexts = certificateTexts;

  /**
   * The type of `colour` is the union of the three names in the table, which works because the
   * table is `as const`. The index must be the set's position in `value.posters`.
   */
  protected setColour(index: number, colour: (typeof certificateTexts)[number]['colour'], hex: string): void {
    // Passes on just the colour that changed: `setColour(1, 'colorTextDate', '#ff0000')` hands
    // over `{ colorTextDate: '#ff0000' }` for the second set.
    this.editor().changeLink(index, 'resultPoster', { [colour]: hex });
  }
}
