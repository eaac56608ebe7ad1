import type { AbstractControl, ValidationErrors, ValidatorFn } from '@angular/forms';
import { SwearWordList } from './swear-word-list';

export class ProfanityFilter {
  private static pattern?: RegExp;

  /** Finds listed words as whole words, in any letter case. */
  static isProfane(text: string): boolean {
    ProfanityFilter.pattern ??= new RegExp(
      SwearWordList.SWEAR_WORD_LIST.map((entry) => `\\b${atob(entry).replace(/\W/g, '\\$&')}\\b`).join('|'),
      'i',
    );
    return ProfanityFilter.pattern.test(text);
  }
}

/** Refuses listed words, with the error that other fields have for letters that they don't take. */
export const swearWordValidator: ValidatorFn = ({ value }: AbstractControl<unknown>): ValidationErrors | null =>
  value && ProfanityFilter.isProfane(String(value)) ? { invalidCharacters: { value } } : null;
