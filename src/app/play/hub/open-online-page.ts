import { inject } from '@angular/core';
import { Router } from '@angular/router';
import { AppStore } from '#app/core/state/app.store';
import { MessageService } from '#app/kit/dialogs/message.service';
import { hubHome } from './hub-home';

/**
 * Prepares a page that needs a connection. Without one it says so and leads to the hub. Call it where you inject.
 * @returns whether the page may go on
 */
export function openOnlinePage(): boolean {
  const store = inject(AppStore);
  if (store.offline) {
    inject(MessageService).offlineMessage();
    void inject(Router).navigateByUrl(hubHome(store), { replaceUrl: true });
    return false;
  }
  store.fullHeight = false;
  return true;
}
