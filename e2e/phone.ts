import type { Page } from '@playwright/test';

type Plugins = Record<string, object>;

/** From now on the page runs inside an Android app that brings these plugins. Their calls are answered in the journey. */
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
