import { DOCUMENT, effect, inject } from '@angular/core';

const wearers = new Map<string, number>();

/**
 * Keeps a class on the document's root while any component asks for it. A rule with `:has()` needs no code, but then
 * browsers style the root, with all that it hands down, anew after every change of the page.
 */
export function rootClass(name: string, wanted: () => unknown = () => true): void {
  const { classList } = inject(DOCUMENT).documentElement;
  const count = (change: 1 | -1) => {
    const left = (wearers.get(name) ?? 0) + change;
    wearers.set(name, left);
    classList.toggle(name, left > 0);
  };
  effect((onCleanup) => {
    if (!wanted()) return;
    count(1);
    onCleanup(() => count(-1));
  });
}
