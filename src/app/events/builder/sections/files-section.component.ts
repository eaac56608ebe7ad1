/*
 * Shows the event's file fields once for each language set in its posters. Every field is an entry
 * in a table with a function to read its address and one to write it, so the template needn't know
 * where an address is kept. Reads take the editor's current value, while writes go through the
 * editor or its form.
 */
import { Component, input } from '@angular/core';
import { FileFieldComponent } from '#app/events/builder/controls/file-field.component';
import type { EventEditor } from '#app/events/builder/form/event-editor';
import type { LinkName } from '#app/events/builder/form/event-files';
import type { EventFormValue } from '#app/events/builder/form/event-form';

/** A field of one language's files. `index` is the place of that language in the list. */
interface FileField {
  label: string;
  /**
   * May give null or undefined for a file that isn't there; the template turns both into an empty
   * address.
   */
  read(value: EventFormValue, index: number): string | null | undefined;
  write(editor: EventEditor, index: number, url: string): void;
}

/**
 * A file that each language has for itself, so index picks the set to read and to change.
 */
const link = (label: string, name: LinkName): FileField => ({
  label,
  read: ({ posters }, index) => posters[index][name].url,
  write: (editor, index, url) => editor.changeLink(index, name, { url }),
});

/**
 * Ignores the index, so a prize image changed under one language shows under all of them.
 * patchValue leaves the other controls of infoPage2 alone, whereas setValue would demand a value
 * for each.
 */
const prize = (label: string, name: 'prize1Image' | 'prize2Image'): FileField => ({
  label,
  read: ({ infoPage2 }) => infoPage2[name],
  write: ({ form }, _index, url) => form.patchValue({ infoPage2: { [name]: url } }),
});

/** The fields for files. Banner and prizes belong to the whole event, so they are the same for every language. */
const fields: FileField[] = [
  link('Hero Website', 'heroWebsite'),
  link('Hero Email', 'heroEmail'),
  link('Game Banner Screenshot', 'bannerGameScreenshot'),
  {
    label: 'Game Banner',
    read: ({ bannerImg }) => bannerImg,
    write: ({ form }, _index, bannerImg) => form.patchValue({ bannerImg }),
  },
  link('Colour Certificate', 'resultPoster'),
  {
    label: 'Reduced Colour Certificate',
    // Shares the resultPoster link with the Colour Certificate but lies in bnwUrl, so the write
    // passes that part alone and not url.
    read: ({ posters }, index) => posters[index].resultPoster.bnwUrl,
    write: (editor, index, bnwUrl) => editor.changeLink(index, 'resultPoster', { bnwUrl }),
  },
  link('Generic Certificate (PDF)', 'resultPosterBlankPdf'),
  link('Generic Certificate (PNG)', 'resultPosterBlankPng'),
  link('Poster', 'infoPosterPdf'),
  link('Social Media Pack', 'socialMediaPack'),
  link('Terms and Conditions', 'tncs'),
  prize('Prize 1', 'prize1Image'),
  prize('Prize 2', 'prize2Image'),
];

/**
 * Sets are tracked by their place, which is also what the writes use. The rendered fields thus
 * stay even if an edit puts a new object in a set's place.
 */
@Component({
  selector: 'qlv-files-section',
  imports: [FileFieldComponent],
  template: `
    @for (set of editor().value().posters; track index; let index = $index) {
      <div class="stack">
        <h3>{{ set.lang }}</h3>
        @for (field of fields; track field) {
          <qlv-file-field
            [label]="field.label"
            [url]="field.read(editor().value(), index) ?? ''"
            [disabled]="editor().saving()"
            (urlChange)="field.write(editor(), index, $event)"
          />
        }
      </div>
    }
  `,
  host: { class: 'stack' },
})
export class FilesSectionComponent {
  readonly editor = input.required<EventEditor>();

  protected readonly fields = fields;
}
