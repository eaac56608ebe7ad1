import { Pipe, type PipeTransform } from '@angular/core';

/** The values of an enumeration, for lists of options. No screen uses it yet. */
@Pipe({ name: 'enumToArray' })
export class EnumToArrayPipe implements PipeTransform {
  transform<T extends object>(members: T): T[keyof T][] {
    return Object.entries(members)
      .filter(([name, value]) => Number.isNaN(Number(name)) && ['number', 'string'].includes(typeof value))
      .map(([, value]) => value);
  }
}
