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
    element.addEventListener('load', () => resolve());
    element.addEventListener('error', () => {
      element.remove();
      reject(new Error(`Failed to load script: ${address}`));
    });
  });
  underWay.set(element, loaded);
  document.head.append(element);
  return loaded;
}
