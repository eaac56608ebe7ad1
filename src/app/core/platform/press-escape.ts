/** Does what the Escape key does: an open list closes first, then the dialog that it belongs to. */
export function pressEscape(document: Document): void {
  // What lies over the page reads the old `keyCode`.
  document.body.dispatchEvent(new KeyboardEvent('keydown', { key: 'Escape', keyCode: 27, bubbles: true }));
}
