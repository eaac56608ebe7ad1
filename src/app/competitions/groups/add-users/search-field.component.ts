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
} from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { FormControl, ReactiveFormsModule } from '@angular/forms';
import { MatProgressBar } from '@angular/material/progress-bar';
import { TranslatePipe } from '@ngx-translate/core';
import { StopPropegationDirective } from '#app/kit/dialogs/frame/stop-propegation.directive';
import { DvTextInputComponent } from '#app/kit/dv/inputs/dv-text-input.component';
import {
  type Candidate,
  ClassSearchAutocompleteService,
  type FoundClass,
  type SearchAutocomplete,
  UserSearchAutocompleteService,
} from './search-autocomplete.service';

@Directive()
abstract class SearchField<T> implements OnInit {
  protected abstract readonly autocompleteService: SearchAutocomplete<T>;
  private readonly destroyRef = inject(DestroyRef);

  /** Is searched for at once. */
  readonly startSearch = input<string>();
  readonly resultsUpdated = output<T[]>();

  protected readonly field = new FormControl('', { nonNullable: true });
  protected readonly text = toSignal(this.field.valueChanges, { initialValue: '' });

  constructor() {
    const host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
    afterNextRender(() => host.querySelector('input')?.focus());
  }

  ngOnInit(): void {
    this.autocompleteService
      .setupAutocomplete(this.field.valueChanges)
      .pipe(takeUntilDestroyed(this.destroyRef))
      .subscribe((results) => this.resultsUpdated.emit(results));
    const start = this.startSearch();
    if (start) this.field.setValue(start);
  }
}

const imports = [DvTextInputComponent, MatProgressBar, ReactiveFormsModule, StopPropegationDirective, TranslatePipe];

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
