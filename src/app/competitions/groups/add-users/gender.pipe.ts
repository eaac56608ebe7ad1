import { Pipe, type PipeTransform } from '@angular/core';

/** Gives the key of a gender's name. "n" means that it isn't known, and gives an empty text. */
@Pipe({ name: 'gender' })
export class GenderPipe implements PipeTransform {
  transform(gender: string | null | undefined): string {
    if (!gender || gender === 'n') return '';
    return gender === 'm' ? 'GENDER.m' : 'GENDER.f';
  }
}
