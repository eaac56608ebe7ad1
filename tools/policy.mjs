/**
 * The Content-Security-Policy that a build runs under, for the web host to send with every page. It names the start
 * page's own scripts by their content, and so changes with them.
 */
import { createHash } from 'node:crypto';

const hashOf = (script) => `'sha256-${createHash('sha256').update(script).digest('base64')}'`;

/**
 * The addresses that an entry of the setting `purchaseHosts` allows.
 * @param entry of that setting
 */
const sourcesOf = (entry) => {
  if (entry.includes('://')) return [entry];
  return entry.startsWith('*.') ? [`https://${entry.slice(2)}`, `https://${entry}`] : [`https://${entry}`];
};

/**
 * @param page the built start page
 * @param environment the settings that it was built with
 */
export function policyOf(page, environment) {
  const inline = [...page.matchAll(/<script>([^]*?)<\/script>/g)].map(([, script]) => hashOf(script));
  const { paymentLibraryUrl, fastSpringScriptUrl, seatCheckoutScriptUrl } = environment;
  const payment = [paymentLibraryUrl, fastSpringScriptUrl, seatCheckoutScriptUrl]
    .filter(Boolean)
    .map((address) => new URL(address).origin);
  // The local service is reached without encryption.
  const anywhere = environment.userAPI.startsWith('https:') ? ['https:'] : ['https:', 'http:'];
  const rules = {
    'default-src': ["'self'"],
    'script-src': ["'self'", ...inline, ...new Set(payment)],
    'style-src': ["'self'", "'unsafe-inline'"],
    'img-src': ["'self'", 'data:', 'blob:', ...anywhere],
    'media-src': ["'self'", 'data:', 'blob:', ...anywhere],
    'font-src': ["'self'", 'data:'],
    'connect-src': ["'self'", 'data:', 'blob:', ...anywhere, ...anywhere.map((scheme) => scheme.replace('http', 'ws'))],
    'frame-src': ["'self'", 'blob:', ...anywhere],
    'worker-src': ["'self'", 'blob:'],
    'object-src': ["'none'"],
    'base-uri': ["'self'"],
    'frame-ancestors': ["'self'", ...environment.purchaseHosts.flatMap(sourcesOf)],
  };
  return Object.entries(rules)
    .map(([name, sources]) => [name, ...sources].join(' '))
    .join('; ');
}
