/*
 * Turns the ids in the page's address into a purchase for an organisation that already exists.
 * Embedded mode is set up first, because the service type that it may bring decides what the
 * purchase is told next. The caller gets plain values that are read once, while the purchase
 * service holds the state that the wizard then works on.
 */
import { DestroyRef, inject } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { AppInfoService } from '#app/core/config/app-info.service';
import { ThemeService } from '#app/core/display/theme/theme.service';
import { JwtService } from '#app/core/net/clients/jwt.service';
import { AppStore } from '#app/core/state/app.store';
import { clearEmbeddedMode, initEmbeddedMode } from '#app/commerce/seats/embedding/embedded-mode';
import { EmbeddedHostService } from '#app/commerce/seats/embedding/embedded-host.service';
import { SeatPurchaseService } from '#app/commerce/seats/purchase/seat-purchase.service';
import { type PurchaseIntent, PurchaseOrgType, type ServiceType } from '#app/commerce/seats/seat-purchase-codes';

interface ExistingBuyer {
  orgId: number;
  userId: number;
  /** True if the page's address names both the organisation and its user. */
  isKnown: boolean;
  serviceType: ServiceType;
  embedded: boolean;
}

/** Prepares the purchase for the organisation that the page's address names. Call it in an injection context. */
export function openForExistingBuyer(intent: PurchaseIntent): ExistingBuyer {
  const route = inject(ActivatedRoute);
  const purchase = inject(SeatPurchaseService);
  const jwt = inject(JwtService);
  const store = inject(AppStore);
  const host = inject(EmbeddedHostService);
  const mode = initEmbeddedMode(route, purchase, jwt, host, store, inject(ThemeService));
  // Ties the end of embedded mode to the component whose field initialiser calls this function.
  inject(DestroyRef).onDestroy(() => clearEmbeddedMode(jwt));

  const { paramMap } = route.snapshot;
  // A missing parameter is null and becomes 0, and text that isn't a number becomes NaN. Both are
  // falsy: '201' and '7' give 201, 7 and a true `isKnown`, but '201' alone gives 201, 0 and false.
  const [orgId, userId] = ['orgId', 'userId'].map((name) => Number(paramMap.get(name)));
  const serviceType = mode.serviceTypeOverride ?? inject(AppInfoService).config.build.service;
  purchase.setServiceType(serviceType);
  purchase.setOrgType(store.isTutor ? PurchaseOrgType.TUTOR : PurchaseOrgType.FAMILY);
  purchase.setIntent(intent);
  const isKnown = !!orgId && !!userId;
  if (isKnown) purchase.setExistingOrgContext(orgId, userId);
  return { orgId, userId, isKnown, serviceType, embedded: mode.embedded };
}
