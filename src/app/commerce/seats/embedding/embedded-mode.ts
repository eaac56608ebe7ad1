import type { ActivatedRoute } from '@angular/router';
import type { ThemeService } from '#app/core/display/theme/theme.service';
import type { JwtService } from '#app/core/net/clients/jwt.service';
import type { AppStore } from '#app/core/state/app.store';
import { tabMemory } from '#app/core/storage/tab-memory';
import type { SeatPurchaseService } from '#app/commerce/seats/purchase/seat-purchase.service';
import { ServiceType } from '#app/commerce/seats/seat-purchase-codes';
import type { EmbeddedHostService } from './embedded-host.service';

const bodyClass = 'dv-embedded';
/** The tab remembers under this key the session that the host page passed in, and whose it is. */
const sessionKey = 'seat_purchase_session';

interface EmbeddedMode {
  embedded: boolean;
  /** The product that the route names; null where it is the client's own. */
  serviceTypeOverride: ServiceType | null;
}

/**
 * Prepares a page that sells to an existing organisation, inside a host page or not. Call it before anything else
 * there.
 */
export function initEmbeddedMode(
  route: ActivatedRoute,
  purchase: SeatPurchaseService,
  jwt: JwtService,
  host: EmbeddedHostService,
  store: AppStore,
  themes: ThemeService,
): EmbeddedMode {
  const { data, paramMap, queryParamMap } = route.snapshot;
  const embedded = !!data['embedded'];
  const serviceTypeOverride = (data['serviceType'] as ServiceType | undefined) ?? null;
  purchase.setEmbedded(embedded);
  if (serviceTypeOverride) purchase.setServiceType(serviceTypeOverride);
  if (!embedded) return { embedded, serviceTypeOverride };

  const token = queryParamMap.get('token');
  if (token) {
    host.clearTokenFromAddress();
    // The address that was first opened holds the token as well, and a later sign-in must not lead back to it.
    store.redirectUrl = null;
  }
  jwt.setEmbeddedJwt(keptSession(token, `${paramMap.get('orgId')}/${paramMap.get('userId')}`));
  enterFrame(host, store);
  if (serviceTypeOverride === ServiceType.COGWICK) showSibling(store, themes);
  return { embedded, serviceTypeOverride };
}

/** Ends what `initEmbeddedMode` began. Call it when the page closes, before the purchase is reset. */
export function clearEmbeddedMode(jwt: JwtService): void {
  document.body.classList.remove(bodyClass);
  jwt.setEmbeddedJwt(null);
}

/**
 * Remembers the token for all pages that sell to this buyer: after a reload, on the next page and after a visit to the
 * bank's page it is missing from the address.
 */
function keptSession(token: string | null, buyer: string): string | null {
  if (token) tabMemory.set(sessionKey, JSON.stringify({ token, buyer }));
  const kept = tabMemory.get<{ token: string; buyer: string }>(sessionKey);
  return kept?.buyer === buyer ? kept.token : token;
}

/** Lets the purchase fill the host page's frame, and tells the host that it can show it. */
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
