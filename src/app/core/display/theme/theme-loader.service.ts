import { DOCUMENT, inject, Service } from '@angular/core';
import { once } from '#app/core/platform/once';

/** Brings a theme's style sheet into the page when it is first needed. */
@Service()
export class ThemeLoaderService {
  private readonly document = inject(DOCUMENT);
  /** Themes that stand in the main style sheet. */
  private readonly inlinedThemes = new Set(['purple-default', 'purple']);
  private readonly loaded = once((id: string) => this.load(id));

  /** Resolves when the style sheet is in the page; a load that failed may be tried again. */
  ensure(id: string): Promise<void> {
    return !id || this.inlinedThemes.has(id) ? Promise.resolve() : this.loaded(id);
  }

  private load(id: string): Promise<void> {
    return new Promise((resolve, reject) => {
      const link = this.document.createElement('link');
      link.rel = 'stylesheet';
      link.href = `assets/themes/${encodeURIComponent(id)}.css`;
      link.dataset['theme'] = id;
      link.onload = () => resolve();
      link.onerror = () => {
        link.remove();
        reject(new Error(`Failed to load theme stylesheet: ${id}`));
      };
      this.document.head.append(link);
    });
  }

  // No screen asks for what follows yet

  registerInlined(id: string): void {
    if (id) this.inlinedThemes.add(id);
  }
}
