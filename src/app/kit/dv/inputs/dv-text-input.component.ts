import { afterRenderEffect, Component, computed, forwardRef, input, signal, viewChild } from '@angular/core';
import { type ControlValueAccessor, NG_VALUE_ACCESSOR } from '@angular/forms';
import { MatError, MatFormField, MatHint, MatLabel, MatPrefix, MatSuffix } from '@angular/material/form-field';
import { MatInput } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';
import { DvIconComponent } from '#app/kit/dv/icons/dv-icon.component';

/** Characters that mean something to markup, queries and command lines. */
const filtered = /[<>"'`;\\]/g;

/** A single line of text, alone or in a form. */
@Component({
  selector: 'dv-text-input',
  imports: [DvIconComponent, MatError, MatFormField, MatHint, MatInput, MatLabel, MatPrefix, MatSuffix, TranslatePipe],
  template: `
    <mat-form-field
      class="dv-input {{ bg() }}"
      [class.bare]="!showHint() && !errorText()"
      [appearance]="appearance()"
      subscriptSizing="dynamic"
    >
      @if (label()) {
        <mat-label
          >{{ label() }}
          @if (required()) {
            <span aria-hidden="true">&nbsp;*</span>
          }
        </mat-label>
      }
      @if (prefixIcon(); as icon) {
        <dv-icon matPrefix class="prefix" [fontIcon]="icon" [isSolid]="true" />
      }
      <input
        matInput
        [type]="type()"
        [placeholder]="placeholder()"
        [disabled]="disabled() || formDisabled()"
        [readonly]="readonly()"
        [value]="value()"
        [attr.maxlength]="maxLength()"
        [attr.data-cy]="dataCy()"
        [attr.autocomplete]="autocomplete()"
        [attr.aria-required]="required() || null"
        (input)="typed($event)"
        (blur)="touched()"
      />
      @if (suffixIcon(); as icon) {
        <dv-icon matSuffix class="suffix" [fontIcon]="icon" [isSolid]="true" />
      }
      <span matSuffix><ng-content select="[suffix]" /></span>
      @if (showHint()) {
        <mat-hint align="start">{{
          'COMMON.charactersUsed' | translate: { count: value().length, max: maxLength() }
        }}</mat-hint>
      }
      @if (errorText()) {
        <mat-error>{{ errorText() }}</mat-error>
      }
    </mat-form-field>
  `,
  styles: `
    :host {
      display: block;
    }
    mat-form-field {
      inline-size: 100%;
      border-radius: var(--radius-md);
    }
    .bare {
      --mat-form-field-container-height: 48px;
      --mat-form-field-container-vertical-padding: 12px;
    }
    .prefix {
      margin-inline: 12px 8px;
    }
    .suffix {
      padding-inline-end: 12px;
    }
  `,
  providers: [{ provide: NG_VALUE_ACCESSOR, useExisting: forwardRef(() => DvTextInputComponent), multi: true }],
})
export class DvTextInputComponent implements ControlValueAccessor {
  readonly appearance = input<'outline' | 'fill'>('outline');
  readonly label = input<string>();
  /** Class of the field's background. */
  readonly bg = input('bg-white');
  readonly placeholder = input('');
  readonly type = input('text');
  /** Symbols of the icon font. */
  readonly prefixIcon = input<string>();
  readonly suffixIcon = input<string>();
  readonly disabled = input(false);
  /** Locks the field for a moment, without taking the focus away. */
  readonly readonly = input(false);
  /** Shows how many characters are used. */
  readonly showHint = input(false);
  readonly maxLength = input<number>();
  /** Takes out characters such as "<" and ";", and also apostrophes: not for names of people. */
  readonly sanitize = input(false);
  /** Marks the field as required; the form itself checks it. */
  readonly required = input(false);
  readonly autocomplete = input<string>();
  /** Name by which tests can find the field. */
  readonly dataCy = input<string>();
  /** Text of the error. The field shows an error exactly while this is set. */
  readonly errorText = input<string>();

  protected readonly value = signal('');
  protected readonly formDisabled = signal(false);
  private readonly field = viewChild.required(MatInput);
  private readonly failed = computed(() => !!this.errorText());

  protected changed: (value: string) => void = () => undefined;
  protected touched: () => void = () => undefined;

  constructor() {
    afterRenderEffect(() => {
      const field = this.field();
      field.errorState = this.failed();
      field.stateChanges.next();
    });
  }

  writeValue(value: string | null | undefined): void {
    this.value.set(this.clean(value == null ? '' : String(value)));
  }
  registerOnChange(changed: (value: string) => void): void {
    this.changed = changed;
  }
  registerOnTouched(touched: () => void): void {
    this.touched = touched;
  }
  setDisabledState(disabled: boolean): void {
    this.formDisabled.set(disabled);
  }

  protected typed(event: Event): void {
    const field = event.target as HTMLInputElement;
    const text = this.clean(field.value);
    if (text !== field.value) {
      // Fields for e-mail addresses and numbers don't tell where their caret is.
      const caret = field.selectionStart && field.selectionStart - (field.value.length - text.length);
      field.value = text;
      if (caret !== null) field.setSelectionRange(caret, caret);
    }
    this.value.set(text);
    this.changed(text);
  }

  private clean(text: string): string {
    return this.sanitize() ? text.replace(filtered, '') : text;
  }
}
