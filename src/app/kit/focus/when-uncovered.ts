/** The page beneath an open dialog, which marks it so. */
const coveredPage = 'body > [aria-hidden="true"]';

/**
 * Calls back for an element of the page, at once or as soon as no dialog lies over it any more: an open dialog keeps the
 * focus.
 */
export function whenUncovered(element: Element, callback: () => void): void {
  const page = element.closest(coveredPage);
  if (!page) {
    callback();
    return;
  }
  const observer = new MutationObserver(() => {
    observer.disconnect();
    whenUncovered(element, callback);
  });
  observer.observe(page, { attributeFilter: ['aria-hidden'] });
}
