/*
 * Lets templates write amounts with money; a missing amount gives an empty text, zero doesn't.
 */
import { Pipe, type PipeTransform } from '@angular/core';
import { money } from './money';

@Pipe({ name: 'money' })
export class MoneyPipe implements PipeTransform {
  transform(amount: number | null | undefined, currency: string | undefined): string {
    return amount == null ? '' : money(amount, currency);
  }
}
