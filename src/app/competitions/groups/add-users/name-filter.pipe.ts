import { Pipe, type PipeTransform } from '@angular/core';

/** Keeps the users or classes whose name contains a text; capitals don't matter. */
@Pipe({ name: 'nameFilter' })
export class NameFilterPipe implements PipeTransform {
  transform<T extends { name?: string; first_name?: string; last_name?: string }>(
    items: readonly T[] | null | undefined,
    text: string | null | undefined,
  ): readonly T[] {
    if (!items || !text) return items ?? [];
    return items.filter(({ name, first_name, last_name }) =>
      (name || `${first_name} ${last_name}`).toLowerCase().includes(text.toLowerCase()),
    );
  }
}
