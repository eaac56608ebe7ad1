import { createApplication } from '@angular/platform-browser';
import { environment } from '#env';
import { paymentsEnabled } from '#app/core/config/product-config';
import { ErrorReportService } from '#app/core/platform/error-report.service';
import { loadScript } from '#app/core/platform/load-script';
import { keepSymbols } from '#app/kit/dv/icons/keep-symbols';
import { keepFocus } from '#app/kit/focus/keep-focus';
import { guardPresses } from '#app/kit/presses/press-guard';
import { showAnswers } from '#app/kit/presses/show-answers';
import { RootComponent } from '#app/shell/start/root.component';
import { drawBeforeEnter } from '#app/shell/start/enter-key';
import { showStartFailure } from '#app/shell/start/start-failure';
import { appConfig } from './app/app.config';

/** A value under this key of the browser's local storage keeps the console of a production build talking. */
const CONSOLE_KEY = 'qlvo_debugger';

function keepsConsole(): boolean {
  try {
    return !environment.production || !!localStorage.getItem(CONSOLE_KEY);
  } catch {
    return false;
  }
}

/** Phone builds that sell fetch the payment provider's script at once. On the web, the page that needs it does. */
function addPaymentLibrary(): void {
  if (!paymentsEnabled || !environment.paymentLibraryUrl) return;
  loadScript(environment.paymentLibraryUrl).catch((error) => console.warn(error));
}

async function start(): Promise<void> {
  if (!keepsConsole()) {
    for (const [name, method] of Object.entries(console)) {
      if (typeof method === 'function') Object.assign(console, { [name]: () => undefined });
    }
  }
  keepSymbols();
  addPaymentLibrary();
  const application = await createApplication(appConfig);
  guardPresses(document);
  showAnswers(document);
  keepFocus(application);
  drawBeforeEnter(application);
  try {
    application.bootstrap(RootComponent);
  } catch (error) {
    application.injector.get(ErrorReportService).captureCritical(error, { tags: { startup_stage: 'root' } });
    throw error;
  }
}

start().catch((error) => {
  console.error(error);
  showStartFailure();
});
