/**
 * Whether text runs right to left, by the element's own `dir` or, without one, by the page's. No screen uses it yet.
 */
export function isRtl(element?: Element | null): boolean {
  const direction = element?.getAttribute('dir') || (typeof document === 'undefined' ? '' : document.dir);
  return direction.toLowerCase() === 'rtl';
}
