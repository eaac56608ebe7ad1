import { isMissingCode } from '#app/core/platform/missing-code';

/**
 * Imports code without which a page goes on, so that nobody reloads it. Firefox and older versions of Chrome never ask
 * again for a script that they failed to fetch, unless its address is another one: so the second try has a mark on it.
 * Safari asks again, and doesn't tell the address.
 *
 * Only for what nothing else imports: it could be there twice.
 */
export async function loadCode<Module>(load: () => Promise<Module>): Promise<Module> {
  try {
    return await load();
  } catch (failure) {
    const [address] = /\w+:\/\/\S+/.exec(String(failure)) ?? [];
    if (!address || !isMissingCode(failure)) throw failure;
    const marked = new URL(address);
    marked.searchParams.set('again', String(Date.now()));
    return import(/* @vite-ignore */ marked.href);
  }
}
