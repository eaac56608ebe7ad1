/*
 * Binds a text field to a file's address and suggests files that a server search finds for the
 * typed text. Each input first writes the text to the model, so an address that matches no file is
 * kept too, and then starts a search. A counter shared by the methods decides whose answer may
 * still fill the list.
 */
import { Component, inject, input, model, signal } from '@angular/core';
import { MatAutocompleteModule } from '@angular/material/autocomplete';
import { MatInputModule } from '@angular/material/input';
import { answerOf } from '#app/core/net/clients/answer-of';
import type { ViruFileSearchResult } from '#app/core/net/endpoints/tournament/viru-builder-records';
import { ViruApi } from '#app/core/net/endpoints/tournament/viru.api';

const shortestSearch = 3;

/** A field for a file's address. While the user types, it offers files from the site's folder. */
@Component({
  selector: 'qlv-file-field',
  imports: [MatAutocompleteModule, MatInputModule],
  template: `
    <mat-form-field subscriptSizing="dynamic">
      <mat-label>{{ label() }}</mat-label>
      <input
        #field
        matInput
        spellcheck="false"
        [value]="url()"
        [disabled]="disabled()"
        [matAutocomplete]="files"
        (focus)="resetSearch()"
        (input)="url.set(field.value); searchFiles(field.value)"
      />
      <mat-autocomplete #files autoActiveFirstOption (optionSelected)="url.set($event.option.value)">
        @for (file of fileSearchResults(); track file.url) {
          <mat-option [value]="file.url">{{ file.name }}</mat-option>
        }
      </mat-autocomplete>
      @if (failed()) {
        <mat-hint>The files could not be searched. Type on to try again.</mat-hint>
      }
    </mat-form-field>
  `,
  host: { class: 'stack' },
})
export class FileFieldComponent {
  private readonly api = inject(ViruApi);
  private searches = 0;

  readonly label = input.required<string>();
  readonly url = model.required<string>();
  readonly disabled = input(false);

  protected readonly fileSearchResults = signal<readonly ViruFileSearchResult[]>([]);
  protected readonly failed = signal(false);

  protected resetSearch(): void {
    // Makes a search that is still under way count as outdated, so its answer can't refill the
    // list emptied here.
    this.searches += 1;
    this.fileSearchResults.set([]);
  }

  protected async searchFiles(text: string): Promise<void> {
    if (text.length < shortestSearch) return;
    // Answers can arrive out of order. If focus has raised the counter to 1, typing "log" and
    // "logo" starts searches 2 and 3; should 2 answer last, it no longer equals the counter and is
    // dropped.
    const search = ++this.searches;
    const found = await answerOf(this.api.searchFiles(text)).catch(() => undefined);
    if (search !== this.searches) return;
    this.failed.set(found === undefined);
    this.fileSearchResults.set(found ?? []);
  }
}
