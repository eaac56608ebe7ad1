/**
 * Opens a new tab for an address that is still being loaded. Call it directly when the user presses the button, since
 * browsers block tabs that open later. If `address` rejects, this closes the tab and rejects too.
 */
export async function openWhenKnown(address: Promise<string>): Promise<void> {
  const tab = window.open('', '_blank');
  if (tab) tab.opener = null;
  try {
    const url = await address;
    if (tab) tab.location.replace(url);
    else window.open(url, '_blank', 'noopener');
  } catch (error) {
    tab?.close();
    throw error;
  }
}
