import { Component, computed, input } from '@angular/core';

/** The text cut at every match, which stand at the odd places. Letter case doesn't count. */
export function cutAtMatches(text: string, search: string): string[] {
  if (!search) return [text];
  const literal = search.replace(/[\\^$.*+?()[\]{}|]/g, '\\$&');
  return text.split(new RegExp(`(${literal})`, 'gi'));
}

/** A text from outside, shown as it is, with whatever was searched for marked. */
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
