import { Service } from '@angular/core';
import { Capacitor, registerPlugin } from '@capacitor/core';
import { type PhonePlugins } from './phone-plugins';

/** Gives access to the phone app around the client. In a browser there is no app, and no plugin. */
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

  /** Gives a plugin of the app, or undefined where the app doesn't have it. */
  plugin<Name extends keyof PhonePlugins>(name: Name): PhonePlugins[Name] | undefined {
    if (!this.isPhoneApp || !Capacitor.isPluginAvailable(name)) return undefined;
    if (!this.plugins.has(name)) this.plugins.set(name, registerPlugin<PhonePlugins[Name]>(name));
    return this.plugins.get(name) as PhonePlugins[Name];
  }
}
