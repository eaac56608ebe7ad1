import { DOCUMENT, inject, Service } from '@angular/core';

/** Brings a theme's style sheet into the page when it is first needed. */
@Service()
export class ThemeLoaderService {
  private readonly document = inject(DOCUMENT);
  /** Themes that stand in the main style sheet. */
  private readonly inlinedThemes = new Set(['purple-default', 'purple']);
  /** The loads of style sheets by theme, also those that are done. */
  private readonly inflight = new Map<string, Promise<void>>();

  /** Resolves when the style sheet is in the page; a load that failed may be tried again. */
  ensure(id: string): Promise<void> {
    if (!id || this.inlinedThemes.has(id)) return Promise.resolve();
    const known = this.inflight.get(id);
    if (known) return known;
    const load = this.load(id);
    this.inflight.set(id, load);
    load.catch(() => this.inflight.delete(id));
    return load;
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
