import { inject } from '@angular/core';
import { Router } from '@angular/router';

/**
 * Gives a function that names a user (`u`) or an organisation (`o`) in the address of the staff's tools, so that a reload
 * or a copied link shows what is on the screen.
 */
export function idInAddress(parameter: 'u' | 'o'): (id: number) => void {
  const router = inject(Router);
  return (id) =>
    void router.navigate([], { queryParams: { [parameter]: id }, queryParamsHandling: 'merge', replaceUrl: true });
}
