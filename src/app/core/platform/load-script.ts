/** Nobody waits longer for a script, however slow the line. */
const PATIENCE_MS = 30_000;

const underWay = new WeakMap<Element, Promise<void>>();

/**
 * Puts a script into the page, once: further calls for the same address wait for the same load. A script that failed is
 * taken out again, so that another try can succeed.
 */
export function loadScript(address: string, attributes: Readonly<Record<string, string>> = {}): Promise<void> {
  const present = [...document.scripts].find((script) => script.getAttribute('src') === address);
  if (present) return underWay.get(present) ?? Promise.resolve();
  const element = document.createElement('script');
  for (const [name, value] of Object.entries({ src: address, ...attributes })) element.setAttribute(name, value);
  const loaded = new Promise<void>((resolve, reject) => {
    const fail = () => {
      element.remove();
      reject(new Error(`Failed to load script: ${address}`));
    };
    const limit = setTimeout(fail, PATIENCE_MS);
    element.addEventListener('error', fail);
    element.addEventListener('load', () => {
      clearTimeout(limit);
      resolve();
    });
  });
  underWay.set(element, loaded);
  document.head.append(element);
  return loaded;
}
