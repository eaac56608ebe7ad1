import type { Page } from '@playwright/test';

type Plugins = Record<string, object>;

/** Has the page run inside an Android app with these plugins, from now on. The journey answers their calls. */
export async function runInPhoneApp(page: Page, plugins: Plugins): Promise<void> {
  await page.exposeFunction('callPlugin', (name: string, method: string, options: unknown) =>
    Reflect.get(plugins[name], method)(options),
  );
  const headers = Object.entries(plugins).map(([name, plugin]) => ({
    name,
    methods: Object.keys(plugin).map((method) => ({ name: method, rtype: 'promise' })),
  }));
  await page.addInitScript((PluginHeaders) => {
    const nativePromise = (...call: unknown[]) => Reflect.get(window, 'callPlugin')(...call);
    Object.assign(window, { androidBridge: {}, Capacitor: { PluginHeaders, nativePromise } });
  }, headers);
}
