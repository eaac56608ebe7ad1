/*
 * Searches while the user types and tells the host what was found. The base class owns the text
 * control, sends its changes through an autocomplete service and emits the results; the two
 * components add only their service and placeholder, and share one template.
 */
import {
  afterNextRender,
  Component,
  DestroyRef,
  Directive,
  ElementRef,
  inject,
  input,
  type OnInit,
  output,
  signal,
} from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { FormControl, ReactiveFormsModule } from '@angular/forms';
import { MatProgressBar } from '@angular/material/progress-bar';
import { TranslatePipe } from '@ngx-translate/core';
import { StopPropegationDirective } from '#app/kit/dialogs/frame/stop-propegation.directive';
import { DvLinkComponent } from '#app/kit/dv/buttons/dv-link.component';
import { DvTextInputComponent } from '#app/kit/dv/inputs/dv-text-input.component';
import {
  type Candidate,
  ClassSearchAutocompleteService,
  type FoundClass,
  type SearchAutocomplete,
  UserSearchAutocompleteService,
} from './search-autocomplete.service';

/**
 * The decorator has no selector; it is there so that Angular handles the inputs, outputs and
 * lifecycle hook that the components inherit.
 */
@Directive()
abstract class SearchField<T> implements OnInit {
  /**
   * Set by the subclass after the base constructor has run, so it can't be used before ngOnInit.
   */
  protected abstract readonly autocompleteService: SearchAutocomplete<T>;
  private readonly destroyRef = inject(DestroyRef);

  /** A text that is searched for as soon as the field appears. No host passes it yet. */
  readonly startSearch = input<string>();
  /** Tells the results. Null while too little is typed, and after a search that has failed. */
  readonly resultsUpdated = output<T[] | null>();

  protected readonly field = new FormControl('', { nonNullable: true });
  /**
   * Subscribes at construction, ahead of the search in ngOnInit. So isTooShort already sees the
   * new text when results arrive in the same turn, as those of the class search do.
   */
  protected readonly text = toSignal(this.field.valueChanges, { initialValue: '' });
  protected readonly failed = signal(false);

  constructor() {
    const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    // The input element doesn't exist until the template has been rendered.
    afterNextRender(() => host.querySelector('input')?.focus());
  }

  ngOnInit(): void {
    this.autocompleteService
      .setupAutocomplete(this.field.valueChanges)
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe((results) => {
        // Only null means failure; an empty array is truthy and clears an earlier one.
        this.failed.set(!results);
        // The service gives an empty list for a text that is too short. Null in its place lets the
        // host tell "not searched" from "nothing found".
        this.resultsUpdated.emit(this.isTooShort() ? null : results);
      });
    const start = this.startSearch();
    // Comes after the subscription, since valueChanges doesn't repeat earlier values to a late
    // subscriber.
    if (start) this.field.setValue(start);
  }

  /**
   * With a minimum of 3, "An" is too short for users; with 1, only an empty text is too short for
   * classes.
   */
  protected isTooShort(): boolean {
    return this.text().length < this.autocompleteService.minSearchLength;
  }
}

const imports = [
  DvLinkComponent,
  DvTextInputComponent,
  MatProgressBar,
  ReactiveFormsModule,
  StopPropegationDirective,
  TranslatePipe,
];

@Component({ selector: 'qlv-user-search', imports, templateUrl: './search-field.component.html' })
export class UserSearchComponent extends SearchField<Candidate> {
  protected readonly autocompleteService = inject(UserSearchAutocompleteService);
  protected readonly placeholder = 'competitionAddGroupUsersDialog.typeTheUsersName';
}

@Component({ selector: 'qlv-class-search', imports, templateUrl: './search-field.component.html' })
export class ClassSearchComponent extends SearchField<FoundClass> {
  protected readonly autocompleteService = inject(ClassSearchAutocompleteService);
  protected readonly placeholder = 'competitionAddGroupUsersDialog.beginTypingTheClassName';
}
