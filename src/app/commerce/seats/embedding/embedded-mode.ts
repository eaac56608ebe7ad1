import type { ActivatedRoute } from '@angular/router';
import type { ThemeService } from '#app/core/display/theme/theme.service';
import type { JwtService } from '#app/core/net/clients/jwt.service';
import type { AppStore } from '#app/core/state/app.store';
import { tabMemory } from '#app/core/storage/tab-memory';
import type { SeatPurchaseService } from '#app/commerce/seats/purchase/seat-purchase.service';
import { ServiceType } from '#app/commerce/seats/seat-purchase-codes';
import type { EmbeddedHostService } from './embedded-host.service';

const bodyClass = 'dv-embedded';
/** The session that the host page has handed in, with the address of the page that it is for. */
const sessionKey = 'seat_purchase_session';

interface EmbeddedMode {
  embedded: boolean;
  /** The product that the route names. */
  serviceTypeOverride: ServiceType | null;
}

/** The first thing that a page does when it buys for an existing organisation, inside a host page or not. */
export function initEmbeddedMode(
  route: ActivatedRoute,
  purchase: SeatPurchaseService,
  jwt: JwtService,
  host: EmbeddedHostService,
  store: AppStore,
  themes: ThemeService,
): EmbeddedMode {
  const { data, queryParamMap } = route.snapshot;
  const embedded = !!data['embedded'];
  const serviceTypeOverride = (data['serviceType'] as ServiceType | undefined) ?? null;
  purchase.setEmbedded(embedded);
  if (serviceTypeOverride) purchase.setServiceType(serviceTypeOverride);
  if (!embedded) return { embedded, serviceTypeOverride };

  const token = queryParamMap.get('token');
  if (token) {
    host.clearTokenFromAddress();
    // The address first opened has the token too: a later sign-in must not lead there.
    store.redirectUrl = null;
  }
  jwt.setEmbeddedJwt(keptSession(token));
  enterFrame(host, store);
  if (serviceTypeOverride === ServiceType.COGWICK) showSibling(store, themes);
  return { embedded, serviceTypeOverride };
}

/** When such a page closes, and before it resets the purchase. */
export function clearEmbeddedMode(jwt: JwtService): void {
  document.body.classList.remove(bodyClass);
  jwt.setEmbeddedJwt(null);
  tabMemory.set(sessionKey, null);
}

/** The bank's page leads back without it in the address: the tab keeps it as long as the page is open. */
function keptSession(token: string | null): string | null {
  const page = location.pathname;
  if (token) tabMemory.set(sessionKey, JSON.stringify({ token, page }));
  const kept = tabMemory.get<{ token: string; page: string }>(sessionKey);
  return kept?.page === page ? kept.token : token;
}

/** The page fills the frame, keeps its product, and its host may show it. */
export function enterFrame(host: EmbeddedHostService, store: AppStore): void {
  store.fullHeight = true;
  document.body.classList.add(bodyClass);
  host.notifyReady();
}

export function showSibling(store: AppStore, themes: ThemeService): void {
  store.siteView = ServiceType.COGWICK;
  store.defaultTheme = 'cyan';
  void themes.setMaterialTheme('cyan');
}
