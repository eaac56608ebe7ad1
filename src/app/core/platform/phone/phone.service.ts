import { Service } from '@angular/core';
import { Capacitor, registerPlugin } from '@capacitor/core';
import { type PhonePlugins } from './phone-plugins';

/** The phone app around the client. In a browser there is none, and every plugin is absent. */
@Service()
export class PhoneService {
  private readonly plugins = new Map<keyof PhonePlugins, unknown>();

  get isPhoneApp(): boolean {
    return Capacitor.isNativePlatform();
  }

  get platform(): 'web' | 'ios' | 'android' {
    const platform = Capacitor.getPlatform();
    return platform === 'ios' || platform === 'android' ? platform : 'web';
  }

  /** The plugin, or nothing where the app does not bring it. */
  plugin<Name extends keyof PhonePlugins>(name: Name): PhonePlugins[Name] | undefined {
    if (!this.isPhoneApp || !Capacitor.isPluginAvailable(name)) return undefined;
    if (!this.plugins.has(name)) this.plugins.set(name, registerPlugin<PhonePlugins[Name]>(name));
    return this.plugins.get(name) as PhonePlugins[Name];
  }
}
