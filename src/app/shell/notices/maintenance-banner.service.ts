import { computed, inject, Service, signal } from '@angular/core';
import { TranslateService } from '@ngx-translate/core';
import { serverClock } from '#app/core/state/server-clock';
import { environment } from '#env';
import { currentAddress } from '#app/shell/routes/current-address';
import { chooseWindow, readBannerDocument, type MaintenanceBannerDocument } from './maintenance-window';

const CLOCK_MS = 60_000;

/** Announcements of the service's operators, fetched once and followed by the clock from then on. */
@Service()
export class MaintenanceBannerService {
  private readonly language = inject(TranslateService).currentLang;
  private readonly path = currentAddress();
  private readonly document = signal<MaintenanceBannerDocument | null>(null);
  private readonly country = signal<string | null>(null);
  private readonly now = signal(new Date(serverClock.now()));
  private started = false;

  readonly windows = computed(() => this.document()?.windows ?? []);
  readonly activeWindow = computed(() =>
    chooseWindow(this.document(), {
      now: this.now(),
      path: this.path(),
      language: this.language(),
      country: this.country(),
    }),
  );

  init(): void {
    if (this.started) return;
    this.started = true;
    setInterval(() => this.now.set(new Date(serverClock.now())), CLOCK_MS);
    void this.load();
  }

  /** Asks without the client's own headers, as the document is public. Without a document there is no banner. */
  private async load(): Promise<void> {
    try {
      const response = await fetch(environment.maintenanceBannerUrl);
      if (!response.ok) return;
      this.country.set(response.headers.get('dv_country'));
      this.document.set(readBannerDocument(await response.json()));
    } catch {
      this.document.set(null);
    }
  }
}
