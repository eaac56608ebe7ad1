/** Whether text runs right to left: by the element's own `dir` when it has one, else by the page's. */
export function isRtl(element?: Element | null): boolean {
  const direction = element?.getAttribute('dir') || (typeof document === 'undefined' ? '' : document.dir);
  return direction.toLowerCase() === 'rtl';
}
