import { inject } from '@angular/core';
import { Router } from '@angular/router';
import { AppStore } from '#app/core/state/app.store';
import { MessageService } from '#app/kit/dialogs/message.service';
import { hubHome } from './hub-home';

/**
 * Opens a page that needs a connection below the toolbar; without one it says so and leads to the hub.
 * Call it where you inject. True when the page may go on.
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
