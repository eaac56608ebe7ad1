/**
 * A picture of a part of the screen, at twice its size there. Elements of the class "hide-screenshot" are left out.
 * A PNG keeps what is clear; a JPEG gets the ground that the element stands on.
 */
export async function pictureOf(element: HTMLElement, type: 'image/jpeg' | 'image/png' = 'image/jpeg'): Promise<Blob> {
  const { domToBlob } = await import('modern-screenshot');
  return domToBlob(element, {
    type,
    quality: 0.92,
    scale: 2,
    backgroundColor: type === 'image/jpeg' ? groundOf(element) : null,
    // Copying the theme's many variables to every element would take most of the time, and they are resolved already.
    includeStyleProperties: Array.from(getComputedStyle(element)).filter((name) => !name.startsWith('--')),
    filter: (node) => !(node instanceof Element && node.classList.contains('hide-screenshot')),
  });
}

/** The colour behind an element. */
export function groundOf(element: Element | null): string {
  if (!element) return 'white';
  const color = getComputedStyle(element).backgroundColor;
  return color.startsWith('rgb(') ? color : groundOf(element.parentElement);
}
