/*
 * Derives layout flags from the window's width and the device's user agent, and keeps them as
 * signal fields that readers can follow. `init` computes them once, then again at each report from
 * the breakpoint observer, and emits on `change$` only after the flags are up to date. The setters
 * write the same fields without emitting, and the next recalculation overwrites the width flags
 * and `sidebarMode`.
 */
import { BreakpointObserver, Breakpoints } from '@angular/cdk/layout';
import { inject, Service } from '@angular/core';
import { Subject } from 'rxjs';
import { AppInfoService } from '#app/core/config/app-info.service';
import { signalFields } from './signal-fields';

const phones = ['iPhone', 'iPod', 'iPad', 'Android', 'BlackBerry'];
const widths = [Breakpoints.XSmall, Breakpoints.Small, Breakpoints.Medium, Breakpoints.Large, Breakpoints.XLarge];

/** The kind of device and the width class of the window. */
@Service()
export class DeviceService extends signalFields(() => ({
  /** The client runs as a phone app, or on a phone or tablet. Once true, it stays true. */
  isMobileBuild: false,
  isTabletView: false,
  isMobileView: false,
  isPhoneView: false,
  sidebarMode: 'side' as 'side' | 'over',
})) {
  readonly change$ = new Subject<void>();
  private readonly breakpoints = inject(BreakpointObserver);
  private readonly appInfo = inject(AppInfoService);
  private watching = false;

  init(): void {
    // A second call would add another subscription, and `change$` would then emit twice for one
    // change.
    if (this.watching) return;
    this.watching = true;
    this.recalculate();
    this.breakpoints.observe(widths).subscribe(() => {
      this.recalculate();
      this.change$.next();
    });
  }

  setIsMobileBuild(isMobileBuild: boolean): void {
    this.isMobileBuild = isMobileBuild;
  }
  setIsTabletView(isTabletView: boolean): void {
    this.isTabletView = isTabletView;
  }
  setIsMobileView(isMobileView: boolean): void {
    this.isMobileView = isMobileView;
  }
  setIsPhoneView(isPhoneView: boolean): void {
    this.isPhoneView = isPhoneView;
  }
  setSidebarMode(mode: 'side' | 'over'): void {
    this.sidebarMode = mode;
  }

  private recalculate(): void {
    const matches = (query: string) => this.breakpoints.isMatched(query);
    // An earlier true, whether detected or set, skips the detection, so resizing can't clear it.
    this.isMobileBuild ||=
      this.appInfo.appType === 'mobileApp' || phones.some((phone) => navigator.userAgent.includes(phone));
    this.isTabletView = matches('(min-width: 768px) and (max-width: 1024px)');
    this.isPhoneView = matches('(max-width: 599px)');
    // Relies on `isPhoneView` from the line above. At 800 pixels the tablet and mobile flags are
    // both true and the sidebar is "over"; at 1000 only the tablet flag is, and it is "side".
    this.isMobileView = this.isPhoneView || matches('(min-width: 600px) and (max-width: 959.98px)');
    this.sidebarMode = this.isMobileView ? 'over' : 'side';
  }
}
