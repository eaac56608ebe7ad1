/** Does what the Escape key does: an open list closes first, then the dialog that it belongs to. */
export function pressEscape(document: Document): void {
  // What lies over the page reads the old `keyCode`. One poster closes only when the key is released.
  for (const type of ['keydown', 'keyup'])
    document.body.dispatchEvent(new KeyboardEvent(type, { key: 'Escape', keyCode: 27, bubbles: true }));
}
