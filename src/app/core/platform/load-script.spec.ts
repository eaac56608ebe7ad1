/*
 * Takes one address through an error event, a timeout and a success, and counts its script
 * elements in the page.
 */
import { loadScript } from './load-script';

describe('loadScript', () => {
  const address = 'https://scripts.example/builder.js';
  const inPage = () => document.querySelectorAll<HTMLScriptElement>(`script[src="${address}"]`);

  it('adds a script once for all who ask, and again after a failure', async () => {
    const failing = [loadScript(address), loadScript(address)];
    expect(inPage()).toHaveLength(1);
    inPage()[0].dispatchEvent(new Event('error'));
    for (const load of failing) await expect(load).rejects.toThrow(`Failed to load script: ${address}`);
    expect(inPage()).toHaveLength(0);

    // The fake clock must be there before loadScript sets its time limit.
    vi.useFakeTimers();
    // Expects the rejection before the clock moves, so that it is handled when it comes.
    const hanging = expect(loadScript(address)).rejects.toThrow(address);
    await vi.advanceTimersByTimeAsync(30_000);
    vi.useRealTimers();
    await hanging;

    const loading = loadScript(address, { id: 'builder', 'data-shop': 'seats' });
    const [script] = inPage();
    expect([script.id, script.dataset['shop']]).toEqual(['builder', 'seats']);
    script.dispatchEvent(new Event('load'));
    await loading;
    await loadScript(address);
    expect(inPage()).toHaveLength(1);
    // A script left behind would answer a later call for this address.
    script.remove();
  });
});
