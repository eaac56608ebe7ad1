import { Component, computed, input } from '@angular/core';

/** Cuts a text so that every second piece, beginning with the second, is a match. Upper and lower case don't matter. */
export function cutAtMatches(text: string, search: string): string[] {
  if (!search) return [text];
  const literal = search.replace(/[\\^$.*+?()[\]{}|]/g, '\\$&');
  return text.split(new RegExp(`(${literal})`, 'gi'));
}

/** Shows a text from outside without treating it as markup, and marks all matches of a search. */
@Component({
  selector: 'qlv-marked-text',
  template: `
    @for (part of parts(); track $index) {
      @if ($odd) {
        <mark class="search-highlight">{{ part }}</mark>
      } @else {
        <span>{{ part }}</span>
      }
    }
  `,
  styles: `
    mark {
      background: #ffeb3b;
      color: #000;
    }
  `,
})
export class MarkedTextComponent {
  readonly text = input.required<unknown>();
  readonly search = input('');

  protected readonly parts = computed(() => {
    const text = this.text();
    return cutAtMatches(Array.isArray(text) ? text.join('\n') : String(text ?? ''), this.search());
  });
}
