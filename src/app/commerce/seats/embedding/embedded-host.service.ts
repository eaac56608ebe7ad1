import { DOCUMENT, inject, Service } from '@angular/core';
import { Router } from '@angular/router';
import { environment } from '#env';
import { tabMemory } from '#app/core/storage/tab-memory';
import type { EmbeddedCompletionMode, PurchaseOrgType } from '#app/commerce/seats/seat-purchase-codes';
import { removeFromAddress } from './passing-parameters';

const EMBEDDED_MESSAGE_TYPES = {
  READY: 'SEAT_PURCHASE_READY',
  LOGIN_REQUESTED: 'SEAT_PURCHASE_LOGIN_REQUESTED',
  COMPLETE: 'SEAT_PURCHASE_COMPLETE',
  FAILED: 'SEAT_PURCHASE_FAILED',
} as const;

/** The tab remembers the host page under this key. */
const hostKey = 'seat_purchase_host';

interface LoginRequestedPayload {
  /** Null if the address belongs to an account of a school. */
  orgType: PurchaseOrgType | null;
  email: string;
}

interface CompletePayload {
  mode: EmbeddedCompletionMode;
  autoLoginToken?: string;
  orgType: PurchaseOrgType | null;
  email?: string;
}

interface EmbeddedHostMessage {
  type: (typeof EMBEDDED_MESSAGE_TYPES)[keyof typeof EMBEDDED_MESSAGE_TYPES];
  source: 'dv-seat-purchase';
  payload?: unknown;
}

/**
 * Tells the host page, in which an embedded purchase runs, how far the purchase is. Only hosts named in the settings
 * are told.
 */
@Service()
export class EmbeddedHostService {
  private readonly document = inject(DOCUMENT);
  private readonly router = inject(Router);

  /** False if an embedded page was opened by itself: then there is no host page to hand the buyer over to. */
  get isFramed(): boolean {
    const { defaultView } = this.document;
    return defaultView?.parent !== defaultView;
  }

  notifyReady(): void {
    this.post({ type: EMBEDDED_MESSAGE_TYPES.READY, source: 'dv-seat-purchase' });
  }

  notifyLoginRequested(payload: LoginRequestedPayload): void {
    this.post({ type: EMBEDDED_MESSAGE_TYPES.LOGIN_REQUESTED, source: 'dv-seat-purchase', payload });
  }

  notifyComplete(payload: CompletePayload): void {
    this.post({ type: EMBEDDED_MESSAGE_TYPES.COMPLETE, source: 'dv-seat-purchase', payload });
  }

  /** Removes the session token that the host page passes in the address. */
  clearTokenFromAddress(): void {
    removeFromAddress(this.router, ['token']);
  }

  private post(message: EmbeddedHostMessage): void {
    const origin = this.hostOrigin();
    if (!origin) return;
    try {
      this.document.defaultView!.parent.postMessage(message, origin);
    } catch {
      // The purchase goes on even if the host page can't be told.
    }
  }

  /**
   * Where the host page is from; null if it isn't allowed. Not every browser has `ancestorOrigins`. In the others the
   * referrer names the host, but after a visit to the bank's page it names the bank.
   */
  private hostOrigin(): string | null {
    const { referrer, location } = this.document;
    const [parent] = (location.ancestorOrigins as DOMStringList | undefined) ?? [];
    const origin = parent || (URL.canParse(referrer) ? new URL(referrer).origin : '');
    if (!isAllowedHostOrigin(origin)) return parent ? null : tabMemory.get<string>(hostKey);
    tabMemory.set(hostKey, JSON.stringify(origin));
    return origin;
  }

  // No screen asks for what follows yet

  /** Tells the host page that the purchase has failed. */
  notifyFailed(payload?: unknown): void {
    this.post({ type: EMBEDDED_MESSAGE_TYPES.FAILED, source: 'dv-seat-purchase', payload });
  }
}

/** @param entries hosts as the setting `purchaseHosts` lists them */
export function isAllowedHostOrigin(origin: string, entries: readonly string[] = environment.purchaseHosts): boolean {
  return entries.some((entry) => {
    if (entry.includes('://')) return origin === entry;
    const host = entry.replace(/^\*\./, '').replaceAll('.', '\\.');
    const subdomains = entry.startsWith('*.') ? '([a-z0-9-]+\\.)*' : '';
    return new RegExp(`^https://${subdomains}${host}$`).test(origin);
  });
}
