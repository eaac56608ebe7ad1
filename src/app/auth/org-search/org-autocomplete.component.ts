import { booleanAttribute, Component, computed, effect, inject, input, output, signal, untracked } from '@angular/core';
import { takeUntilDestroyed, toObservable } from '@angular/core/rxjs-interop';
import { FormControl, ReactiveFormsModule } from '@angular/forms';
import { MatAutocomplete, MatAutocompleteTrigger, MatOption } from '@angular/material/autocomplete';
import { MatFormField, MatLabel, MatSuffix } from '@angular/material/form-field';
import { MatIcon } from '@angular/material/icon';
import { MatInput } from '@angular/material/input';
import { MatProgressSpinner } from '@angular/material/progress-spinner';
import { TranslatePipe } from '@ngx-translate/core';
import { filter, switchMap } from 'rxjs';
import { AppStore } from '#app/core/state/app.store';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';
import { AutofocusDirective } from '#app/kit/focus/autofocus.directive';
import { AutocompleteService } from './autocomplete.service';
import type { OrgSearchResult } from './org-api2';
import { plainText } from './plain-text';

const FIRST_SHOWN = 20;
const PAUSE_MS = 600;

const isText = (value: unknown): value is string => typeof value === 'string';

/** Finds a school, or another kind of organisation, by a part of its name or by its postcode. */
@Component({
  selector: 'qlv-org-autocomplete',
  imports: [
    AutofocusDirective,
    DvIconComponent,
    MatAutocomplete,
    MatAutocompleteTrigger,
    MatFormField,
    MatIcon,
    MatInput,
    MatLabel,
    MatOption,
    MatProgressSpinner,
    ReactiveFormsModule,
    TranslatePipe,
    MatSuffix,
  ],
  templateUrl: './org-autocomplete.component.html',
  styleUrl: './org-autocomplete.component.scss',
})
export class OrgAutocompleteComponent {
  protected readonly store = inject(AppStore);
  private readonly autocomplete = inject(AutocompleteService);

  /** Kind of organisation; "edubase" searches the school register of the country. */
  readonly orgType = input('school');
  /** The service's word for a kind of school; only such schools are found. */
  readonly schoolType = input<string>();
  readonly activeOnly = input(false);
  readonly recentlyActiveOnly = input(false);
  readonly country = input<string>();
  readonly idsToExclude = input<readonly (number | string)[] | null>();
  /** Offers the typed text as well, as an organisation without an id. */
  readonly showSearchInList = input(true);
  readonly clearOnSelect = input(false);
  readonly header = input(true);
  readonly showIcon = input(true);
  /** Puts the focus into the field; off where the page is for something else. */
  readonly takesFocus = input(true);
  readonly declutter = input<boolean>();
  /** "outline" draws the field with a border all around. No screen sets it yet. */
  readonly style = input<string>();
  /** Label of the field in the decluttered display. */
  readonly placeholder = input<string>();
  readonly autoWidth = input(false, { transform: booleanAttribute });
  readonly fullWidth = input(false, { transform: booleanAttribute });
  readonly noBg = input(false, { transform: booleanAttribute });

  readonly optionSelected = output<OrgSearchResult>();
  /** What stands in the field now: the chosen organisation, or a mere text as one without an id. */
  readonly searchChanged = output<OrgSearchResult>();

  protected readonly field = new FormControl<string | OrgSearchResult>('', { nonNullable: true });
  protected readonly text = signal('');
  protected readonly found = signal<OrgSearchResult[] | null>([]);
  protected readonly searching = signal(false);
  /** Whether the whole list shows. The rest of a long one waits until nobody types. */
  private readonly isWhole = signal(false);
  protected readonly shown = computed(() => (this.isWhole() ? this.found() : this.found()?.slice(0, FIRST_SHOWN)));

  protected readonly minLength = this.autocomplete.minSearchLength;
  protected readonly isOutlined = computed(() => this.style() === 'outline' || this.store.settings.declutter);
  protected readonly isSchool = computed(() => ['school', 'edubase'].includes(this.orgType()));
  protected readonly hasFixedWidth = computed(
    () => !this.autoWidth() && !this.fullWidth() && !this.store.settings.hugeFont,
  );
  /** Whether the typed text is offered as well; not where just one organisation fits. */
  protected readonly offersText = computed(
    () => this.showSearchInList() && this.text().length > this.minLength && this.found()?.length !== 1,
  );

  /** Key of the text that says why the list is empty; empty where it isn't. */
  protected readonly whyEmpty = computed(() => {
    const text = this.text();
    if (!text) return '';
    if (text.length < this.minLength) return 'LOGIN.orgAutoComplete.keepTyping';
    if (!this.found()) return 'LOGIN.orgAutoComplete.failed';
    return this.found()?.length ? '' : 'LOGIN.orgAutoComplete.nothingFound';
  });

  /** What to search for. It is compared by content, since hosts may hand over a new list that says the same. */
  private readonly options = computed(
    () => ({
      type: this.orgType(),
      schoolType: this.schoolType(),
      activeOnly: this.activeOnly(),
      recentlyActiveOnly: this.recentlyActiveOnly(),
      country: this.country(),
      idsToExclude: this.idsToExclude(),
    }),
    { equal: (one, other) => JSON.stringify(one) === JSON.stringify(other) },
  );

  constructor() {
    const typed = this.field.valueChanges.pipe(filter(isText));
    typed.pipe(takeUntilDestroyed()).subscribe((text) => {
      this.text.set(text);
      this.searching.set(text.length >= this.minLength);
    });
    effect(() => {
      this.options();
      untracked(() => {
        if (this.field.value) this.field.setValue('');
      });
    });
    effect((onCleanup) => {
      this.found();
      this.isWhole.set(false);
      const pause = setTimeout(() => this.isWhole.set(true), PAUSE_MS);
      onCleanup(() => clearTimeout(pause));
    });
    toObservable(this.options)
      .pipe(
        switchMap((options) => this.autocomplete.setupAutocomplete({ ...options, search: typed })),
        takeUntilDestroyed(),
      )
      .subscribe((found) => {
        this.found.set(found);
        this.searching.set(false);
      });
    this.field.valueChanges.pipe(takeUntilDestroyed()).subscribe((value) => {
      this.searchChanged.emit(isText(value) ? { name: value } : value);
    });
  }

  protected select(org: OrgSearchResult): void {
    this.optionSelected.emit(org);
    if (this.clearOnSelect()) this.field.setValue('');
  }

  protected readonly nameOf = (value: string | OrgSearchResult | null): string =>
    isText(value) ? value : value ? plainText(value.name) : '';
}
