/**
 * Shows an address that is still asked for in a new tab. Call it with the press: a browser may block a tab that only
 * opens with the answer. It rejects as `address` does, without leaving an empty tab behind.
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
