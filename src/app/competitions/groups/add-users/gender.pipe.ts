import { Pipe, type PipeTransform } from '@angular/core';

/** "n" stands for a gender that is not told, and reads as nothing. */
@Pipe({ name: 'gender' })
export class GenderPipe implements PipeTransform {
  transform(gender: string | null | undefined): string {
    if (!gender || gender === 'n') return '';
    return gender === 'm' ? 'Male' : 'Female';
  }
}
